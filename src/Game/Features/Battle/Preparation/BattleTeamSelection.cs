using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The team that goes into a battle, over the dragons that may join it: one of the saved teams, or one that the battle restricts.</summary>
public sealed partial class BattleTeamSelection : Component
{
    /// <summary>So many are tried out for a free place.</summary>
    private const int MostNewcomers = 8;

    /// <summary>Of that of the others. Whoever has less falls too early to be of use.</summary>
    private const float EnoughPower = 0.5f;

    private readonly DragonSortings _sortings = DragonSortings.ForTeams();

    private readonly BusConnections _connections = new();
    private readonly AbsentMembers _absent = new();
    private readonly TeamRefusal _refusal = new();

    [Authored] private TeamPanel _teamPanelTemplate;
    [Authored] private RectTransform _teamPanelAnchor;
    [Authored] private DragonSelection _roster;
    [Authored] private GameObject _noDragonGroup;
    [Authored] private GameObject _draftButton;
    [Authored] private AudioBundledRef _selectSfx;
    [Authored] private AudioBundledRef _deselectSfx;

    private TeamPanel? _teamPanel;
    private TeamRestrictionData? _restriction;
    private bool _isFixed;
    private bool _isTeamsDirty;

    /// <summary>The uid of whom the player has made room for.</summary>
    private string? _invited;

    /// <summary>Somebody has joined or left, or another team is chosen.</summary>
    public BusEvent Changed { get; } = new();

    /// <summary>The chosen team by place.</summary>
    public List<PlayerDragonData?> Dragons => _teamPanel?.GetCurrentlySelectedTeamDragons() ?? [];

    /// <summary>The same with the wounds of the battle that it goes on with.</summary>
    public List<PlayerDragonData?> Fighters => _isFixed ? Dragons.ConvertAll(static dragon => dragon?.WithDamage(FindDamage(dragon))) : [.. Dragons];

    /// <summary>The key of the text that tells why the team can't go to the battle; none when it can.</summary>
    public string? WhyNot =>
        Dragons.TrueForAll(static dragon => dragon == null) ? TeamPanel.WhyNobodyGoes
        : _restriction.IsMetBy(Dragons, DragonDatabase.Get()) ? null
        : "battle_restriction_float_places";

    /// <summary>What the battle asks of whoever comes; none when all may.</summary>
    public string? Rule => TeamRule.Tell(_restriction);

    /// <summary>Those that the battle keeps for nobody.</summary>
    public int ClosedPlaces => Places.Count(place => _restriction.GetSlot(place).IsDisabled());

    /// <summary>A place is empty, and the player has a dragon that could take it.</summary>
    public bool HasRoomForMore => BattleUtil.IsAnyDragonAvailableForTeam(
        DragonDatabase.Get(), Player.Dragons.TrainableDragons, Dragons, GetMaxTeamSize(), canBeSameMetaName: true);

    /// <summary>The key of the text that offers to begin without those on their nest. None when the battle needs them and nobody else fits.</summary>
    public string? WayWithoutBusyMembers =>
        BusyPlaces.Any(place => MustBeFilled(_restriction.GetSlot(place)) && FindStandIn(place) == null && FindBaby(place) == null) ? null
        : BusyPlaces.Any(place => FindStandIn(place) != null || MustBeFilled(_restriction.GetSlot(place))) ? "battle_team_menu_dragons_breeding_replace"
        : PresentMembers.Exists(static member => member != null) ? "battle_team_menu_dragons_breeding_leave"
        : null;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static EnemyColors? Enemies => EnemyColors.Of(ApplicationFacade.GetModel<BattleModel>());

    private static IEnumerable<int> Places => Enumerable.Range(0, PlayerModel.NumberDragonsInTeam);

    private IEnumerable<int> BusyPlaces => Places.Where(place => Dragons[place]?.BusySpot != null);

    private List<PlayerDragonData?> PresentMembers => Dragons.ConvertAll(static member => member?.BusySpot == null ? member : null);

    private bool ShowsSavedTeams => _restriction == null && !_isFixed;

    /// <summary>Where the next dragon goes; none when the team is full.</summary>
    private int? FreePlace => Places.Cast<int?>().FirstOrDefault(place => Dragons[place!.Value] == null && !_restriction.GetSlot(place.Value).IsDisabled());

