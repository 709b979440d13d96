/*
 * Lets the player put together the team that defends him in the arena, try it and save it.
 * _teamDefensePanel holds the draft and _dragonSelection lists the dragons; clicks that change the
 * team end in AddDragonCard or RemoveDragonCard, which go through OnTeamChanged to RefreshDragons.
 * OnEnterView loads the stored team and takes the snapshot _unchanged before anything is proposed.
 * _isTeamsDirty decides whether SaveIfChanged writes, while the snapshot decides whether going
 * back has to ask.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The team that others fight in the arena, over the dragons that may join it. Going back saves nothing unasked.</summary>
public sealed partial class EditDefenseTeamView : NavigationView
{
    private readonly DragonSortings _sortings = DragonSortings.ForTeams();

    [Authored] private DefenseTeamPanel _teamDefensePanel;
    [Authored] private DragonSelection _dragonSelection;
    [Authored] private Button _testButton;
    [Authored] private AudioEvent? _dragonSelectedSFX;
    [Authored] private AudioEvent? _dragonDeselectedSFX;

    private readonly BusConnections _connections = new();
    private readonly TeamRefusal _refusal = new();
    /// <summary>
    /// Raised by the proposal and by each change, lowered in OnEnterView and not by a save. It can
    /// be true although the team is back to what it was, so OnBackOut compares the dragons instead.
    /// </summary>
    private bool _isTeamsDirty;

    /// <summary>Since the player came, or since he tried his defence.</summary>
    private List<string> _unchanged = [];

    public override bool AdmitsUnasked => false;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public override IEnumerator OnEnterView()
    {
        // By the server's clock, in milliseconds; at the very millisecond of the timestamp the
        // protection is over.
        var isProtected = ArenaModel.Shared.ProtectionTimestamp > ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        _isTeamsDirty = false;
        _refusal.Forget();
        _dragonSelection.SetOnClickActions((uid, _) => OnDragonSelected(uid), DragonTooltips.Show);
        _teamDefensePanel.OnDragonCardPressed = RemoveDragonCard;
        _teamDefensePanel.SetTeamTypeIcon(ArenaUtil.GetIcon(isProtected ? "Arena_Protection" : "Arena_Player_Defense"));
        _teamDefensePanel.SetTeamContentData(ArenaModel.Own.DefensiveTeam);
        // Taken before the proposal below, so that a proposed team counts as a change and going
        // back asks about it.
        _unchanged = _teamDefensePanel.GetDragonsUidForCurrentlySelectedTeam();
        if (_teamDefensePanel.IsTeamEmpty())
        {
            ProposeStrongest();
        }

        _dragonSelection.ResetScroll();
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnPlayerGameUpdated);
        // Draws the bars and the list for the first time, so ProposeStrongest needs no refresh of
        // its own. It has to follow the filling of the team, because cards and buttons are drawn
        // from it.
        return OnGainFocus();
    }

    public override IEnumerator OnGainFocus()
    {
        ArenaUtil.SetBars(ZazAvadadTopBar.Layout.AllBasic, ButtonLayout.FullContextualLayout);
        RefreshDragons();
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        _teamDefensePanel.Clear();
        _dragonSelection.Clear();
        return End();
    }

    public override void OnBackOut()
    {
        // An emptied team is given up without a question, and nothing is saved. Otherwise the
        // order counts too: with A, B in the snapshot, A, B leaves at once while B, A asks.
        if (_teamDefensePanel.IsTeamEmpty() || _teamDefensePanel.GetDragonsUidForCurrentlySelectedTeam().SequenceEqual(_unchanged))
        {
            Leave();
        }
        else
        {
            TeamChanges.AskWhatBecomesOfThem(SaveAndLeave, Leave);
        }
    }

    public override void OnGameCloses()
    {
        // Saves without asking, but an empty team doesn't replace the stored one.
        if (!_teamDefensePanel.IsTeamEmpty())
        {
            SaveIfChanged();
        }
    }

    public void OnTestPressed()
    {
        // This save doesn't look at _isTeamsDirty. The snapshot moves along with it, so going back
        // after a test asks only about what was changed since.
        _teamDefensePanel.SaveCachedTeam();
        _unchanged = _teamDefensePanel.GetDragonsUidForCurrentlySelectedTeam();
        ApplicationFacade.GetEventBus<ArenaEventBus>().GoToTestArenaBattle.Invoke(_teamDefensePanel.GetDragonsUidForCurrentlySelectedTeam());
    }

    public void TellWhyNoTest() => Refuse(TeamPanel.WhyNobodyGoes);

    /// <summary>
    /// Covers a view that is destroyed without having been left; after OnLeaveView it is merely a
    /// second call.
    /// </summary>
    protected override void OnDestroyed() => _connections.Dispose();

    protected override void OnEnabled() => ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.ArenaDefense;

    private static void Leave() => ApplicationFacade.GetManager<KelvarNavigationManager>().RemoveView<EditDefenseTeamView>();

    private static void Refuse(string key) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(key));

    /// <summary>
    /// Judged against the team as it stands, so the answer for a dragon can change with each one
    /// added or removed. Ask again rather than keep it.
    /// </summary>
    private bool IsLocked(PlayerDragonData dragon) =>
        BattleUtil.IsDragonLockedFromTeam(DragonDatabase.Get(), dragon, _teamDefensePanel.Team, canBeBaby: true, canBeSameMetaName: true);

    /// <summary>
    /// Team.Count includes the gaps, so it gives the places and not the dragons: A, null, null
    /// counts 3.
    /// </summary>
    private bool IsAnyDragonAvailableForTeam() => BattleUtil.IsAnyDragonAvailableForTeam(
        DragonDatabase.Get(), Player.Dragons.TrainableDragons, _teamDefensePanel.Team, _teamDefensePanel.Team.Count, canBeSameMetaName: true);

    /// <summary>Whoever has no defence yet only has to agree.</summary>
    private void ProposeStrongest()
    {
        // Dragons without a tier are passed over, because choosing one by hand leads through the
        // training popup first.
        foreach (var dragon in Player.Dragons.TrainableDragons.Where(static dragon => dragon.Tier > 0).OrderByDescending(static dragon => dragon.GetPowerRating()))
        {
            // Each round takes the first gap and asks IsLocked against the team so far. With A,
            // null, null the next dragon gets place 1. Once no gap is left, IndexOf gives -1 and
            // the remaining dragons pass without effect.
            if (_teamDefensePanel.Team.IndexOf(null) is >= 0 and var place && !IsLocked(dragon))
            {
                _teamDefensePanel.AddDragonToCurrentTeamAtPosition(dragon, place);
                _isTeamsDirty = true;
            }
        }
    }

    /// <summary>A dragon may have left its nest. The bars belong to whatever lies above.</summary>
    private void OnPlayerGameUpdated()
    {
        if (ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView == this)
        {
            _teamDefensePanel.UpdateDefenseCards();
            RefreshDragons();
        }
    }

    private void RefreshDragons()
    {
        _dragonSelection.StartReplacingContent();
        _dragonSelection.AddDragons(_sortings.Sort(Player.Dragons.TrainableDragons), updateCount: false).ForEach(entry => entry.OnButtonSet = OnCardButtonSet);
        _dragonSelection.StopReplacingContent();

        // One answer drives both the test button and the confirm button. The attributes are built
        // anew at each refresh, because they carry that answer as a value and wouldn't follow a
        // later change of the team.
        var hasTeam = _testButton.Interactable = !_teamDefensePanel.IsTeamEmpty();
        Bars.RefreshContextualButton.Invoke(new ContextualButtonAttributes(
            hasTeam,
            Localization.Get("global_ok"),
            OnConfirmContextualButton,
            SortDragonsInSelection,
            hasTeam ? Swatches.Buttons.GetConfirmActive() : Swatches.Buttons.GetConfirmInactive(),
            ShowUpgradeArrow: false,
            TeamPanel.WhyNobodyGoes));
    }

    private void SortDragonsInSelection()
    {
        _sortings.Step();
        RefreshDragons();
        _dragonSelection.ShowNewOrder();
    }

    private void OnCardButtonSet(DragonSelection.ButtonData entry)
    {
        var (card, dragon) = (entry.Button!, entry.PlayerDragon!);
        card.ShowOwnedDragon(dragon);
        card.ShowRole(dragon.Data!);
        // The selection is written before the lock, which reads it: a dragon in the team shows the
        // checkmark and never the lock.
        card.Checkmark.GameObject.Active = card.IsSelected = _teamDefensePanel.Contains(dragon.Uid);
        card.LockIcon.GameObject.Active = !card.IsSelected && IsLocked(dragon);
    }

    private void OnDragonSelected(string uid)
    {
        var dragon = Player.Dragons[uid];
        // The order of the cases matters. Membership comes first, so that a click can still take a
        // dragon out of a full team. The refusal comes before the tier, so that no training is
        // offered for a dragon that couldn't join.
        if (_teamDefensePanel.Contains(uid))
        {
            RemoveDragonCard(uid);
        }
        else if (!_teamDefensePanel.Team.Contains(null) || IsLocked(dragon))
        {
            _refusal.Tell(dragon, _teamDefensePanel.Team, _teamDefensePanel.Cards);
        }
        else if (dragon.Tier > 0)
        {
            AddDragonCard(uid);
        }
        else
        {
            TrainingRequiredPopupHandler.Show(dragon).Then(() => AddDragonCard(uid));
        }
    }

    private void AddDragonCard(string uid)
    {
        // The training popup may be answered much later, so the gap and the dragon are looked up
        // again here. If either is missing nothing happens, not even the sound.
        if (_teamDefensePanel.Team.IndexOf(null) is >= 0 and var place && Player.Dragons.TryGetValue(uid, out var dragon))
        {
            _teamDefensePanel.AddDragonToCurrentTeamAtPosition(dragon, place);
            OnTeamChanged(_dragonSelectedSFX);
        }
    }

    private void RemoveDragonCard(string uid)
    {
        // The team has to shrink first, because TakeBack at the end is given the team without this
        // dragon.
        _teamDefensePanel.RemoveDragonFromCurrentTeam(uid);
        OnTeamChanged(_dragonDeselectedSFX);
        _refusal.TakeBack(_teamDefensePanel.Team, _dragonSelection);
    }

    private void OnTeamChanged(AudioEvent? sound)
    {
        _isTeamsDirty = true;
        AudioPlayer.PlayOnce(sound);
        RefreshDragons();
    }

    private void OnConfirmContextualButton()
    {
        // Only a team that some dragon could still join leads to the question; otherwise it is
        // saved at once.
        if (!IsAnyDragonAvailableForTeam())
        {
            SaveAndLeave();
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("battle_team_popup_incomplete_team_title", "battle_team_popup_incomplete_team_content");
        (popup.Illustration, popup.ButtonLocalizationKey, popup.ShowClose) = ("roster/card/base_empty", "popup_continue_btn", true);
        popup.Question.Then(SaveAndLeave);
    }

    private void SaveAndLeave()
    {
        // Saving goes first, because OnLeaveView clears the panel that holds the draft.
        SaveIfChanged();
        Leave();
    }

    private void SaveIfChanged()
    {
        if (_isTeamsDirty)
        {
            _teamDefensePanel.SaveCachedTeam();
        }
    }
}
