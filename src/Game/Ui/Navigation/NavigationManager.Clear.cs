/*
 * Empties the screen as one queued operation: popups first, then banners, then the view stack, and
 * the cache last if asked. Each loop runs until the model has no current item, so it also takes
 * those that appear while another closes.
 */
using System.Collections;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>Emptying the whole screen.</content>
public abstract partial class NavigationManager<TModel>
{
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
            yield return DoClosePopup(popup);
        }

        while (Model.CurrentTopBanner is { } banner)
        {
            Model.TopBannerQueue.Remove(banner);
            // Only the leaving part is used, since DoCloseTopBanner would go on to show the next
            // banner.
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
        // Emptied before the jobs are cancelled, so that nothing reacting to a cancellation finds
        // a dead job here; the copy keeps them reachable.
        Model.PreloadJobs.Clear();
        jobs.ForEach(static job => job.Cancel());
        Model.PreloadedViews.Clear();
        // Walks a copy because entries are removed on the way. With A and B cached and A
        // protected, only B is destroyed.
        using var cached = ListPool.GetCopy(Model.CachedViews);
        foreach (var (viewClass, view) in cached.Where(entry => !protectedViews.Contains(entry.Key)))
        {
            view.GameObject.Destroy();
            Model.CachedViews.Remove(viewClass);
        }

        // Must precede ClearPools, which drops the pools. Banners still in use are destroyed by
        // ReturnToPool when it finds no pool.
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
}
