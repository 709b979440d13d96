using System.Collections;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A top banner that consists of one notification.</summary>
public abstract class TopBannerViewBase<TNotification> : TopBannerViewBase where TNotification : NotificationComponentBlock
{
    public TNotification Notification => field ??= GetComponentInChildren<TNotification>(includeInactive: true)
        ?? throw new InvalidOperationException($"{this} has no {typeof(TNotification).Name} to show.");

    public void ResetState() => Notification.HideAndReset();

    public override void PutOff()
    {
        ResetState();
        base.PutOff();
    }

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
}
