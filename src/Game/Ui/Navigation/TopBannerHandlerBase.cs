using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Navigation;

/// <summary>The base of all banner handlers: closes its banner by itself after a while.</summary>
public abstract class TopBannerHandlerBase<TBannerView> : ITopBanner where TBannerView : TopBannerViewBase
{
    protected INavigationManager? _manager;

    /// <summary>Seconds for which the banner stays. A derived handler sets it before it calls the base's <see cref="OnShow"/>.</summary>
    protected float _durationSeconds;

    public TBannerView TopBannerView { get; private set; } = null!;

    public Type TopBannerViewType => typeof(TBannerView);

    public void Setup(TopBannerViewBase topBannerView, INavigationManager manager)
    {
        TopBannerView = (TBannerView)topBannerView;
        _manager = manager;
    }

    public virtual void OnShow()
    {
        RebuildLayout();
        TopBannerView.StartRoutine(CloseLater());
    }

    public void OnClose()
    {
    }

    public bool BypassNavigationQueue() => false;

    /// <summary>Closes the banner. A late call does nothing: the view may show another banner by then.</summary>
    public NavigationPromise? Close() =>
        _manager != null && TopBannerView.CurrentHandler == this ? _manager.CloseTopBanner(TopBannerView) : null;

    protected void RebuildLayout() => TopBannerView.Transform.RebuildLayout();

    private IEnumerator CloseLater()
    {
        yield return new WaitForSecondsRealtime(_durationSeconds);
        Close();
    }
}
