using System.Collections;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A top banner that consists of one notification.</summary>
public abstract class TopBannerViewBase<TNotification> : TopBannerViewBase where TNotification : NotificationComponentBlock
{
    public TNotification Notification => field ??= GetComponentInChildren<TNotification>(includeInactive: true)
        ?? throw new InvalidOperationException($"{this} has no {typeof(TNotification).Name} to show.");

    /// <summary>The screen or popup over which it hangs. None while it waits or leaves.</summary>
    private object? _place;

    private static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    public void ResetState() => Notification.HideAndReset();

    public override void PutOff()
    {
        ResetState();
        base.PutOff();
    }

    /// <summary>Waits until the player has arrived: nobody reads it over a screen that is still coming.</summary>
    public override IEnumerator OnEnterView()
    {
        while (Screen.ScreenFade is { Glides: true })
        {
            yield return null;
        }

        _place = Screen.Foreground;
        yield return base.OnEnterView();
    }

    protected override void OnFrame()
    {
        if (_place != null && _place != Screen.Foreground)
        {
            _place = null;
            StartRoutine(LeaveWithScreen());
        }
    }

    protected override void OnDisabled() => _place = null;

    protected override void OnCreated() => ResetState();

    protected override IEnumerator DoEnterView()
    {
        GameObject.Active = true;
        Transform.RebuildLayout();
        yield break;
    }

    protected override IEnumerator DoLeaveView()
    {
        yield return Notification.AnimateClose();
        ResetState();
    }

    private IEnumerator LeaveWithScreen()
    {
        yield return Notification.AnimateClose();
        ApplicationFacade.GetManager<KelvarNavigationManager>().PutOffTopBanner();
    }
}
