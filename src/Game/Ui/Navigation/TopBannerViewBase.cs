using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Navigation;

/// <summary>The view of a top banner. It goes back to its pool when its time is over.</summary>
public abstract class TopBannerViewBase : NavigationView
{
    private const double SecondsToRead = 1.5;

    private double _shownAt;

    /// <summary>Who drives this showing; none while the view is pooled.</summary>
    public ITopBanner? CurrentHandler { get; private set; }

    /// <summary>Whether it has hung there for so long that it would be no news if it came again.</summary>
    public bool HasBeenRead => GameObject.Active && FrameTime.WatchedTime - _shownAt >= SecondsToRead;

    public void Setup(ITopBanner handler)
    {
        CurrentHandler = handler;
        DoSetup(handler);
    }

    public override IEnumerator OnEnterView()
    {
        _shownAt = FrameTime.WatchedTime;
        CurrentHandler?.OnShow();
        yield return null;
        yield return DoEnterView();
    }

    /// <summary>Hides it until banners are shown again.</summary>
    public virtual void PutOff() => GameObject.Active = false;

    public override IEnumerator OnLoseFocus() => End();

    public override IEnumerator OnGainFocus() => End();

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override IEnumerator OnLeaveView()
    {
        yield return DoLeaveView();
        CurrentHandler = null;
        GameObject.Active = false;
    }

    public override void OnBackOut()
    {
    }

    protected virtual void DoSetup(ITopBanner handler)
    {
    }

    protected virtual IEnumerator DoEnterView()
    {
        GameObject.Active = true;
        yield break;
    }

    protected virtual IEnumerator DoLeaveView() => End();
}
