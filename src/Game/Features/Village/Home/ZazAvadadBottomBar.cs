/*
 * Shows the tabs, close buttons, energy and progress bar that the current screen asks for, and
 * leads home or back. Screens don't call it directly: they raise events on the NavigationEventBus,
 * which OnEnterView connects to the handlers here and OnLeaveView disconnects again. SetLayout
 * decides by flags which parts are visible, while the other handlers fill the contextual button
 * and the progress bar. The energy display is refreshed by a timer as well as by updates of the
 * player's state.
 */
using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The bar along the bottom of every menu screen: the way to the other screens, or back, and what the screen itself offers.</summary>
public sealed partial class ZazAvadadBottomBar : NavigationView
{
    [Authored] private BottomBarTab _dragonsTab;
    [Authored] private BottomBarTab _arenaTab;
    [Authored] private BottomBarTab _homeTab;
    [Authored] private BottomBarTab _guildTab;
    [Authored] private BottomBarTab _marketTab;
    [Authored] private Button _simpleCloseButton;
    [Authored] private Button _contextualCloseButton;
    [Authored] private BottomBarContextualButton _contextualButton;
    [Authored] private EnergyDisplay _battleEnergy;
    [Authored] private CanvasGroup _raycaster;
    [Authored] private GameObject _contextualProgressBarPanel;
    [Authored] private Slider _contextualProgressBar;
    [Authored] private TimerComponent _contextualProgressBarTimer;

    /// <summary>
    /// Lives from OnEnterView to OnLeaveView, and is null before the first entry.
    /// </summary>
    private RuntimeHook.TimedEvent? _energyRefresh;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static ApplicationEventBus ApplicationEvents => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    public override IEnumerator OnEnterView()
    {
        // Each connection made here needs its counterpart in OnLeaveView, or the bus would go on
        // calling a bar that has left.
        NavigationEvents.SetBottomBarLayout.Connect(SetLayout);
        NavigationEvents.RefreshContextualButton.Connect(RefreshContextualButton);
        NavigationEvents.SetBottomBarInteractable.Connect(SetInteractable);
        NavigationEvents.SetProgressBarTimer.Connect(SetProgressBarTimer);
        NavigationEvents.SetProgressBarProgress.Connect(SetProgressBarProgress);
        ApplicationEvents.PlayerGameUpdated.Connect(_battleEnergy.Refresh);
        // The event reports only later changes, so the state set before the bar came is read from
        // the model.
        SetInteractable(ApplicationFacade.GetModel<KelvarNavigationModel>().BottomBarInteractable);
        SetupButtons();
        // Refreshes at once and then every second, so the display also keeps up while no update of
        // the player's state comes in.
        _energyRefresh = new RuntimeHook.TimedEvent(_battleEnergy.Refresh, 1, firstInvoke: true);
        // Announced only after handlers and buttons are set up, so a listener that answers with a
        // layout event finds the bar connected.
        NavigationEvents.ViewLoaded.Invoke(typeof(ZazAvadadBottomBar));
        yield return 1f;
    }

    public override IEnumerator OnLeaveView()
    {
        // The timer would otherwise go on refreshing the energy display after the bar has left.
        _energyRefresh?.Dispose();
        NavigationEvents.SetBottomBarLayout.Disconnect(SetLayout);
        NavigationEvents.RefreshContextualButton.Disconnect(RefreshContextualButton);
        NavigationEvents.SetBottomBarInteractable.Disconnect(SetInteractable);
        NavigationEvents.SetProgressBarTimer.Disconnect(SetProgressBarTimer);
        NavigationEvents.SetProgressBarProgress.Disconnect(SetProgressBarProgress);
        ApplicationEvents.PlayerGameUpdated.Disconnect(_battleEnergy.Refresh);
        yield break;
    }

    /// <summary>
    /// Sets every part anew from the flags, so a layout is complete in itself: a part whose flag is
    /// missing is hidden, even if the layout before showed it. HomeTab and ArenaTab together, for
    /// instance, leave those two tabs and hide the other three and all the buttons of the bar.
    /// </summary>
    public void SetLayout(ButtonLayout buttons, EnergiesLayout energies, OthersLayout others)
    {
        Show(_dragonsTab, ButtonLayout.RosterTab);
        Show(_arenaTab, ButtonLayout.ArenaTab);
        Show(_homeTab, ButtonLayout.HomeTab);
        Show(_guildTab, ButtonLayout.GuildTab);
        Show(_marketTab, ButtonLayout.MarketTab);
        Show(_simpleCloseButton, ButtonLayout.SimpleCloseButton);
        Show(_contextualCloseButton, ButtonLayout.ContextualCloseButton);
        Show(_contextualButton, ButtonLayout.ContextualButton);
        _battleEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.BattleEnergy);
        _contextualProgressBarPanel.Active = others.HasFlag(OthersLayout.ProgressBar);
        // Read from the navigation model when the layout is set, so the mark is only as fresh as
        // the last layout event.
        _homeTab.IsCurrent = ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is HomeView;

        // Takes any Component, so tabs and plain buttons go through the same flag test.
        void Show(Component part, ButtonLayout flag) => part.GameObject.Active = buttons.HasFlag(flag);
    }

    /// <summary>Each screen of the game has its line here; tabs without one stay dimmed.</summary>
    private void SetupButtons()
    {
        _dragonsTab.SetAction(null);
        _arenaTab.SetAction(null);
        _homeTab.SetAction(GoHome);
        _guildTab.SetAction(null);
        _marketTab.SetAction(null);
        // Both close buttons raise the same Back event; they differ only in the layout flag that
        // shows them.
        _simpleCloseButton.Click.AddListener(NavigationEvents.Back.Invoke);
        _contextualCloseButton.Click.AddListener(NavigationEvents.Back.Invoke);
    }

    private static void GoHome() => ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(true);

    /// <summary>
    /// Blocks or admits taps for the whole group at once and leaves the state of the single buttons
    /// alone.
    /// </summary>
    private void SetInteractable(bool interactable) => _raycaster.CatchesPointer = interactable;

    /// <summary>
    /// Replaces action, state, label, colour and arrow together, so nothing of the previous
    /// screen's button is left. It doesn't show the button; that takes the ContextualButton flag in
    /// SetLayout.
    /// </summary>
    private void RefreshContextualButton(ContextualButtonAttributes attributes)
    {
        _contextualButton.SetOnClickContextualAction(attributes.OnClickContextualAction);
        _contextualButton.SetContextualButtonButtonInteractable(attributes.IsInteractable);
        _contextualButton.ButtonLabel = attributes.ButtonLabel;
        _contextualButton.SetContextualButtonColor(attributes.ButtonColor);
        _contextualButton.SetUpgradeArrowVisibility(attributes.ShowUpgradeArrow);
    }

    /// <summary>
    /// Timer and fill are set by separate events: this one doesn't move the slider, and
    /// SetProgressBarProgress doesn't touch the time.
    /// </summary>
    private void SetProgressBarTimer(float seconds, Action? endCallback, bool start) =>
        _contextualProgressBarTimer.SetTime(seconds, endCallback, start);

    private void SetProgressBarProgress(float progress) => _contextualProgressBar.Value = progress;
}
