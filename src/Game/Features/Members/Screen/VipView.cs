/*
 * Hosts VipDetail and refreshes it while the view is open. OnEnterView connects to the
 * subscription events and then does the same as OnGainFocus; OnLeaveView disconnects and clears
 * the details.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The members' tower from close by.</summary>
public sealed partial class VipView : NavigationView
{
    private readonly BusConnections _connections = new();

    [Authored] private VipDetail _vipDetail;

    public override IEnumerator OnEnterView()
    {
        var events = ApplicationFacade.GetEventBus<SubscriptionEventBus>();
        // Raised by the timers of VipDetail and after a purchase begun there, so the screen renews
        // itself.
        _connections.Connect(events.UpdateVipView, UpdateView);
        _connections.Connect(events.SubscriptionUpdated, UpdateView);
        yield return OnGainFocus();
    }

    public override IEnumerator OnGainFocus()
    {
        UpdateView();
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        // Disconnected before clearing, so that no event fills the details again.
        _connections.Dispose();
        _vipDetail.Clear();
        yield break;
    }

    public override void OnBackOut() => ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);

    public void UpdateView() => _vipDetail.Setup();

    /// <summary>
    /// Covers a view that is destroyed without having been left.
    /// </summary>
    protected override void OnDestroyed() => _connections.Dispose();
}
