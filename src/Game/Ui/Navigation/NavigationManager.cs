using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <summary>
/// Runs every change of the screen as an operation of one queue, strictly one after the other, while templates load beside it.
/// </summary>
public abstract class NavigationManager<TModel> : INavigationManager where TModel : NavigationModel, new()
{
    private static readonly IReadOnlyList<Type> EmptyTypes = [];

    /// <summary>The answer to a preload that has nothing to do.</summary>
    private static readonly NavigationPromise DummyFulfilledPromise = MakeFulfilled();

    public TModel Model { get; } = new();

    /// <summary>Makes the roots below which everything is shown. Called once, before the first operation.</summary>
    public virtual void InitializeManager()
    {
        var context = new GameObject("ContextRoot");
        context.SurviveSceneLoads();
        Model.ContextRoot = context.Transform;
        Model.PopupRoot = MakeRoot("PopupRoot");
        Model.TopBannerRoot = MakeRoot("TopBannerRoot");
        Model.ErrorPopupRoot = MakeRoot("ErrorPopupRoot");
    }

    /// <summary>Makes the permanent views; not queued.</summary>
    public EnumeratorPromise<EngineObject, string> InitializeViews() =>
        new(DoInitializeViews().ToRecursive(), autoMoveNext: true, succeedOnExit: true);

    /// <summary>Once a frame: all loads take a step, then the operations take theirs until one has to wait.</summary>
    public void Update()
    {
        StepPreloadJobs();
        var queue = Model.NavigationQueue;
        while (queue.First is { } running && !running.Value.Step())
        {
            Remove(running);
        }
    }

    /// <summary>
    /// Queues an operation. On an idle queue its first step runs now. One that goes first interrupts the running one,
    /// which is taken up again afterwards.
    /// </summary>
    public NavigationPromise PrimeAndQueue(IEnumerator iterator, string queueReason, bool recursive, bool addFirst)
    {
        var promise = new NavigationPromise(recursive ? iterator.ToRecursive() : iterator);
        var queue = Model.NavigationQueue;
        if (queue.Count == 0)
        {
            var node = queue.AddFirst(promise);
            if (!promise.Step())
            {
                Remove(node);
            }
        }
        else if (addFirst)
        {
            queue.AddFirst(promise);
        }
        else
        {
            queue.AddLast(promise);
        }

        return promise;
    }

    /// <summary>The back action: the current popup takes it, else the current view.</summary>
    public void BackOut()
    {
        if (!BackOutPopup())
        {
            BackOutView();
        }
    }

    /// <summary>Tells whether there is a popup to take the back action, even one that refuses it.</summary>
    public bool BackOutPopup()
    {
        var popup = Model.CurrentPopup;
        popup?.OnBackOut();
        return popup != null;
    }

    public void BackOutView()
    {
        if (Model.CurrentView is { } view)
        {
            Model.CurrentTopBanner?.OnBackOut();
            view.OnBackOut();
        }
    }

    /// <summary>While false, queued banners wait to be asked for again, also those that would follow one that closes.</summary>
    protected virtual bool AdmitsTopBanners => true;

    protected virtual IEnumerator DoInitializeViews()
    {
        yield break;
    }

    /// <summary>Loads the template of a view class, puts its view into <see cref="NavigationModel.PreloadedViews"/> and yields it.</summary>
    protected abstract IEnumerator DoPreloadView(Type viewClass);

    private NavigationPromise Queue(IEnumerator operation, bool addFirst = false) => PrimeAndQueue(operation, "", recursive: true, addFirst);

    /// <summary>A restart may have emptied the queue meanwhile.</summary>
    private void Remove(LinkedListNode<NavigationPromise> ended)
    {
        if (ended.List == Model.NavigationQueue)
        {
            Model.NavigationQueue.Remove(ended);
        }
    }

    private RectTransform MakeRoot(string name)
    {
        var root = new GameObject(name, Model.ContextRoot) { Layer = RenderLayers.Of("UI") };
        return root.Transform;
    }

    private static NavigationPromise MakeFulfilled()
    {
        var promise = new NavigationPromise(Array.Empty<object>().GetEnumerator());
        promise.Step();
        return promise;
    }

