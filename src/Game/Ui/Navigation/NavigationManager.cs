using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <summary>
/// Runs every change of the screen as an operation of one queue, strictly one after the other, while templates load beside it.
/// </summary>
public abstract partial class NavigationManager<TModel> : INavigationManager where TModel : NavigationModel, new()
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
}

/// <summary>The same without a model of its own.</summary>
public abstract class NavigationManager : NavigationManager<NavigationModel>;
