/*
 * Queues banners and shows them one at a time through the navigation queue. Enqueuing waits for
 * the pool of the banner's class, takes a banner from it and ties it to its handler. Showing
 * activates the current banner; closing takes it out of the banner queue, lets it leave, pools it
 * and asks for the next. An inactive banner in the queue is one still waiting to be shown.
 */
using System.Collections;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Zodireru.Navigation;

/// <content>Banners at the top of the screen, shown one after the other.</content>
public abstract partial class NavigationManager<TModel>
{
    /// <summary>Queues a banner without showing it. The caller sets the handler's fields after this call.</summary>
    public NavigationPromise EnqueueTopBanner<THandler>(out THandler handler) where THandler : ITopBanner, new()
    {
        handler = new THandler();
        // The pool is requested during this call, while the banner itself joins the queue only
        // when the operation runs.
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
        // Removal happens at the call, not when the operation runs: a second call for the same
        // banner finds nothing and gives null, so it can't be pooled twice.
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

        // No yield comes between these steps, so no other coroutine step sees the banner queued
        // but without its handler.
        var banner = pool.Payload.Get();
        Model.TopBannerQueue.AddLast(banner);
        banner.SetManager(this);
        banner.Setup(handler);
        handler.Setup(banner, this);
    }

    private IEnumerator DoShowTopBanner()
    {
        // A banner that is already active is left alone, so repeated requests to show don't play
        // its entrance again.
        if (Model.CurrentTopBanner is { GameObject.Active: false } banner)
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
        // The hook's outcome isn't checked, so a banner whose leaving fails is pooled all the
        // same.
        yield return new ViewHook(toClose.OnLeaveView());
        PoolTopBanner(toClose);
    }

    private void PoolTopBanner(TopBannerViewBase banner) => ReturnToPool(banner, Model.TopBannerPools);
}