    // Banners at the top of the screen, shown one after the other.

    /// <summary>Queues a banner without showing it. The caller sets the handler's fields after this call.</summary>
    public NavigationPromise EnqueueTopBanner<THandler>(out THandler handler) where THandler : ITopBanner, new()
    {
        handler = new THandler();
        return PrimeAndQueue(DoEnqueueTopBanner(handler, GetTopBannerPool(handler)), "", recursive: false, addFirst: false);
    }

    /// <summary>Shows the queued banners, each until its time is over. None when there is none.</summary>
    public NavigationPromise? ShowAllTopBanners() => Model.CurrentTopBanner == null ? null : ShowNextTopBanner();

    public NavigationPromise ShowNextTopBanner() =>
        Queue(DoShowTopBanner(), Model.CurrentTopBanner?.CurrentHandler?.BypassNavigationQueue() ?? false);

    /// <summary>None when the banner isn't queued, such as at a second try.</summary>
    public virtual NavigationPromise? CloseTopBanner(TopBannerViewBase toClose)
    {
        var bypass = toClose.CurrentHandler?.BypassNavigationQueue() ?? false;
        return Model.TopBannerQueue.Remove(toClose) ? Queue(DoCloseTopBanner(toClose), bypass) : null;
    }

    protected EnumeratorPromise<GenericPool<TopBannerViewBase>, string> GetTopBannerPool(ITopBanner handler) =>
        new(DoCreateTopBannerPool(handler.TopBannerViewType), autoMoveNext: true, succeedOnExit: true);

    private IEnumerator DoCreateTopBannerPool(Type bannerViewClass) => DoCreatePool(
        bannerViewClass,
        0,
        "top banner view",
        Model.TopBannerTemplates,
        Model.TopBannerPools,
        CreateNewTopBanner);

    private TopBannerViewBase CreateNewTopBanner(TopBannerViewBase template) => template.Instantiate(Model.TopBannerRoot, active: false);

    private IEnumerator DoEnqueueTopBanner(ITopBanner handler, EnumeratorPromise<GenericPool<TopBannerViewBase>, string> pool)
    {
        while (!pool.IsDone)
        {
            yield return pool.Progress;
        }

        if (pool.Payload == null)
        {
            yield return pool.FailReason ?? "The banner has no pool";
            yield break;
        }

        var banner = pool.Payload.Get();
        Model.TopBannerQueue.AddLast(banner);
        banner.SetManager(this);
        banner.Setup(handler);
        handler.Setup(banner, this);
    }

    private IEnumerator DoShowTopBanner()
    {
        // The game may have ended since the banner was queued.
        if (AdmitsTopBanners && Model.CurrentTopBanner is { GameObject.Active: false } banner && banner.IsAlive)
        {
            banner.GameObject.Active = true;
            banner.Transform.SetAsLastSibling();
            var enter = new ViewHook(banner.OnEnterView());
            yield return enter;
            if (enter.HasFailed)
            {
                CloseTopBanner(banner);
            }
        }
    }

    private IEnumerator DoCloseTopBanner(TopBannerViewBase toClose)
    {
        yield return LeaveTopBanner(toClose);
        ShowAllTopBanners();
    }

    private IEnumerator LeaveTopBanner(TopBannerViewBase toClose)
    {
        yield return new ViewHook(toClose.OnLeaveView());
        PoolTopBanner(toClose);
    }

    private void PoolTopBanner(TopBannerViewBase banner) => ReturnToPool(banner, Model.TopBannerPools);

    // Emptying the whole screen.

    public NavigationPromise ClearContext() => ClearContextAndCache(clearCache: false, protectedViews: null);

    /// <summary>Closes everything. With the cache go all views and pools that are kept, but for the protected classes.</summary>
    public NavigationPromise ClearContextAndCache(bool clearCache, IReadOnlyList<Type>? protectedViews) =>
        Queue(DoClearContext(clearCache, protectedViews ?? EmptyTypes));

