/*
 * Shows the player's own profile and the settings as two tabs of one screen. On entering, it
 * connects to the buses, selects the profile tab and raises OpenPlayerProfile;
 * PlayerProfileController answers that through the navigation, which finds this view and calls
 * Initialize. On leaving, ClosePlayerProfile lets the controller drop its refresh connections, and
 * the view then drops its own and closes the panel.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The player's own profile, with the settings on a second tab.</summary>
public sealed partial class KelvarPlayerProfileView : NavigationView
{
    private readonly BusConnections _whileEntered = new();

    [Authored] private KelvarPlayerProfilePanel _profilePanel;
    [Authored] private SettingsPanel _settingsPanel;
    [Authored] private UITabs _uiTabs;

    private static PlayerProfileEventBus Events => SocialManager.Instance.GetEventBus<PlayerProfileEventBus>();

    public void Initialize(Func<PlayerPrivateProfileBindings, PlayerPrivateProfileParameters> callback)
    {
        // The panel's bindings go to the controller first, and the parameters it makes in return
        // fill the panel.
        _profilePanel.Initialize(callback(_profilePanel.GetPrivateBindings()));
        _settingsPanel.Initialize();
    }

    public override IEnumerator OnEnterView()
    {
        var tabs = ApplicationFacade.GetEventBus<SettingsEventBus>();
        _whileEntered.Connect(tabs.ShowPlayerProfileTab, OnShowPlayerProfileTab);
        _whileEntered.Connect(tabs.ShowSettingsTab, OnShowSettingsTab);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().CredentialChanged, OnCredentialAdded);
        // Through ShowTab this also sends a view event, so each entry is tracked as a visit to the
        // profile tab.
        OnShowPlayerProfileTab();
        // The content arrives by way of this event; without it, nothing would call Initialize.
        Events.OpenPlayerProfile.Invoke();
        SetBars();
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        SetBars();
        // Only redraws with the parameters already held; after Close it would draw nothing.
        _profilePanel.Refresh();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        Events.ClosePlayerProfile.Invoke();
        _whileEntered.Dispose();
        _profilePanel.Close();
        GameSettings.SendToAnalyticsIfNeeded();
        yield break;
    }

    /// <summary>
    /// A view destroyed without being left would otherwise stay connected to the buses.
    /// </summary>
    protected override void OnDestroyed() => _whileEntered.Dispose();

    private static void SetBars()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
    }

    private void OnShowPlayerProfileTab() => ShowTab(TrackingFeature.HallrimProfile);

    private void OnShowSettingsTab() => ShowTab(TrackingFeature.Settings);

    /// <summary>
    /// Both arguments are ignored, so the settings are redrawn after a failure too.
    /// </summary>
    private void OnCredentialAdded(LoginService service, bool success) => _settingsPanel.Refresh();

    private void ShowTab(TrackingFeature tab)
    {
        var isProfile = tab == TrackingFeature.HallrimProfile;
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = tab;
        AnalyticsViewUtils.SendHudViewEvent(tab, HudEntryPoint.SettingsHUD, ViewType.user_select);
        // The profile has to be the first button of the tabs and the settings the second, as they
        // are chosen by index.
        _uiTabs.SetButtonActive(isProfile ? 0 : 1);
        (_profilePanel.GameObject.Active, _settingsPanel.GameObject.Active) = (isProfile, !isProfile);
    }
}
