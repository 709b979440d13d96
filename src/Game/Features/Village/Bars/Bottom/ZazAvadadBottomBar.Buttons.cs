/*
 * Switches the bottom bar between its tabs and the buttons of a screen, and handles their taps.
 * SetButtonsActive turns a set of flags into visible and hidden parts, and ClearBackButtons uses
 * it to return to the plain tabs. Once ConnectButtons has run, navigation events change the
 * contextual button one property at a time or, through RefreshContextualButton, several together,
 * and arena events decide which of the two path buttons can be tapped.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>What stands in the place of the tabs: the way back, and the buttons of the current screen.</content>
public sealed partial class ZazAvadadBottomBar
{
    [Authored] private Button _simpleCloseButton;
    [Authored] private Button _contextualCloseButton;
    [Authored] private BottomBarContextualButton _contextualButton;
    [Authored] private Button _sortButton;
    [Authored] private GameObject _pathOfGloryButtons;
    [Authored] private Button _goToCurrentButton;
    [Authored] private Button _goToLeaderboardButton;

    private static ArenaEventBus ArenaEvents => ApplicationFacade.GetEventBus<ArenaEventBus>();

    /// <summary>The first tutorial leads out of the care of a dragon on ways of its own.</summary>
    public void OnBack()
    {
        if (IsAtBasicStep("TapExitNurture1"))
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        }
        else if (IsAtBasicStep("TapExitNurture2") || IsAtBasicStep("TapExitNurture3"))
        {
            // These two steps go home without raising Back. The kind of loading screen is set and
            // the tabs are brought back before GoHome is called.
            NavigationEvents.SetLoadingScreenType.Invoke(new(LoadingView.LoadingBarType.Text));
            ClearBackButtons();
            GoHome();
        }
        else
        {
            NavigationEvents.Back.Invoke();
        }
    }

    /// <summary>
    /// False asks for the player's own place, true for the leaderboard.
    /// </summary>
    public void OnGoToCurrent() => ArenaEvents.ScrollTo.Invoke(false);

    public void OnGoToLeaderboard() => ArenaEvents.ScrollTo.Invoke(true);

    public void OnSeasonRewards() => ArenaEvents.OpenSeasonRewards.Invoke();

    public void ClearBackButtons() => SetButtonsActive(ButtonLayout.TabsLayout);

    private static bool IsAtBasicStep(string step) => ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, step);

    private void ConnectButtons()
    {
        _connections.Connect(NavigationEvents.RefreshContextualButton, RefreshContextualButton);
        _connections.Connect(NavigationEvents.SetContextualButtonText, text => _contextualButton.ButtonLabel = text);
        // A method group binds to the button that the field holds now, whereas the lambda above
        // reads the field at each event, so the field must be filled before connecting.
        _connections.Connect(NavigationEvents.SetContextualButtonAsInteractable, _contextualButton.SetContextualButtonButtonInteractable);
        _connections.Connect(NavigationEvents.SetContextualButtonColor, _contextualButton.SetContextualButtonColor);
        _connections.Connect(ArenaEvents.PlayerTierReached, () => OfferWays(toCurrent: false, toLeaderboard: true));
        _connections.Connect(ArenaEvents.LeaderboardReached, () => OfferWays(toCurrent: true, toLeaderboard: false));
    }

    private void SetButtonsActive(ButtonLayout buttons)
    {
        Show(_dragonsTab, ButtonLayout.RosterTab);
        Show(_arenaTab, ButtonLayout.ArenaTab);
        Show(_homeTab, ButtonLayout.HomeTab);
        Show(_guildTab, ButtonLayout.GuildTab);
        Show(_marketTab, ButtonLayout.MarketTab);
        Show(_simpleCloseButton, ButtonLayout.SimpleCloseButton);
        Show(_contextualCloseButton, ButtonLayout.ContextualCloseButton);
        Show(_contextualButton, ButtonLayout.ContextualButton);
        Show(_sortButton, ButtonLayout.SortButton);
        // HasFlag with a combined value wants all of its bits: HomeTab alone, 4 out of 31, shows
        // its tab but no separators.
        _tabSeparators.Active = buttons.HasFlag(ButtonLayout.TabsLayout);
        // Needs both 64 and 512, so PathOfGloryButtons without ContextualCloseButton leaves these
        // hidden.
        _pathOfGloryButtons.Active = buttons.HasFlag(ButtonLayout.PathOfGloryLayout);
        // A new layout offers both ways again, since an earlier arena event may have greyed one
        // out.
        OfferWays(toCurrent: true, toLeaderboard: true);

        void Show(Component part, ButtonLayout flag) => part.GameObject.Active = buttons.HasFlag(flag);
    }

    /// <summary>On the path of glory no button leads to where the player is.</summary>
    private void OfferWays(bool toCurrent, bool toLeaderboard) =>
        (_goToCurrentButton.Interactable, _goToLeaderboardButton.Interactable) = (toCurrent, toLeaderboard);

    private void RefreshContextualButton(ContextualButtonAttributes attributes)
    {
        _contextualButton.SetOnClickContextualAction(attributes.OnClickContextualAction);
        // A null action leaves sorting without a listener, because the old ones are removed before
        // a new one is added.
        _contextualButton.SetOnClickSortAction(attributes.OnClickSortAction);
        _contextualButton.SetContextualButtonButtonInteractable(attributes.IsInteractable);
        _contextualButton.ButtonLabel = attributes.ButtonLabel;
        _contextualButton.SetContextualButtonColor(attributes.ButtonColor);
        _contextualButton.SetUpgradeArrowVisibility(attributes.ShowUpgradeArrow);
    }
}