    /// <summary>Closes popups and banners itself: their own operations would wait behind this one.</summary>
    private IEnumerator DoClearContext(bool clearCache, IReadOnlyList<Type> protectedViews)
    {
        while (Model.CurrentPopup is { } popup)
        {
            Model.PopupStack.Remove(popup);
            popup.CurrentHandler?.GiveWay();
            yield return DoClosePopup(popup);
        }

        while (Model.CurrentTopBanner is { } banner)
        {
            Model.TopBannerQueue.Remove(banner);
            yield return LeaveTopBanner(banner);
        }

        while (Model.CurrentView is { } view)
        {
            yield return DoRemoveTopView(clearCache && !protectedViews.Contains(view.GetType()));
        }

        if (clearCache)
        {
            ClearCache(protectedViews);
        }
    }

    private void ClearCache(IReadOnlyList<Type> protectedViews)
    {
        using var jobs = ListPool.GetCopy(Model.PreloadJobs.Values);
        Model.PreloadJobs.Clear();
        jobs.ForEach(static job => job.Cancel());
        Model.PreloadedViews.Clear();
        using var cached = ListPool.GetCopy(Model.CachedViews);
        foreach (var (viewClass, view) in cached.Where(entry => !protectedViews.Contains(entry.Key)))
        {
            view.GameObject.Destroy();
            Model.CachedViews.Remove(viewClass);
        }

        DestroyPooled(Model.PopupPools.Values);
        DestroyPooled(Model.TopBannerPools.Values);
        Model.ClearPools();
    }

    private static void DestroyPooled<TView>(IEnumerable<GenericPool<TView>> pools) where TView : NavigationView
    {
        foreach (var pool in pools)
        {
            while (pool.Count > 0)
            {
                pool.GetWithoutActions().GameObject.Destroy();
            }
        }
    }

    // How the pools of popups and banners come about.

    /// <summary>
    /// Yields the pool of a view class, making it when it is asked for the first time. Requests that come while its template loads
    /// wait for the same one; after a failure the next request tries again.
    /// </summary>
    private IEnumerator DoCreatePool<TView>(
        Type viewClass,
        int poolSize,
        string kind,
        Dictionary<Type, TView?> templates,
        Dictionary<Type, GenericPool<TView>> pools,
        Func<TView, TView> create)
        where TView : NavigationView
    {
        var isMine = !pools.ContainsKey(viewClass) && templates.TryAdd(viewClass, null);
        var load = isMine ? PreloadView(viewClass) : null;
        while (isMine ? load is { IsDone: false } : templates.ContainsKey(viewClass) && !pools.ContainsKey(viewClass))
        {
            yield return load?.Progress ?? 0f;
        }

        if (isMine)
        {
            // A plain preload may have loaded it before; its promise brings no template then.
            if ((load?.Payload ?? Model.PreloadedViews.GetValueOrDefault(viewClass)) is TView template)
            {
                templates[viewClass] = template;
                pools[viewClass] = new GenericPool<TView>(() => create(template), poolSize);
            }
            else
            {
                templates.Remove(viewClass);
                Fail($"The template of the {kind} <{viewClass.Name}> could not be loaded");
            }
        }

        yield return pools.TryGetValue(viewClass, out var pool) ? pool : $"There is no {kind} <{viewClass.Name}>";
    }

    /// <summary>A view whose pool has been cleared meanwhile is destroyed.</summary>
    private static void ReturnToPool<TView>(TView view, Dictionary<Type, GenericPool<TView>> pools) where TView : NavigationView
    {
        view.GameObject.Active = false;
        if (view.CacheView && pools.TryGetValue(view.GetType(), out var pool))
        {
            pool.Pool(view);
        }
        else
        {
            view.GameObject.Destroy();
        }
    }

    // Popups: pooled views, each showing driven by a handler of its own.

    public NavigationPromise ShowPopup<THandler>() where THandler : IPopupHandler, new() => ShowPopup<THandler>(out _);

    /// <summary>Opens a popup above the others. The caller sets the handler's fields after this call; they are read later.</summary>
    public NavigationPromise ShowPopup<THandler>(out THandler handler) where THandler : IPopupHandler, new()
    {
        var popup = handler = new THandler();
        Model.ComingPopups.Add(popup);
        var showing = Queue(DoShowPopup(popup, GetPopupPool(popup)), popup.BypassNavigationQueue());
        showing.AddSettled(() => Model.ComingPopups.Remove(popup));
        return showing;
    }

