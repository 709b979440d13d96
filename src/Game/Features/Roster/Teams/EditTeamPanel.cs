/*
 * Edits a working copy of the player's teams, which lives in the TeamPanel instance and not in the
 * PlayerModel. Initialize creates that instance and must come first; RefreshSortingAndCache then
 * fills the list of dragons below. A tap on a list card goes through Select, a tap on a team card
 * through Remove, and both redraw the list, whose checkmarks and locks depend on the team in
 * sight. SaveCachedTeam writes the copy to the model, and OnWillCloseScreen destroys it. Updates
 * of the game and a change of team redraw the panel while it is enabled.
 */
using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.SortDragons;

namespace Kelvar;

/// <summary>The player's five teams over the dragons that may join them. Changes stay here until <see cref="SaveCachedTeam"/>.</summary>
public sealed partial class EditTeamPanel : Component
{
    private const int TimesToTell = 2;
    private const string HowToSwap = "roster_swap_hint";

    private readonly BusConnections _connections = new();
    private readonly TeamRefusal _refusal = new();

    private readonly DragonSortings _sortings = DragonSortings.ForTeams();

    [Authored] private TeamPanel _teamPanelTemplate;
    [Authored] private RectTransform _teamPanelAnchor;
    [Authored] private DragonSelection _ownedSelection;
    [Authored] private AudioEvent? _dragonSelectedSFX;
    [Authored] private AudioEvent? _dragonDeselectedSFX;

    private TeamPanel? _teamPanelInstance;
    /// <summary>
    /// The members as the panel held them at the end of loading, all teams in one sequence.
    /// </summary>
    private List<string> _saved = [];

    /// <summary>
    /// Order counts too: the same members in another order are a change.
    /// </summary>
    public bool IsChanged => !GetMembers().SequenceEqual(_saved);

    public SortStrategy CurrentSortStrategy => _sortings.Current;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Valid only between Initialize and OnWillCloseScreen. Whatever may run outside that span has
    /// to check _teamPanelInstance first.
    /// </summary>
    private TeamPanel Teams => _teamPanelInstance!;

    /// <summary>Starts from the teams as they are saved.</summary>
    public void Initialize()
    {
        _refusal.Forget();
        _teamPanelInstance ??= _teamPanelTemplate.Instantiate(_teamPanelAnchor);
        Teams.IsEditable = true;
        Teams.SetOnClickActions((uid, _) => Remove(uid), OnTeamButtonSet, DragonTooltips.Show);
        _ownedSelection.SetOnClickActions((uid, card) => Select(uid, card.Transform.Position), DragonTooltips.Show);
        foreach (var (index, team) in BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams(), Player.Dragons.PlayerDragons.GetValueOrDefault).Index())
        {
            Teams.SetTeamContentData(index, team);
        }

