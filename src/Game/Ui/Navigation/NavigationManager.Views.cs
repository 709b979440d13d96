/*
 * Keeps the screens as a stack with at most one view of a class on it. The public methods only
 * queue an iterator, and the queue steps these one after the other, so each sees the stack its
 * predecessors left. ViewStack holds the order, CurrentViews the same views by class and
 * OccludingViews those that hide what is below; adding and removing must keep the three in step. A
 * view that leaves goes to CachedViews or is destroyed, and DoAddView looks there before it loads
 * a template.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>The stack of screens.</content>
public abstract partial class NavigationManager<TModel>
{
    public NavigationPromise? AddView<T>() where T : NavigationView => AddView(typeof(T));

    /// <summary>Shows a view above all others. One that is on the stack already stays where it is.</summary>
    public NavigationPromise? AddView(Type viewClass) => TypeCheck(viewClass) ? Queue(DoAddView(viewClass)) : null;

    public NavigationPromise? GoToView<T>() where T : NavigationView => GoToView(typeof(T));

    /// <summary>Makes the view the top one, taking away what is above it.</summary>
    public NavigationPromise? GoToView(Type viewClass) => TypeCheck(viewClass) ? Queue(DoGoToView(viewClass)) : null;

    public NavigationPromise RemoveView<T>() where T : NavigationView => RemoveView(typeof(T));

    /// <summary>Takes the view and everything above it away.</summary>
    public NavigationPromise RemoveView(Type viewClass) => Queue(DoRemoveView(viewClass));

    /// <summary>
    /// Which view goes is settled when the operation runs, so two calls queued together take two
    /// views away.
    /// </summary>
    public virtual NavigationPromise RemoveTopView() => Queue(DoRemoveTopView(forceDestroy: false));

    public AggregatePromise GoToViewFrom<TFrom, TTo>() where TFrom : NavigationView where TTo : NavigationView =>
        GoToViewFrom(typeof(TFrom), typeof(TTo));

    /// <summary>Shows one view on top of another, with nothing between them.</summary>
    public AggregatePromise GoToViewFrom(Type fromViewClass, Type toViewClass)
    {
        using var stack = ListPool.GetCopy(Model.ViewStack);
        var from = stack.FindLastIndex(view => view.GetType() == fromViewClass);
        // Index 0 is the top. With C, B, A from the top and A as the lower view, from is 2 and
        // stack[1] is B: if B is wanted, removing C is enough, otherwise all above A goes and the
        // wanted view is added anew.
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
        // Goes no further for a class on the stack, as CurrentViews takes a class only once; no
        // view is yielded then.
        if (Model.IsViewLoaded(viewClass))
        {
            yield break;
        }

        if (Model.CachedViews.Remove(viewClass, out var view))
        {
            view.GameObject.Active = true;
        }
        else
        {
            // Loading fills the first third of the progress, OnResolveView the second and
            // OnEnterView the last. A cached view skips the first two.
            for (var load = PreloadView(viewClass); Model.IsViewLoading(viewClass);)
            {
                yield return ViewHook.ToStepRange(load?.Progress ?? 0, 0, 3);
            }

            if (!Model.PreloadedViews.Remove(viewClass, out var template) || template == null)
            {
                yield return Fail($"Null view for type <{viewClass.Name}>");
                yield break;
            }

            view = template.Instantiate(Model.ContextRoot, active: true);
            view.SetManager(this);
            yield return new ViewHook(view.OnResolveView(), 1, 3);
        }

        // Must come before the push, after which CurrentView would be the new view itself.
        if (Model.CurrentView is { } covered)
        {
            yield return new ViewHook(covered.OnLoseFocus());
        }

        view.Transform.SetAsLastSibling();
        Model.ViewStack.Push(view);
        Model.CurrentViews.Add(viewClass, view);
        yield return new ViewHook(view.OnEnterView(), 2, 3);
        // Only now that the view has come in are those below hidden; until then they may still be
        // seen around it.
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

        // Views go singly, each revealed one gaining focus: from C, B, A to A, B gains focus
        // before it leaves too.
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

    private IEnumerator DoRemoveTopView(bool forceDestroy)
    {
        if (!Model.ViewStack.TryPop(out var leaving))
        {
            yield break;
        }

        // The records are cleared before the first wait, so the leaving view no longer counts as
        // loaded while OnLeaveView runs. What it hid is shown first, to be there behind it.
        var viewClass = leaving.GetType();
        Model.CurrentViews.Remove(viewClass);
        if (Model.OccludingViews.Remove(leaving))
        {
            UpdateOcclusionState(occlude: false);
        }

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

        if (Model.CurrentView is { } revealed)
        {
            yield return new ViewHook(revealed.OnGainFocus());
        }
    }

    /// <summary>Hides what the new top view covers, or shows it again, down to the first view that covers the rest anyway.</summary>
    public void UpdateOcclusionState(bool occlude)
    {
        using var stack = ListPool.GetCopy(Model.ViewStack);
        // When hiding, index 0 is the new view itself and is skipped; when showing, the leaving
        // one is already popped, so 0 is included. With D new over C, B, A and B fully occluding,
        // C and B are told and A is not, since B hides it either way.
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