    /// <summary>
    /// Takes the popup off the stack at once and lets it leave when its turn comes. None when it isn't open, such as at a second try.
    /// </summary>
    public virtual NavigationPromise? ClosePopup(PopupViewBase toClose)
    {
        var bypass = toClose.CurrentHandler?.BypassNavigationQueue() ?? false;
        return Model.PopupStack.Remove(toClose) ? Queue(DoClosePopup(toClose), bypass) : null;
    }

    /// <summary>Closes the open popups, but for those that must be answered. Done by itself whenever a screen comes.</summary>
    public NavigationPromise ClosePopups() => Queue(DoClosePopups());

    /// <summary>Makes the pool of a popup class, with some instances in advance.</summary>
    public IEnumerator InitializePopupPool<TPopupView>(int poolSize) where TPopupView : PopupViewBase =>
        DoCreatePopupPool(typeof(TPopupView), poolSize);

    protected EnumeratorPromise<GenericPool<PopupViewBase>, string> GetPopupPool(IPopupHandler handler) =>
        new(DoCreatePopupPool(handler.PopupViewType, 0), autoMoveNext: true, succeedOnExit: true);

    /// <summary>A screen is about to come or to go, and is still seen as it was.</summary>
    /// <param name="view">Which comes or goes; the template of one that has yet to be made.</param>
    /// <param name="isComing">False when it goes.</param>
    protected virtual void OnWillChangeScreen(NavigationView view, bool isComing)
    {
    }

    /// <summary>A popup is about to be shown. Tells whether the screen behind it shall be blurred.</summary>
    protected virtual void OnWillShowPopup(bool showBlur)
    {
    }

    /// <summary>A popup is about to leave. Tells whether the screen behind those that stay shall be blurred.</summary>
    protected virtual void OnWillClosePopup(bool showBlur)
    {
    }

    private IEnumerator DoCreatePopupPool(Type popupViewClass, int poolSize) => DoCreatePool(
        popupViewClass,
        poolSize,
        "popup view",
        Model.PopupTemplates,
        Model.PopupPools,
        CreateNewPopup);

    private PopupViewBase CreateNewPopup(PopupViewBase template) => template.Instantiate(Model.PopupRoot, active: false);

    private IEnumerator DoShowPopup(IPopupHandler handler, EnumeratorPromise<GenericPool<PopupViewBase>, string> pool)
    {
        while (!pool.IsDone)
        {
            yield return pool.Progress;
        }

        if (pool.Payload == null)
        {
            yield return pool.FailReason ?? "The popup has no pool";
            yield break;
        }

        if (handler.IsDismissed)
        {
            yield break;
        }

        var popup = pool.Payload.Get();
        popup.GameObject.Active = true;
        Widget.RenewAll(popup.GameObject);
        popup.Transform.SetAsLastSibling();
        popup.SetManager(this);
        popup.Setup(handler);
        handler.Setup(popup, this);
        Model.PopupStack.AddLast(popup);
        OnWillShowPopup(handler.CanDisplayBlur());

        // Whoever closes it again meanwhile needn't wait until it has come in.
        var enter = new ViewHook(popup.OnEnterView());
        while (Model.PopupStack.Contains(popup) && enter.MoveNext())
        {
            yield return null;
        }

        if (enter.HasFailed)
        {
            ClosePopup(popup);
            yield return $"The popup <{handler.GetType().Name}> could not be filled";
        }
    }

    private IEnumerator DoClosePopup(PopupViewBase toClose)
    {
        OnWillClosePopup(Model.CurrentPopup?.CurrentHandler?.CanDisplayBlur() ?? false);
        yield return new ViewHook(toClose.OnLeaveView());
        PoolPopup(toClose);
    }

    /// <summary>
    /// They would lie over the screen that comes. What they ask is lost, which is no answer of the player's; one that must be answered
    /// stays.
    /// </summary>
    private IEnumerator DoClosePopups()
    {
        while (Model.PopupStack.LastOrDefault(static popup => popup.CurrentHandler is { CanBackOut: true }) is { } popup)
        {
            Model.PopupStack.Remove(popup);
            popup.CurrentHandler!.GiveWay();
            yield return DoClosePopup(popup);
        }
    }