        // Read back from the panel rather than from the model, so that IsChanged compares like
        // with like.
        _saved = GetMembers();
        // The stored index may be out of range: -1 becomes 0, and one too high becomes the last
        // team.
        var current = Math.Clamp(Player.CurrentlySelectedTeamIndex, 0, PlayerModel.NumberOfTeams - 1);
        Teams.SetCurrentTeam(current, skipPlayerModelUpdate: false);
        Teams.SetTeamPower(current);
        Teams.SnapToCurrentTeam();
        TellHowToSwap();
    }

    public void RefreshSortingAndCache(SortStrategy openingSortStrategy)
    {
        _sortings.Adopt(openingSortStrategy);
        RefreshDragonsCache();
    }

    public void RefreshDragonsCache()
    {
        if (_teamPanelInstance == null)
        {
            return;
        }

        _ownedSelection.StartReplacingContent();
        // OnButtonSet has to be set before StopReplacingContent, which draws the cards in sight
        // through it. The count is left to that call as well.
        _ownedSelection.AddDragons(_sortings.Sort(Player.Dragons.TrainableDragons), updateCount: false).ForEach(entry => entry.OnButtonSet = OnSelectionButtonSet);
        _ownedSelection.StopReplacingContent();
    }

    public void SortDragonsInSelection()
    {
        _sortings.Step();
        RefreshDragonsCache();
        // Comes after the refresh, since it plays the arrival on cards that must already show the
        // new order.
        _ownedSelection.ShowNewOrder();
    }

    /// <summary>Whether the team in sight has an empty place that a dragon could take.</summary>
    public bool IsAnyDragonAvailableForTeam() => BattleUtil.IsAnyDragonAvailableForTeam(
        DragonDatabase.Get(), Player.Dragons.TrainableDragons, Teams.GetCurrentlySelectedTeamDragons(), PlayerModel.NumberDragonsInTeam, canBeSameMetaName: true);

    /// <summary>A dragon that has gone meanwhile, such as into a training, is left out.</summary>
    public void SaveCachedTeam()
    {
        foreach (var (index, uids) in Teams.GetTeamsUids().Index())
        {
            // Positions are numbered before the missing dragons are filtered out, so the others
            // keep their places: if the second of three has gone, the rest are saved at 0 and 2.
            var members = uids.Select(static (uid, position) => new PlayerTeamData.Member { Uid = uid, Position = position });
            Player.SetTeam(new PlayerTeamData { Dragons = [.. members.Where(static member => Player.Dragons.ContainsKey(member.Uid))] }, index);
        }

        // Raised once, after all teams are in the model.
        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
    }

    /// <summary>Drops what wasn't saved.</summary>
    public void OnWillCloseScreen()
    {
        _ownedSelection.Clear();
        _teamPanelInstance?.GameObject.Destroy();
        // Null also tells late callbacks that the screen is gone, and makes the next Initialize
        // build a new panel.
        _teamPanelInstance = null;
    }

    protected override void OnEnabled()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnPlayerGameUpdated);
        _connections.Connect(ApplicationFacade.GetEventBus<ZazAvadadEventBus>().CurrentTeamChanged, _ => OnCurrentTeamChanged());
    }

    protected override void OnDisabled() => _connections.Dispose();

    private static void Show(DragonCardUI card, PlayerDragonData dragon, bool isLocked)
    {
        card.ShowOwnedDragon(dragon);
        card.ShowRole(dragon.Data!);
        card.LockIcon.GameObject.Active = isLocked;
    }

    private List<string> GetMembers() => [.. Teams.GetTeamsUids().SelectMany(static team => team)];

    private void TellHowToSwap()
    {
        var (told, members) = (BattleRemarks.CountTold(HowToSwap), Teams.GetDragonsUidForCurrentlySelectedTeam());
        // The hint makes sense only if some dragon outside the team could be swapped in.
        if (told < TimesToTell && Player.Dragons.TrainableDragons.Any(dragon => !members.Contains(dragon.Uid)))
        {
            // Counted as told at once; if the message goes unread, the callback takes that back
            // with the count from before.
            BattleRemarks.NoteTold(HowToSwap);
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(LocalizationManager.GetLocalizedValue(HowToSwap), unread: () => BattleRemarks.TakeBack(HowToSwap, told));
        }
    }

    private static void OnTeamButtonSet(TeamPanel.ButtonData slot)
    {
        if (slot.DragonData?.PlayerDragon is { } dragon)
        {
            Show(slot.Button!, dragon, isLocked: dragon.BusySpot != null);
        }
        else
        {
            slot.Button!.EmptyBase.Show();
        }
    }

    private bool IsLocked(PlayerDragonData dragon) =>
        BattleUtil.IsDragonLockedFromTeam(DragonDatabase.Get(), dragon, Teams.GetCurrentlySelectedTeamDragons(), canBeBaby: true, canBeSameMetaName: true);

    private void OnSelectionButtonSet(DragonSelection.ButtonData entry)
    {
        var (card, dragon) = (entry.Button!, entry.PlayerDragon!);
        var isMember = Teams.GetDragonsUidForCurrentlySelectedTeam().Contains(dragon.Uid);
        // Members are exempt, as IsLocked measures a dragon against the very team that it is in.
        Show(card, dragon, isLocked: !isMember && IsLocked(dragon));
        card.Checkmark.GameObject.Active = card.IsSelected = isMember;
    }

    private void Select(string uid, Vector3? from)
    {
        var dragon = Player.Dragons[uid];
        var isMember = Teams.GetDragonsUidForCurrentlySelectedTeam().Contains(uid);
        // False for a member and also when the team is full; the branches below tell the two
        // apart.
        var joins = !isMember && Teams.GetCurrentlySelectedTeamMembersCount() < PlayerModel.NumberDragonsInTeam;
        if (joins && IsLocked(dragon))
        {
            // A locked dragon is refused before its tier is looked at, so nobody is sent to train
            // one that couldn't join anyway.
            _refusal.Tell(dragon, Teams.GetCurrentlySelectedTeamDragons(), [.. Teams.Cards]);
        }
        else if (dragon.Tier < 1 && (isMember || !IsLocked(dragon)))
        {
            // Reached by an untrained dragon that is a member, may join, or stands beside a full
            // team without being locked. Tapping such a member in the list therefore offers
            // training instead of removing it.
            TrainFirst(dragon, joins);
        }
        else if (joins)
        {
            AudioPlayer.PlayOnce(_dragonSelectedSFX);
            Teams.AddDragonToCurrentTeam(dragon, from);
            RefreshDragonsCache();
        }
        else if (isMember)
        {
            Remove(uid);
        }
        else
        {
            AudioPlayer.PlayOnce(_dragonDeselectedSFX);
            // What remains is a dragon outside a full team.
            _refusal.Tell(dragon, Teams.GetCurrentlySelectedTeamDragons(), [.. Teams.Cards]);
        }
    }

    /// <summary>A dragon that joins is seen to do so. This one would only lose its lock.</summary>
    private static void CelebrateFirstStar(PlayerDragonData baby)
    {
        // The dragon is looked up again by its uid, to set its present state against the one
        // handed in from before the training.
        var (care, grown) = (ApplicationFacade.GetModel<NurturingModel>(), Player.Dragons[baby.Uid]);
        care.LevelUpInformation = LevelUpInfo.Between(baby, grown);
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RankUpPopupHandler>(out var popup);
        popup.PlayerDragonData = grown;
        popup.Question.Finally(care.ResetLevelUpInfo);
    }

    /// <summary>Meanwhile the player may have left, filled the team or turned to another one. Beside a full team the training was all that he asked for.</summary>
    private void TrainFirst(PlayerDragonData baby, bool joins)
    {
        var team = Teams.SelectedTeamIndex;
        TrainingRequiredPopupHandler.Show(baby).Then(() =>
        {
            // A closed panel yields null, which differs from any index, so this covers both
            // leaving and turning to another team.
            if (_teamPanelInstance?.SelectedTeamIndex != team)
            {
                return;
            }

            if (joins)
            {
                // Goes through every check again, so a team that was filled meanwhile leads to a
                // refusal. There is no card position to start from this time.
                Select(baby.Uid, null);
            }
            else
            {
                CelebrateFirstStar(baby);
            }
        });
    }

    /// <summary>A member may have left its nest, or gone into a training. Changes that aren't saved stay.</summary>
    private void OnPlayerGameUpdated()
    {
        if (_teamPanelInstance == null)
        {
            return;
        }

        // ConvertAll builds complete lists before the first team is written back. A uid that is
        // gone becomes null and so holds its place.
        foreach (var (index, team) in Teams.GetTeamsUids().ConvertAll(static uids => uids.ConvertAll(Player.Dragons.PlayerDragons.GetValueOrDefault)).Index())
        {
            Teams.SetTeamContentData(index, team);
        }

        Teams.SetTeamPower(Teams.SelectedTeamIndex);
        RefreshDragonsCache();
    }

    private void OnCurrentTeamChanged()
    {
        _refusal.Forget();
        RefreshDragonsCache();
    }

    private void Remove(string uid)
    {
        AudioPlayer.PlayOnce(_dragonDeselectedSFX);
        Teams.RemoveDragonFromCurrentTeam(uid);
        RefreshDragonsCache();
        // Comes last, as it needs the team without the dragon and the list already redrawn.
        _refusal.TakeBack(Teams.GetCurrentlySelectedTeamDragons(), _ownedSelection);
    }
}