    /// <param name="fixedTeam">A team that is in the battle already, and can't be changed.</param>
    public void Open(TeamRestrictionData? restriction, List<PlayerDragonData?>? fixedTeam)
    {
        _restriction = restriction;
        _isFixed = fixedTeam != null;
        _isTeamsDirty = false;
        ForgetNewcomer();
        _absent.Clear();
        _teamPanel = SetupTeamPanel();
        if (fixedTeam != null)
        {
            SetupInitialTeams([fixedTeam], index: 0);
            _teamPanel.SetTeamTitle(LocalizationManager.GetLocalizedValue("battle_team_wounded"));
        }
        else if (restriction != null)
        {
            SetupWithTeamRestrictions(restriction);
        }
        else
        {
            SetupWithoutTeamRestrictions();
        }

        _roster.SetOnClickActions((uid, _) => OnDragonSelected(uid), DragonTooltips.Show);
        _connections.Connect(ApplicationFacade.GetEventBus<ZazAvadadEventBus>().CurrentTeamChanged, OnCurrentTeamChanged);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnPlayerGameUpdated);
        Refresh();
        _roster.ResetScroll();
    }

    public void Close()
    {
        _connections.Dispose();
        Save();
        AbsentMembers.Forget();
        _teamPanel?.GameObject.Destroy();
        _teamPanel = null;
        _roster.Clear();
    }

    public void ShowChosenTeam()
    {
        if (ShowsSavedTeams && _teamPanel != null && _teamPanel.SelectedTeamIndex != Player.CurrentlySelectedTeamIndex)
        {
            _teamPanel.SetCurrentTeam(Player.CurrentlySelectedTeamIndex, skipPlayerModelUpdate: true);
            _teamPanel.SnapToCurrentTeam();
        }
    }

    public void Save()
    {
        UpdatePlayerTeams();
        if (_isTeamsDirty)
        {
            _isTeamsDirty = false;
            ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        }
    }

    /// <summary>Writes the pages into the player's teams. A restricted team is kept nowhere.</summary>
    public void UpdatePlayerTeams() => WriteTeams(_absent.TakeBack);

    /// <summary>A duel is fought by the team that the server has saved. So whoever stands in is written into it, until this screen closes.</summary>
    public void EnterStandIns()
    {
        WriteTeams(static (_, uids) => uids);
        _absent.Note();
        _isTeamsDirty = true;
    }

    /// <summary>What makes the team stronger with one tap here: somebody for a free place, or for that of a clearly weaker dragon.</summary>
    /// <returns>With the team as it is then.</returns>
    internal VictoryPlan? FindHelpAtHand() => _isFixed ? null
        : FindNewMember() is { } member ? Plan(member)
        : Exchange.Find(Dragons, _restriction, Enemies) is { } exchange ? Plan(exchange)
        : null;

    /// <summary>All that may turn out to be the best of it, as abilities count too. The most promising come first.</summary>
    internal List<VictoryPlan> FindHelpToTry() => _isFixed ? []
        : FindNewMember() is { } member ? [.. FindRivals(member).Prepend(member).Select(Plan)]
        : [.. Exchange.FindAll(Dragons, _restriction, Enemies).Select(Plan)];

    /// <summary>The same for a team that does well: only somebody of whom the player would wonder why he wasn't told.</summary>
    internal VictoryPlan? FindObviousHelp() => !_isFixed && Exchange.FindObvious(Dragons, _restriction, Enemies) is { } exchange ? Plan(exchange) : null;

    /// <summary>
    /// Leaves them on their nest, in this battle and in the next ones. The strongest of the others take their places, as far as there are any. Where only
    /// a baby could, the player is asked to train it first, and then it does.
    /// </summary>
    public void ReplaceBusyMembers()
    {
        var before = Dragons;
        if (before.Select(static member => member?.BusySpot).FirstOrDefault(static nest => nest != null) is not { } nest)
        {
            return;
        }

        ApplicationFacade.GetModel<BreedingModel>().Undisturbed = [nest.CurrentDragonAId, nest.CurrentDragonBId];
        Play(_selectSfx);
        Refresh();
        if (before.Zip(Dragons).Where(static place => place.First != place.Second && place.Second != null).ToList() is [var (member, standIn), ..] changes)
        {
            Tell(changes.Count > 1 ? "battle_team_float_stand_ins" : "battle_team_float_stand_in", WayToGrow.Name(standIn!), WayToGrow.Name(member!));
        }

        if (BusyPlaces.Select(FindBaby).FirstOrDefault(static baby => baby != null) is { } needed)
        {
            TrainingRequiredPopupHandler.Show(needed).Then(() =>
            {
                if (_teamPanel != null)
                {
                    Refresh();
                }
            });
        }
    }

    public void SortDragonsInSelection()
    {
        _sortings.Step();
        SetAvailableDragons();
        _roster.ShowNewOrder();
    }

    public void GoToGachaShop() => ShopGachaView.Open();

    /// <param name="complete">Says who belongs to a team, given its number and who stands in its places.</param>
    private void WriteTeams(Func<int, List<string>, List<string>> complete)
    {
        foreach (var (index, uids) in (ShowsSavedTeams ? _teamPanel?.GetTeamsUids() ?? [] : []).Index())
        {
            AbsentMembers.Write(index, complete(index, uids));
        }
    }

    private int GetMaxTeamSize() => PlayerModel.NumberDragonsInTeam - ClosedPlaces;

    private static void Tell(string key, params ReadOnlySpan<object?> values) =>
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Numbers.Fill(LocalizationManager.GetLocalizedValue(key), values));

    private static void Play(AudioBundledRef sound) => ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(sound.LoadSync());

    /// <summary>A lesson points to the fight, and the player may have turned to an empty team in his profile before.</summary>
    private void SetupWithoutTeamRestrictions()
    {
        var (teams, selected) = (BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams()), Player.CurrentlySelectedTeamIndex);
        var isReady = HasMembers(teams[selected]) || !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();
        SetupInitialTeams(teams, isReady ? selected : Math.Max(teams.FindIndex(HasMembers), 0));

        static bool HasMembers(List<PlayerDragonData?> team) => team.Exists(static member => member != null);
    }

    private void SetupWithTeamRestrictions(TeamRestrictionData restriction)
    {
        SetupInitialTeams([FitTeam(restriction, Enemies)], index: 0);
        _teamPanel!.SetTeamTitle(LocalizationManager.GetLocalizedValue("battle_rule_team"));
    }

    private static bool MustBeFilled(TeamRestrictionSlotData slot) => slot.TeamRestrictionSlotType > TeamRestrictionSlotType.Disabled;

    /// <summary>
    /// The best for this battle, and whoever is of the usual team in his own place. Places that ask for something choose first. Where only a dragon on its
    /// nest would do, it is in the team all the same, so that the player learns for whom the battle waits.
    /// </summary>
    internal static List<PlayerDragonData?> FitTeam(TeamRestrictionData restriction, EnemyColors? enemies)
    {
        var usual = BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams())[Player.CurrentlySelectedTeamIndex];
        var team = Places.Select(place => restriction.GetSlot(place).CreateGuest(DatabaseManager.Content)).ToList();
        var open = Places.Where(place => restriction.GetSlot(place).TeamRestrictionSlotType == TeamRestrictionSlotType.None).ToList();
        foreach (var place in Places.Except(open).Concat(open))
        {
            var slot = restriction.GetSlot(place);
            team[place] ??= FindBest(Player.Dragons.TrainableDragons, slot, team, enemies) ?? (MustBeFilled(slot) ? FindNesting(slot, team) : null);
        }

        foreach (var place in open.Where(place => usual[place] != null))
        {
            if (team.IndexOf(usual[place]) is var other && open.Contains(other))
            {
                (team[place], team[other]) = (team[other], team[place]);
            }
        }

        return team;
    }

    private static PlayerDragonData? FindNesting(TeamRestrictionSlotData slot, List<PlayerDragonData?> others) => Player.Dragons.TrainableDragons
        .Where(dragon => CanBeAwaited(dragon, slot, others))
        .MaxBy(static dragon => dragon.GetPowerRating());

    private static bool CanBeAwaited(PlayerDragonData dragon, TeamRestrictionSlotData slot, List<PlayerDragonData?> others) =>
        !string.IsNullOrEmpty(dragon.BreedSpot) && slot.Admits(dragon.Data!) && !others.Exists(other => other?.Id == dragon.Id);

    private TeamPanel SetupTeamPanel()
    {
        var panel = _teamPanelTemplate.Instantiate(_teamPanelAnchor);
        panel.SetOnClickActions((uid, _) => RemoveDragonCard(uid), OnTeamCardSet, DragonTooltips.Show);
        panel.AllowTurning(ShowsSavedTeams && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial());
        panel.IsPlayer = ShowsSavedTeams;
        panel.IsEditable = !_isFixed;
        if (ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type.IsPvpBattleType())
        {
            panel.SetupPvpBackground();
        }

        return panel;
    }

    private void SetupInitialTeams(List<List<PlayerDragonData?>> teams, int index)
    {
        FillTeams(teams);
        _teamPanel!.SetCurrentTeam(index, skipPlayerModelUpdate: !ShowsSavedTeams);
        _teamPanel.SnapToCurrentTeam();
    }

    private void FillTeams(List<List<PlayerDragonData?>> teams)
    {
        foreach (var (index, team) in teams.Index())
        {
            _teamPanel!.SetTeamContentData(index, team);
        }
    }

    private void OnCurrentTeamChanged(int newIndex)
    {
        if (ShowsSavedTeams)
        {
            Player.CurrentlySelectedTeamIndex = newIndex;
        }

        ForgetNewcomer();
        Refresh();
    }

    private void ForgetNewcomer()
    {
        _invited = null;
        _refusal.Forget();
    }

    /// <summary>A member may have grown, left its nest, or gone to teach another.</summary>
    private void OnPlayerGameUpdated()
    {
        if (ShowsSavedTeams)
        {
            UpdatePlayerTeams();
            _absent.Clear();
            FillTeams(BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams()));
        }
        else if (!_isFixed)
        {
            FillTeams([Dragons.ConvertAll(static member => member is { IsGuest: false } ? Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid) : member)]);
        }

        Refresh();
    }

    private void LetOthersStandIn()
    {
        var undisturbed = ApplicationFacade.GetModel<BreedingModel>().Undisturbed;
        foreach (var place in BusyPlaces.Where(place => !_isFixed && undisturbed.Contains(Dragons[place]!.Uid)).ToList())
        {
            var (member, standIn) = (Dragons[place]!, FindStandIn(place));
            if (standIn == null && MustBeFilled(_restriction.GetSlot(place)))
            {
                continue;
            }

            _absent.Add(_teamPanel!.SelectedTeamIndex, place, member, standIn);
            _teamPanel.RemoveDragonFromCurrentTeam(member.Uid);
            if (standIn != null)
            {
                _teamPanel.AddDragonToCurrentTeamAtPosition(standIn, place);
            }
        }
    }

    private void Refresh()
    {
        LetOthersStandIn();
        _teamPanel!.SetTeamPower(_teamPanel.SelectedTeamIndex);
        SetAvailableDragons();
        Changed.Invoke();
    }

    private void SetAvailableDragons()
    {
        var dragons = _sortings.Sort(GetDragonsForCurrentRestriction(out var canDraft)).OrderByDescending(IsAdmitted).ToList();
        _noDragonGroup.Active = dragons.Count == 0;
        _draftButton.Active = canDraft;
        _roster.StartReplacingContent();
        dragons.ForEach(dragon => _roster.AddDragon(dragon, updateCount: false).OnButtonSet = OnCardButtonSet);
        _roster.StopReplacingContent();
    }

    /// <summary>Those that fit the next free place, or none when all of them are in the team already.</summary>
    /// <param name="canDraft">Whether a draw could bring one that fits.</param>
    private List<PlayerDragonData> GetDragonsForCurrentRestriction(out bool canDraft)
    {
        var owned = Player.Dragons.TrainableDragons;
        canDraft = true;
        if (FreePlace is not { } place || _restriction.GetSlot(place) is not { TeamRestrictionSlotType: > TeamRestrictionSlotType.Disabled } slot
            || !slot.IsKnown(DragonDatabase.Get()))
        {
            return [.. owned];
        }

        canDraft = slot.TeamRestrictionSlotType switch
        {
            TeamRestrictionSlotType.Species => !slot.GetSpecies().IsCrossSpecies(),
            TeamRestrictionSlotType.SpecificDragon => DragonDatabase.Get().GetDragonById(slot.GetWord(0)) is { IsUnique: false } kind && !kind.Species.IsCrossSpecies(),
            _ => true,
        };
        var fitting = owned.Where(dragon => slot.Admits(dragon.Data!)).ToList();
        return fitting.TrueForAll(IsInTeam) ? [] : fitting;
    }

    private bool IsAdmitted(PlayerDragonData dragon) => _restriction.Admits(dragon.Data!);

    private bool IsInTeam(PlayerDragonData dragon) => _teamPanel!.GetDragonsUidForCurrentlySelectedTeam().Contains(dragon.Uid);

    private bool IsDragonLockedFromBattle(PlayerDragonData dragon) => IsLockedFrom(Dragons, dragon) && !IsAwaited(dragon);

    /// <summary>It sits on its nest, and the next free place is for nobody else, so that whoever has sent it away can call it back.</summary>
    private bool IsAwaited(PlayerDragonData dragon) =>
        FreePlace is { } place && _restriction.GetSlot(place) is var slot && MustBeFilled(slot) && CanBeAwaited(dragon, slot, Dragons) && FindStandIn(place) == null;

    private static bool IsLockedFrom(List<PlayerDragonData?> team, PlayerDragonData dragon) =>
        BattleUtil.IsDragonLockedFromTeam(DragonDatabase.Get(), dragon, team, canBeBaby: true, canBeSameMetaName: true);

    private PlayerDragonData? FindStandIn(int place) => FindBest(
        Player.Dragons.TrainableDragons, _restriction.GetSlot(place), PresentMembers, Enemies);

    /// <summary>The strongest of a colour that the player could take along, also in place of another, or else a baby. None where the team can't be changed.</summary>
    public PlayerDragonData? FindDragonOf(DragonClass color)
    {
        var candidates = Player.Dragons.TrainableDragons.Where(dragon => dragon.Data!.ClassType == color).ToList();
        return _isFixed ? null
            : Places.Select(place => FindBest(candidates, _restriction.GetSlot(place), FindOthers(place), Enemies))
                .OfType<PlayerDragonData>()
                .MaxBy(static dragon => dragon.GetPowerRating())
                ?? candidates.Find(dragon => dragon.Tier < 1 && Places.Any(place => _restriction.GetSlot(place).Admits(dragon.Data!) && !IsLockedFrom(FindOthers(place), dragon)));

        List<PlayerDragonData?> FindOthers(int place) => [.. Dragons.Where((_, other) => other != place)];
    }

    /// <summary>Whether the team is better off with somebody whose colour it lacks, as the hint judges that stands beside this.</summary>
    public bool IsHelpedBy(PlayerDragonData dragon) => FreePlace is { } place && _restriction.GetSlot(place) is var slot && slot.Admits(dragon.Data!)
        ? FindBest(Player.Dragons.TrainableDragons, slot, Dragons, Enemies) is not { } best || !Dragons.Exists(member => member?.Data!.ClassType == best.Data!.ClassType)
        : Exchange.Find(Dragons, _restriction, Enemies, [dragon]) != null;

    /// <summary>The full team once he has the place where he helps it. None where a place is free, or he would not help it.</summary>
    internal List<PlayerDragonData?>? FindTeamWith(PlayerDragonData dragon) =>
        FreePlace == null ? Exchange.Find(Dragons, _restriction, Enemies, [dragon])?.MakeIn(Dragons) : null;

    /// <summary>Who could stand in once it is trained.</summary>
    private PlayerDragonData? FindBaby(int place) => Player.Dragons.TrainableDragons.FirstOrDefault(
        dragon => dragon.Tier < 1 && _restriction.GetSlot(place).Admits(dragon.Data!) && !IsLockedFrom(PresentMembers, dragon));

    /// <summary>
    /// The strongest that may, and rather of a colour that nobody else brings: gems that do nothing look like a mistake, and a team wins as often with all
    /// colours, as long as nobody comes along who is far too weak. A colour that does well against the enemies makes up for some strength.
    /// </summary>
    /// <param name="enemies">None where they aren't known.</param>
    internal static PlayerDragonData? FindBest(IEnumerable<PlayerDragonData> candidates, TeamRestrictionSlotData slot, List<PlayerDragonData?> others, EnemyColors? enemies)
    {
        var fitting = candidates.Where(dragon => dragon.Tier > 0 && slot.Admits(dragon.Data!) && !IsLockedFrom(others, dragon)).ToList();
        var best = fitting.MaxBy(Judge);
        var missed = fitting.Where(dragon => !others.Exists(other => other?.Data!.ClassType == dragon.Data!.ClassType)).MaxBy(Judge);
        return missed?.GetPowerRating() >= best?.GetPowerRating() * EnoughPower ? missed : best;

        float Judge(PlayerDragonData dragon) => dragon.GetPowerRating() * GetWorth(dragon.Data!.ClassType, others, enemies);
    }

    /// <summary>Whom the player wants in the next free place, or who brings the others the most there. A baby is asked only where nobody else could join, and has to be trained first.</summary>
    internal PlayerDragonData? FindNewMember() => !HasRoomForMore || FreePlace is not { } place ? null
        : FindBest(Player.Dragons.TrainableDragons.Where(dragon => dragon.Uid == _invited), _restriction.GetSlot(place), Dragons, Enemies)
            ?? FindBest(Player.Dragons.TrainableDragons, _restriction.GetSlot(place), Dragons, Enemies)
            ?? GetDragonsForCurrentRestriction(out _).Find(dragon => !IsDragonLockedFromBattle(dragon));

    /// <summary>By what the power of a dragon of that colour has to be multiplied to tell what it brings to the others. With these numbers, teams won most.</summary>
    internal static float GetWorth(DragonClass color, List<PlayerDragonData?> others, EnemyColors? enemies)
    {
        const float NewColor = 1.25f;
        return (others.Exists(member => member?.Data!.ClassType == color) ? 1 : NewColor) * (enemies?.GetWorth(color) ?? 1);
    }

    /// <summary>Nobody competes with whom the player has made room for, nor with a baby.</summary>
    private IEnumerable<PlayerDragonData> FindRivals(PlayerDragonData member) => member.Uid == _invited || member.Tier < 1 || FreePlace is not { } place ? []
        : Player.Dragons.TrainableDragons
            .Where(dragon => dragon != member && dragon.Tier > 0 && _restriction.GetSlot(place).Admits(dragon.Data!) && !IsLockedFrom(Dragons, dragon))
            .OrderByDescending(dragon => dragon.GetPowerRating() * GetWorth(dragon.Data!.ClassType, Dragons, Enemies))
            .Take(MostNewcomers - 1);

    private VictoryPlan Plan(PlayerDragonData member) =>
        new([new(Numbers.Fill(LocalizationManager.GetLocalizedValue("way_to_grow_place"), WayToGrow.Name(member)), PlaceKey: null, () => Invite(member), member)], [.. Dragons, member]);

    private VictoryPlan Plan(Exchange exchange) => new([new(exchange.Text, PlaceKey: null, () => Make(exchange), exchange.Better)], exchange.MakeIn(Dragons));

    /// <summary>The hint may have stood there since before somebody else was chosen.</summary>
    private void Make(Exchange exchange)
    {
        if (Dragons[exchange.Place] == exchange.Member && !IsInTeam(exchange.Better))
        {
            Play(_selectSfx);
            _teamPanel!.AddDragonToCurrentTeamAtPosition(exchange.Better, exchange.Place);
            MarkTeamsDirty();
            Refresh();
        }
    }

    /// <summary>The hint may have stood there since before he was chosen.</summary>
    private void Invite(PlayerDragonData member)
    {
        if (!IsInTeam(member))
        {
            OnDragonSelected(member.Uid);
        }
    }

    private void OnDragonSelected(string uid)
    {
        var dragon = Player.Dragons[uid];
        if (_isFixed || IsInTeam(dragon))
        {
            RemoveDragonCard(uid);
        }
        else if (!IsAdmitted(dragon))
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Rule ?? LocalizationManager.GetLocalizedValue("battle_restriction_float_places"));
        }
        else if (FreePlace == null || IsDragonLockedFromBattle(dragon))
        {
            _refusal.Tell(dragon, Dragons, [.. _teamPanel!.Cards], _restriction, Enemies);
        }
        else if (dragon.Tier > 0)
        {
            AddDragonCard(uid);
        }
        else
        {
            SelectOnceTrained(dragon);
        }
    }

    /// <summary>Meanwhile the player may have left, filled the team or turned to another one.</summary>
    private void SelectOnceTrained(PlayerDragonData baby)
    {
        var team = _teamPanel!.SelectedTeamIndex;
        TrainingRequiredPopupHandler.Show(baby).Then(() =>
        {
            if (_teamPanel?.SelectedTeamIndex == team)
            {
                OnDragonSelected(baby.Uid);
            }
        });
    }

    private void AddDragonCard(string uid)
    {
        if (_teamPanel != null && FreePlace is { } place && Player.Dragons.TryGetValue(uid, out var dragon))
        {
            Play(_selectSfx);
            _teamPanel.AddDragonToCurrentTeamAtPosition(dragon, place);
            MarkTeamsDirty();
            Refresh();
        }
    }

    /// <summary>Whoever fits out a team for the arena or a raid may not expect to meet it on the map again.</summary>
    private void MarkTeamsDirty()
    {
        if (!_isTeamsDirty && ShowsSavedTeams && ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type is (BattleType.PvP or BattleType.WorldAlpha))
        {
            var text = LocalizationManager.GetLocalizedValue("battle_team_float_shared");
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Numbers.Fill(text, _teamPanel!.SelectedTeamIndex + 1));
        }

        _isTeamsDirty = true;

        // From here the player may go on to where dragons are released or trained, and members are spared there.
        UpdatePlayerTeams();
    }

    private void RemoveDragonCard(string uid)
    {
        if (_isFixed || _teamPanel!.IsDragonGuest(uid))
        {
            Tell(_isFixed ? "battle_team_float_fixed" : "battle_restriction_float_guest");
            return;
        }

        Play(_deselectSfx);
        _teamPanel.RemoveDragonFromCurrentTeam(uid);
        MarkTeamsDirty();
        _invited = _refusal.Newcomer?.Uid;
        Refresh();
        _refusal.TakeBack(Dragons, _roster);
    }

    private void OnCardButtonSet(DragonSelection.ButtonData data)
    {
        var (card, dragon) = (data.Button!, data.PlayerDragon!);
        card.ShowOwnedDragon(dragon);
        card.ShowRole(dragon.Data!);
        card.Checkmark.GameObject.Active = card.IsSelected = IsInTeam(dragon);
        card.LockIcon.GameObject.Active = !card.IsSelected && (IsDragonLockedFromBattle(dragon) || !IsAdmitted(dragon));
        card.SetGrayscaleActive(!IsAdmitted(dragon), includeGem: true);
    }

    /// <summary>Whoever has fallen begins anew.</summary>
    private static BattleDragonModel? FindSurvivor(PlayerDragonData dragon) =>
        ApplicationFacade.GetManager<BattleManager>().BattleSystem.ActivePlayerDragons.Find(fighter => fighter.Data.Uid == dragon.Uid);

    private static int FindDamage(PlayerDragonData dragon) => FindSurvivor(dragon) is { } fighter ? fighter.Data.MaxHp - fighter.Stamina : 0;

    /// <returns>The percentage with which it goes on.</returns>
    private static double FindHealthLeft(PlayerDragonData dragon) => FindSurvivor(dragon) is { } fighter ? Math.Ceiling(100.0 * fighter.Stamina / fighter.Data.MaxHp) : 100;

    private void OnTeamCardSet(TeamPanel.ButtonData place)
    {
        var card = place.Button!;
        if (place.DragonData?.PlayerDragon is not { } dragon)
        {
            card.ShowWithRestriction(_restriction.GetSlot(place.Index));
            return;
        }

        card.ShowOwnedDragon(dragon);
        card.ShowRole(dragon.Data!);
        if (_isFixed)
        {
            card.Power.Show(Numbers.Percent(FindHealthLeft(dragon)));
        }

        card.LockIcon.GameObject.Active = dragon.BusySpot != null;
        if (dragon.IsGuest)
        {
            card.GuestBannerBlock.Show();
        }
    }
}