    private void PoolPopup(PopupViewBase popup) => ReturnToPool(popup, Model.PopupPools);

    // Loading the templates of views ahead of their showing.

    /// <summary>Whether views can be made of the class.</summary>
    public static bool TypeCheck(Type viewClass)
    {
        if (viewClass.IsSubclassOf(typeof(NavigationView)))
        {
            return true;
        }

        Log.Error($"[View] Type <{viewClass.Name}> does not inherit <NavigationView>");
        return false;
    }

    public NavigationPromise? PreloadView<T>() where T : NavigationView => PreloadView(typeof(T));

    /// <summary>Loads a view's template without showing it. A load that is running already is shared.</summary>
    public NavigationPromise? PreloadView(Type viewClass)
    {
        if (!TypeCheck(viewClass))
        {
            return null;
        }

        if (Model.PreloadJobs.TryGetValue(viewClass, out var running))
        {
            return running;
        }

        return Model.IsViewKnown(viewClass) ? DummyFulfilledPromise : StartPreload(viewClass);
    }

    private NavigationPromise StartPreload(Type viewClass)
    {
        var promise = new NavigationPromise(DoPreloadView(viewClass));
        if (promise.Step())
        {
            Model.PreloadJobs[viewClass] = promise;
        }

        return promise;
    }

    private void StepPreloadJobs()
    {
        if (Model.PreloadJobs.Count == 0)
        {
            return;
        }

        using var jobs = ListPool.GetCopy(Model.PreloadJobs);
        foreach (var (viewClass, job) in jobs)
        {
            if (!job.Step())
            {
                Model.PreloadJobs.Remove(viewClass);
            }
        }
    }

    // The stack of screens.

    public NavigationPromise? AddView<T>() where T : NavigationView => AddView(typeof(T));

    /// <summary>Shows a view above all others. One that is on the stack already stays where it is.</summary>
    public NavigationPromise? AddView(Type viewClass) => TypeCheck(viewClass) ? Queue(DoAddView(viewClass)) : null;

    public NavigationPromise? GoToView<T>() where T : NavigationView => GoToView(typeof(T));

    /// <summary>Makes the view the top one, taking away what is above it.</summary>
    public NavigationPromise? GoToView(Type viewClass) => TypeCheck(viewClass) ? Queue(DoGoToView(viewClass)) : null;

    public NavigationPromise RemoveView<T>() where T : NavigationView => RemoveView(typeof(T));

    /// <summary>Takes the view and everything above it away.</summary>
    public NavigationPromise RemoveView(Type viewClass) => Queue(DoRemoveView(viewClass));

    /// <summary>Takes away the view that is the top one now. Who asks twice before it has gone doesn't mean the next one too.</summary>
    public virtual NavigationPromise RemoveTopView() => Queue(DoRemoveIfOnTop(Model.CurrentView));

    public AggregatePromise GoToViewFrom<TFrom, TTo>() where TFrom : NavigationView where TTo : NavigationView =>
        GoToViewFrom(typeof(TFrom), typeof(TTo));

    /// <summary>Shows one view on top of another, with nothing between them.</summary>
    public AggregatePromise GoToViewFrom(Type fromViewClass, Type toViewClass)
    {
        using var stack = ListPool.GetCopy(Model.ViewStack);
        var from = stack.FindLastIndex(view => view.GetType() == fromViewClass);
        List<PromiseBase?> steps = from switch
        {
            < 0 => [Queue(DoAddView(fromViewClass)), Queue(DoAddView(toViewClass))],
            0 => [Queue(DoAddView(toViewClass))],
            _ when stack[from - 1].GetType() == toViewClass => [GoToView(toViewClass)],
            _ => [Queue(DoGoToView(fromViewClass)), Queue(DoAddView(toViewClass))],
        };
        return new AggregatePromise(steps, canFail: false);
    }

