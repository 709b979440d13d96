/*
 * Runs one screen with three states, the roster, the book and the team editor, of which Switch
 * leaves one panel active. Entering connects the badges, has the card states rebuilt and starts on
 * the roster; gaining focus refreshes the open panel; leaving disconnects, closes the panels,
 * clears the card states and saves. The tab and editor handlers call Switch first and fill the
 * newly active panel after it. The editor holds its changes until SaveCachedTeam, so the way back
 * asks about them, while the confirm button leads to saving.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The screen of the dragons: the roster and the book on two tabs, and the editor of the teams behind the roster.</summary>
public sealed partial class BookOfDragonsView : NavigationView
{
    private readonly BusConnections _connections = new();

    [Authored] private RosterPanel _rosterPanel;
    [Authored] private BookOfDragonPanel _bookPanel;
    [Authored] private EditTeamPanel _editTeamPanel;
    [Authored] private GameObject _tabsContainer;
    [Authored] private UITabs _tabs;
    [Authored] private CountBadge _rosterBadge;
    [Authored] private CountBadge _bookBadge;

    /// <summary>
    /// Lasts as long as this view object and is not saved with it.
    /// </summary>
    private bool _hasPointedToBook;

    /// <summary>What the screen shows.</summary>
    public enum ViewState
    {
        Roster = 0,
        BookOfDragons = 1,
        EditTeam = 2,
    }

    public ViewState CurrentViewState { get; private set; }

    /// <summary>The editor's changes are saved only there, and a letter may lead him on to somewhere else.</summary>
    public override bool AdmitsUnasked => CurrentViewState != ViewState.EditTeam;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static DragonCardStateEventBus CardStateEvents => ApplicationFacade.GetEventBus<DragonCardStateEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// The editor can't be opened before the view is loaded, so the switch waits for the promise;
    /// if the view is gone by then, nothing happens.
    /// </summary>
    public static void OpenTeams() =>
        Navigation.LoadMenuViewsWith<BookOfDragonsView>(removeLoadScreen: true).AddFulfilled(static _ => Navigation.Model.GetView<BookOfDragonsView>()?.OnEditTeamButtonPressed());

    public override IEnumerator OnResolveView()
    {
        _rosterPanel.Initialize(OnEditTeamButtonPressed);
        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Roster;
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, UpdateNotifications);
        ApplicationFacade.GetModel<PlayerModel>().UpdateBreedingCache();
        // DragonCardStateController rebuilds the marks of the player's cards on this event, so it
        // is raised before the roster refreshes.
        CardStateEvents.RefreshCardsState.Invoke();
        UpdateNotifications();
        Switch(ViewState.Roster);
        // The place where the roster was left counts only while the nurturing view is loaded;
        // otherwise the roster starts from a fresh cache.
        if (Navigation.Model.IsViewLoaded<NurturingView>() && ApplicationFacade.GetModel<NurturingModel>().LeftRoster is { } place)
        {
            _rosterPanel.ReturnTo(place);
        }
        else
        {
            _rosterPanel.RefreshDragonsCache();
        }

        Navigation.PreloadView<NurturingView>();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Roster);
        PointToBook();
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        ShowBars();
        // During a tutorial the bars are set, but the cards stay as they are.
        if (ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            yield break;
        }

        // A dragon may have been trained or won meanwhile.
        CardStateEvents.RefreshCardsState.Invoke();
        // The last branch stands for the editor, so a new state would land there unless it gets
        // its own.
        Action refresh = CurrentViewState switch
        {
            ViewState.Roster => _rosterPanel.RefreshDragonsCache,
            ViewState.BookOfDragons => _bookPanel.RefreshDragons,
            _ => _editTeamPanel.RefreshDragonsCache,
        };
        refresh();
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        ClosePanels();
        // Empties the set of new dragons, which then count as seen. That belongs to leaving the
        // screen, not to a change of tab.
        CardStateEvents.ClearCardsState.Invoke();
        ApplicationFacade.GetResource<LocalSaveFile>().Save();
        yield break;
    }

    public override void OnGameCloses()
    {
        // There is no time for a question here, so the team is saved without one, unlike on the
        // way back.
        if (CurrentViewState == ViewState.EditTeam)
        {
            _editTeamPanel.SaveCachedTeam();
        }
    }

    public override void OnBackOut()
    {
        // There are three ways back: from a changed team through a question, from an unchanged one
        // straight to the roster, and from the roster or the book to the home view.
        if (CurrentViewState == ViewState.EditTeam && _editTeamPanel.IsChanged)
        {
            TeamChanges.AskWhatBecomesOfThem(SaveAndLeaveEditor, OnRosterButtonPressed);
        }
        else if (CurrentViewState == ViewState.EditTeam)
        {
            OnRosterButtonPressed();
        }
        else
        {
            Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        }
    }

    private static NotificationModel Counts => ApplicationFacade.GetModel<NotificationModel>();

    /// <summary>A beginner has enough to look at without them.</summary>
    private static bool HasBadges =>
        ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedNode(ExplorationMode.Normal, 1, 0, 3, NodeState.BattleWon);

    public void OnRosterButtonPressed()
    {
        // Pressing the tab of the open roster neither tracks an event nor rebuilds the list.
        if (CurrentViewState == ViewState.Roster)
        {
            return;
        }

        // Read before Switch changes the state. Coming from the editor, the roster takes over the
        // order chosen there; coming from the book, it keeps its own.
        var order = CurrentViewState == ViewState.EditTeam ? _editTeamPanel.CurrentSortStrategy : _rosterPanel.CurrentSortStrategy;
        Track(TrackingFeature.Roster);
        Switch(ViewState.Roster);

        // A baby may have been trained for a team.
        CardStateEvents.RefreshCardsState.Invoke();
        _rosterPanel.RefreshAll(order);
    }

    public void OnBookOfDragonButtonPressed()
    {
        Track(TrackingFeature.BookOfDragons);
        // Comes before the refresh so that the panel is active by then; BookOfDragonsListPanel,
        // for one, glides only while it is active.
        Switch(ViewState.BookOfDragons);
        _bookPanel.RefreshAll();
    }

    /// <summary>
    /// Covers a view that is destroyed without having been left.
    /// </summary>
    protected override void OnDestroyed() => _connections.Dispose();

    private static void Track(TrackingFeature feature)
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = feature;
        AnalyticsViewUtils.SendHudViewEvent(feature, HudEntryPoint.DragonsHUD, ViewType.user_select);
    }

    /// <summary>
    /// Red wins over green: 2 red and 5 green show a red 2, while 0 red and 5 green show a green 5.
    /// </summary>
    private static void ShowBadge(CountBadge badge, int red, int green) =>
        badge.Show(red > 0 ? red : green, isRed: red > 0, NotificationModel.GetDisplayedNotificationValue(red > 0 ? red : green));

    private void OnEditTeamButtonPressed()
    {
        Switch(ViewState.EditTeam);
        _editTeamPanel.Initialize();
        // Hands the roster's order to the editor, as OnRosterButtonPressed hands it back.
        _editTeamPanel.RefreshSortingAndCache(_rosterPanel.CurrentSortStrategy);
    }

    private void Switch(ViewState state)
    {
        // Tells all three panels, so OnWillCloseScreen also reaches those that are not open.
        ClosePanels();
        Navigation.Model.ScreenFade?.Begin();
        CurrentViewState = state;
        _rosterPanel.GameObject.Active = state == ViewState.Roster;
        _bookPanel.GameObject.Active = state == ViewState.BookOfDragons;
        _editTeamPanel.GameObject.Active = state == ViewState.EditTeam;
        _tabsContainer.Active = state != ViewState.EditTeam;
        // The editor falls to tab 0 as well, which doesn't show because its tabs are hidden.
        _tabs.SetButtonActive(state == ViewState.BookOfDragons ? 1 : 0);
        // Reads CurrentViewState, so it has to follow the assignment above.
        ShowBars();
    }

    private void ClosePanels()
    {
        _rosterPanel.OnWillCloseScreen();
        _bookPanel.OnWillCloseScreen();
        _editTeamPanel.OnWillCloseScreen();
    }

    private void ShowBars()
    {
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.ForceBottomBarTab.Invoke(Tabs.RosterTab, EnergiesLayout.None, OthersLayout.None, false);
        var isEditing = CurrentViewState == ViewState.EditTeam;
        NavigationEvents.SetBottomBarLayout.Invoke(isEditing ? ButtonLayout.FullContextualLayout : ButtonLayout.TabsLayout, EnergiesLayout.None, OthersLayout.None);
        // The contextual button belongs to the editor's layout, and it is set again whenever the
        // screen regains focus.
        if (isEditing)
        {
            NavigationEvents.RefreshContextualButton.Invoke(new ContextualButtonAttributes(
                IsInteractable: true,
                LocalizationManager.GetLocalizedValue("global_ok"),
                OnConfirmContextualButton,
                _editTeamPanel.SortDragonsInSelection,
                Swatches.Buttons.GetConfirmActive(),
                ShowUpgradeArrow: false));
        }
    }

    private void OnConfirmContextualButton()
    {
        // With no dragon left to add, the team is as full as it can be and is saved at once.
        // Otherwise the player is asked first.
        if (!_editTeamPanel.IsAnyDragonAvailableForTeam())
        {
            SaveAndLeaveEditor();
            return;
        }

        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = ("battle_team_popup_incomplete_team_title", "roster/card/base_empty");
        popup.MessageLocalizationKey = "battle_team_popup_incomplete_team_content";
        popup.ButtonLocalizationKey = "popup_continue_btn";
        popup.ShowClose = true;
        popup.Question.Then(SaveAndLeaveEditor);
    }

    private void SaveAndLeaveEditor()
    {
        // Saved before the switch, which tells the editor to close.
        _editTeamPanel.SaveCachedTeam();
        OnRosterButtonPressed();
    }

    /// <summary>Who follows the red number here finds his dragons first, and no gift among them.</summary>
    private void PointToBook()
    {
        // The flag is set only when the hint is really shown, so if a condition fails now, a later
        // entry can still show it.
        if (!_hasPointedToBook && HasBadges && Counts.BookTabRedBadgeCount > 0 && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            _hasPointedToBook = true;
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(LocalizationManager.GetLocalizedValue("nur_ros_gifts_in_book"));
        }
    }

    private void UpdateNotifications()
    {
        var (counts, isShown) = (Counts, HasBadges);
        // Without badges the counts go in as 0 instead of the call being left out, so that a
        // number shown before doesn't stay.
        ShowBadge(_rosterBadge, isShown ? counts.RosterTabRedBadgeCount : 0, isShown ? counts.RosterTabGreenBadgeCount : 0);
        ShowBadge(_bookBadge, isShown ? counts.BookTabRedBadgeCount : 0, isShown ? counts.BookTabGreenBadgeCount : 0);
    }
}