    private IEnumerator DoAddView(Type viewClass)
    {
        if (Model.IsViewLoaded(viewClass))
        {
            yield break;
        }

        if (Model.CachedViews.Remove(viewClass, out var view))
        {
            OnWillChangeScreen(view, isComing: true);
            view.GameObject.Active = true;
        }
        else
        {
            for (var load = PreloadView(viewClass); Model.IsViewLoading(viewClass);)
            {
                yield return ViewHook.ToStepRange(load?.Progress ?? 0, 0, 3);
            }

            if (!Model.PreloadedViews.Remove(viewClass, out var template) || template == null)
            {
                yield return Fail($"Null view for type <{viewClass.Name}>");
                yield break;
            }

            OnWillChangeScreen(template, isComing: true);
            view = template.Instantiate(Model.ContextRoot, active: true);
            view.SetManager(this);
            yield return new ViewHook(view.OnResolveView(), 1, 3);
        }

        if (view.TakesFocus)
        {
            yield return DoClosePopups();
        }

        if (view.TakesFocus && Model.CurrentView is { } covered)
        {
            yield return new ViewHook(covered.OnLoseFocus());
        }

        view.Transform.SetAsLastSibling();
        Model.ViewStack.Push(view);
        Model.CurrentViews.Add(viewClass, view);
        yield return new ViewHook(view.OnEnterView(), 2, 3);
        if (view.FullyOccludes)
        {
            Model.OccludingViews.Add(view);
            UpdateOcclusionState(occlude: true);
        }

        yield return view;
    }

    private IEnumerator DoGoToView(Type viewClass)
    {
        if (!Model.IsViewLoaded(viewClass))
        {
            yield return DoAddView(viewClass);
            yield break;
        }

        if (Model.GetView(viewClass) is { TakesFocus: true })
        {
            yield return DoClosePopups();
        }

        while (Model.CurrentView is { } current && current.GetType() != viewClass)
        {
            yield return DoRemoveTopView(forceDestroy: false);
        }

        Model.CurrentView?.OnTopView();
    }

    private IEnumerator DoRemoveView(Type viewClass)
    {
        if (!Model.IsViewLoaded(viewClass))
        {
            yield return Fail($"View of type <{viewClass.Name}> is not currently loaded");
        }

        while (Model.IsViewLoaded(viewClass))
        {
            yield return DoRemoveTopView(forceDestroy: false);
        }
    }

    private IEnumerator DoRemoveIfOnTop(NavigationView? view)
    {
        if (Model.CurrentView == view)
        {
            yield return DoRemoveTopView(forceDestroy: false);
        }
    }

    private IEnumerator DoRemoveTopView(bool forceDestroy)
    {
        if (!Model.ViewStack.TryPop(out var leaving))
        {
            yield break;
        }

        OnWillChangeScreen(leaving, isComing: false);
        var viewClass = leaving.GetType();
        Model.CurrentViews.Remove(viewClass);
        if (Model.OccludingViews.Remove(leaving))
        {
            UpdateOcclusionState(occlude: false);
        }

        LeasedSwitch.LetGo(leaving);
        yield return new ViewHook(leaving.OnLeaveView());
        if (forceDestroy || !leaving.CacheView)
        {
            leaving.GameObject.Destroy();
        }
        else
        {
            leaving.GameObject.Active = false;
            Model.CachedViews[viewClass] = leaving;
        }

        if (leaving.TakesFocus && Model.CurrentView is { } revealed)
        {
            yield return new ViewHook(revealed.OnGainFocus());
        }
    }

    /// <summary>Hides what the new top view covers, or shows it again, down to the first view that covers the rest anyway.</summary>
    public void UpdateOcclusionState(bool occlude)
    {
        using var stack = ListPool.GetCopy(Model.ViewStack);
        for (var i = occlude ? 1 : 0; i < stack.Count; i++)
        {
            stack[i].OnOcclusionStateChanged(occlude);
            if (stack[i].FullyOccludes)
            {
                return;
            }
        }
    }

    private static string Fail(string reason)
    {
        Log.Error(reason);
        return reason;
    }
}

/// <summary>The same without a model of its own.</summary>
public abstract class NavigationManager : NavigationManager<NavigationModel>;
