using System.Collections;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// The screen before every battle: who waits there, and who goes. Whoever opens it has filled the battle model, and the battle's
/// owner hears from it when the player wants to fight.
/// </summary>
public sealed partial class BattleInfoView : NavigationView
{
    private const float SecondsBetweenLooks = 0.5f;
    private const int LevelOfFirstDoubts = 2;

    private readonly BusConnections _connections = new();
    private readonly ProvenAdvice _provenAdvice = new();

    [Authored] private Label _regionName;
    [Authored] private GameObject _regionProgressGroup;
    [Authored] private Label _regionProgress;
    [Authored] private List<Landscape> _landscapes = [];
    [Authored] private Picture _land;
    [Authored] private VillageLight _hours;
    [Authored] private Picture _rays;
    [Authored] private List<Picture> _sides = [];
    [Authored] private EnemiesPanel _enemiesPanel;
    [Authored] private Label _enemyPower;
    [Authored] private LeaderWeakness _advice;
    [Authored] private AlphaHealthBar _alphaHealthBar;
    [Authored] private BattleOutlook _outlook;
    [Authored] private BattleTeamSelection _team;
    [Authored] private MissingColors _missingColors;
    [Authored] private GrowthHint _growth;
    [Authored] private GameObject _rule;
    [Authored] private GameObject _ruleOpen;
    [Authored] private GameObject _ruleMet;
    [Authored] private Label _ruleText;

    /// <summary>Takes the place of the landscape with its enemies before a duel.</summary>
    [Authored] private ArenaEnemiesPanel _arenaPanel;
    [Authored] private GameObject _pveGroup;
    [Authored] private GameObject _attackIcon;

    private RaidDeparture? _raid;
    private float _sinceLook;

    /// <summary>Without it the bars belong to whatever lies above, such as a dragon that is trained for this battle.</summary>
    private bool _hasFocus;

    /// <summary>
    /// The team with which Fight was pressed before its chances were known: whoever exchanges a dragon and fights at once hasn't read yet that it is a lost cause.
    /// </summary>
    private List<string>? _pressedTooSoon;

    public override bool AdmitsUnasked => false;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static BattleEventBus BattleEvents => ApplicationFacade.GetEventBus<BattleEventBus>();

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    private static BattleModel.BattleSetupInfo Setup => Battle.SetupInfo;

    private static TeamRestrictionData? Restriction => BattleDatabase.Get().GetTeamRestrictionDataByName(Battle.Data.RawData?.TeamRestrictionId);

    private static List<IPopupHandler?> OpenQuestions =>
        [.. Navigation.Model.PopupStack.Select(static popup => popup.CurrentHandler).Where(static question => question is { CanBackOut: true })];

    /// <summary>It lies over a lost battle against a great dragon, which the same team may take up again.</summary>
    private static bool IsContinuing => ApplicationFacade.HasManager<BattleManager>() && Battle.BattleInstanceData?.CurrentState == BattleGameState.Lost;

    /// <summary>The chance to fight may end while the player is choosing his team, but not once he has been let in.</summary>
    private bool IsTooLate => !ApplicationFacade.HasManager<BattleManager>() && !Battle.Ordered.IsHeld && Setup.Type switch
    {
        BattleType.PvP => ApplicationFacade.GetModel<ArenaModel>() is { BattleState: ArenaBattleState.NotInBattle } arena
            && arena.GetSeasonState() != ArenaSeasonState.Active && !ApplicationFacade.GetModel<TutorialsModel>().IsInArenaTutorial(),
        BattleType.TieredQuest => ApplicationFacade.GetModel<TieredQuestsModel>().HasChosenBattleGone,
        BattleType.WorldAlpha => _raid is { IsRaidRunning: false },
        _ => false,
    };

    /// <summary>Quests have easier battles. On the map there is only this one, and whoever tries it nevertheless knows why.</summary>
    private static bool MayWasteEnergy => Setup is { Type: BattleType.TieredQuest, EnergyCost.Cost: > 0 };

    private static bool IsLostCause => Setup.Foretold is { } odds && Chances.IsLostCause(odds.Victories);

    public bool HasMember(PlayerDragonData dragon) => _team.Dragons.Exists(member => member?.Uid == dragon.Uid);

    /// <summary>A newcomer's first battles are easy, and he has other things to look at.</summary>
    private static bool IsForeseen => !Setup.Type.IsPvpBattleType() && (Setup.Type.IsAlpha() || Player.GetCurrentLevel() >= LevelOfFirstDoubts);

    /// <summary>Out of a lost cause lead only many steps, of which none changes the number, unless somebody is missing.</summary>
    private bool NeedsProof => IsForeseen && (_team.HasRoomForMore || !IsLostCause);

    public void ExplainPower() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("battle_team_power_hint"));

    public void ExplainAttack() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("arena_attack_hint"));

    public override IEnumerator OnEnterView()
    {
        _hasFocus = true;
        SetupTopAndBottomBar();
        _arenaPanel.GameObject.Active = Setup.Type.IsPvpBattleType();
        _pveGroup.Active = !Setup.Type.IsPvpBattleType();
        if (Setup.Type.IsPvpBattleType())
        {
            InitializeForPvp();
        }
        else
        {
            InitializeForPve();
        }

        _connections.Connect(_team.Changed, OnTeamChanged);
        _connections.Connect(_outlook.Changed, () =>
        {
            _provenAdvice.Forget();
            ShowAdvice();
            StartRoutine(SeekAdvice());
            PressOnceForeseen();
        });
        _connections.Connect(_provenAdvice.Changed, ShowAdvice);
        _connections.Connect(BattleEvents.ContinueAlphaPurchased, OnContinueAlphaPurchased);
        _connections.Connect(ApplicationFacade.GetEventBus<RefillEventBus>().EnergiesUpdated, RefreshContextualButton);
        _raid = Setup.Type == BattleType.WorldAlpha ? new RaidDeparture(ShowAlphaHealth) : null;
        _team.Open(Restriction, IsContinuing ? Battle.PlayerTeam : null);
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.BattleInfo);
        StartRoutine(ComingBattle.Prepare(_team.Dragons));
        return End();
    }

    public override IEnumerator OnGainFocus()
    {
        _hasFocus = true;
        SetupTopAndBottomBar();
        _team.ShowChosenTeam();
        RefreshContextualButton();
        return End();
    }

    public override IEnumerator OnLoseFocus()
    {
        (_hasFocus, _pressedTooSoon) = (false, null);
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
        _connections.Dispose();
        _raid?.Dispose();
        _team.Close();
        _enemiesPanel.LeaveView();
        _arenaPanel.LeaveView();
        _outlook.LeaveView();
        _provenAdvice.Forget();
        _growth.LeaveView();
        return End();
    }

    public override void OnGameCloses() => _team.Save();

    /// <summary>A battle that is being prepared needs what has been set up for it, so nobody turns to another one meanwhile.</summary>
    public override void OnBackOut()
    {
        if (IsContinuing)
        {
            BattleDetails.GiveUp();
        }
        else if (!ApplicationFacade.HasManager<BattleManager>() && !Battle.Ordered.IsHeld)
        {
            base.OnBackOut();
        }
    }

    /// <summary>The enemies stand where banners hang.</summary>
    protected override void OnEnabled() => NavigationEvents.EnableTopBannerNotifications.HoldBy(this);

    /// <summary>
    /// Nobody is called back from another screen, nor is a team that is on its way: the server lets it in or says why not. What the player is
    /// being asked, such as whether he wants more energy, is taken back.
    /// </summary>
    protected override void OnFrame()
    {
        _sinceLook += FrameTime.UnscaledDeltaTime;
        if (_sinceLook < SecondsBetweenLooks)
        {
            return;
        }

        _sinceLook = 0;
        if (IsTooLate && ScreenGate.IsOnTop(this, popups: OpenQuestions))
        {
            Navigation.ClosePopups();
            Navigation.RemoveView<BattleInfoView>();
        }
    }

    private static void SetupTopAndBottomBar()
    {
        NavigationEvents.SetBottomBarLayout.Invoke(
            ButtonLayout.FullContextualLayout, Setup.Type == BattleType.DefenseTest ? EnergiesLayout.None : EnergiesLayout.ContextualEnergy, OthersLayout.None);
        NavigationEvents.SetTopBarLayout.Invoke(Setup.Type.IsPvpBattleType() ? ZazAvadadTopBar.Layout.AllBasic : ZazAvadadTopBar.Layout.None);
        NavigationEvents.RefreshContextualEnergy.Invoke(new ContextualEnergyAttributes(Setup.EnergyCost.EnergyType));
    }

    private void InitializeForPve()
    {
        SetLandscape(Setup.EnvironmentId);
        SetHeader();
        if (Battle.Data.RawData is { } battle)
        {
            SetEnemies(battle);
        }
    }

    private void InitializeForPvp()
    {
        if (Setup.Type == BattleType.DefenseTest)
        {
            _arenaPanel.SetupForDefenseTest();
            return;
        }

        _arenaPanel.SetupForArena();
    }

    private void SetLandscape(string environmentId)
    {
        var landscape = _landscapes.Find(each => string.Equals(each.Id, environmentId, StringComparison.OrdinalIgnoreCase)) ?? _landscapes[0];
        (_land.Art, _rays.Color) = (BattleLandscape.FindOfChapter() ?? landscape.Land.LoadSync(), landscape.Light);
        _hours.Follow(Setup.GraphicSetting);
        var background = AssetDatabase.RegionAssets.GetRegionBackground(landscape.Id)?.LoadSync();
        _sides.ForEach(side => side.Art = background);
    }

    private void SetHeader()
    {
        _regionName.Text = Setup.BattleTitle;
        _regionProgressGroup.Active = Setup.Type != BattleType.WorldAlpha;
        _regionProgress.Text = Numbers.Fill(
            LocalizationManager.GetLocalizedValue("global_quest_battle"), $"{Setup.BattleProgress.CurrentProgress}/{Setup.BattleProgress.MaxProgress}");
    }

    private static (int Health, int Lost) FindAlphaHealth()
    {
        var place = Setup.Type == BattleType.Alpha ? ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState : null;
        return (place?.AlphaStoredHp ?? Setup.AlphaHp, place?.AlphaDamageDealt ?? Setup.AlphaDamageDealt);
    }

    private void SetEnemies(BattleData battle)
    {
        var (alphaHp, alphaDamage) = FindAlphaHealth();
        _enemiesPanel.Setup(battle, alphaHp);
        Setup.EnemyTeamPower = battle.PowerRating;
        _enemyPower.Text = Numbers.Write(battle.PowerRating);
        var boss = DragonDatabase.Get().GetDragonById(battle.Bosses?.FirstOrDefault()?.EnemyGuid);
        _advice.Show(boss?.ClassType);
        _alphaHealthBar.GameObject.Active = boss != null && Setup.Type.IsAlpha();
        if (boss != null)
        {
            _alphaHealthBar.Setup(alphaHp - alphaDamage, Math.Max(alphaHp, 1), boss.ClassType);
        }
    }

    /// <summary>A battle that is loading already has the health that the server has given it, whoever strikes meanwhile.</summary>
    private void ShowAlphaHealth(int health, DragonClass alphaClass)
    {
        if (ApplicationFacade.HasManager<BattleManager>())
        {
            return;
        }

        _alphaHealthBar.Setup(health, Setup.AlphaHp, alphaClass);
        if (Setup.AlphaDamageDealt != Setup.AlphaHp - health)
        {
            Setup.AlphaDamageDealt = Setup.AlphaHp - health;
            ForeseeBattle();
        }
    }

    private void OnTeamChanged()
    {
        var team = _team.Dragons.OfType<PlayerDragonData>().ToList();
        if (_pressedTooSoon?.SequenceEqual(team.Select(static member => member.Uid)) == false)
        {
            _pressedTooSoon = null;
        }

        _enemiesPanel.RefreshChallengeText(team);
        _arenaPanel.ShowOutlook(team);
        _provenAdvice.Forget();
        ForeseeBattle();
        _rule.Active = _enemiesPanel.HasRoomBelow && _team.Rule != null;
        _ruleText.Text = _team.Rule ?? "";
        (_ruleMet.Active, _ruleOpen.Active) = (_team.WhyNot == null, _team.WhyNot != null);
        ShowAdvice();
        RefreshContextualButton();
    }

    private void ForeseeBattle() =>
        _outlook.Show(IsForeseen && _team.Dragons.Exists(static member => member != null) ? _team.Fighters : [], FindAlphaHealth(), FindWayToGrow);

    private void ShowAdvice()
    {
        var hasRoom = _pveGroup.Active && _enemiesPanel.HasRoomBelow && !_rule.Active;
        var way = hasRoom ? FindWayToGrow() : null;
        _growth.Show(way);
        ToldStar.Remember(way);

        // Whoever is being sought for a free place is named in a moment.
        var isSeeking = hasRoom && way == null && NeedsProof && _outlook.Told != Chances.Good;
        _missingColors.Show(_team, EnemyColors.Of(Battle), isSeeking ? _team.FindNewMember() : way?.Dragon);

        // The warning needs its place.
        _attackIcon.Active = Setup.Type.IsPvpBattleType() && !_missingColors.GameObject.Active;
    }

    /// <summary>Whoever reads that his chances are good is told nothing beside it about how to grow, nor the other way round.</summary>
    private bool HasGoodChances(IEnumerable<PlayerDragonData> team) =>
        (_outlook.Told ?? Chances.Compare(team, Setup.EnemyTeamPower, EnemyColors.Of(Battle))) == Chances.Good;

    /// <returns>None without a team, and during lessons.</returns>
    private WayToGrow? FindWayToGrow()
    {
        var team = _team.Dragons;
        return team.TrueForAll(static member => member == null) || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive() ? null
            : !_team.HasRoomForMore && ToldStar.Find(team, Restriction) is { } star ? star
            : NeedsProof ? _provenAdvice.Way
            : HasGoodChances(team.OfType<PlayerDragonData>()) ? null
            : GrowthHint.FindWay(team, Setup.EnemyTeamPower, EnemyColors.Of(Battle), Restriction, _team.FindHelpAtHand())
                ?? (IsLostCause && Restriction == null ? ProvenAdvice.FindNewcomer(team) : null);
    }

    /// <summary>To look through all that might help takes longer than a frame, and the screen may still be sliding in.</summary>
    private IEnumerator SeekAdvice()
    {
        while (Navigation.Model.ScreenFade is { Glides: true })
        {
            yield return null;
        }

        if (!NeedsProof || (Setup.Foretold == null && !Setup.Type.IsAlpha()) || Battle.Data.RawData is not { } battle)
        {
            yield break;
        }

        var (team, enemies) = (_team.Dragons, EnemyColors.Of(Battle));
        Func<List<PlayerDragonData?>, CancellationToken, Odds> tryOut =
            Setup.Type.IsAlpha() ? new AttackRehearsal(Battle.Content, battle, Setup.Type, FindAlphaHealth(), team).Try : new Rehearsal(Battle.Content, battle).Try;
        if (_outlook.Told != Chances.Good)
        {
            _provenAdvice.Seek(
                tryOut, team, Setup.Foretold, Restriction, enemies, _team.FindHelpToTry(), GrowthHint.FindPlan(team, Setup.EnemyTeamPower, enemies, Restriction));
        }
        else if (!_team.HasRoomForMore && _team.FindObviousHelp() is { } help)
        {
            _provenAdvice.Check(tryOut, team, Setup.Foretold, help);
        }
    }

    /// <summary>Too little energy only dulls the button: the battle's owner offers more. Only a raid can't be entered without.</summary>
    private void RefreshContextualButton()
    {
        if (!_hasFocus)
        {
            return;
        }

        var (energy, cost) = Setup.EnergyCost;
        var label = LocalizationManager.GetLocalizedValue((energy, cost) switch
        {
            (_, 0) => "popup_start_battle_free_btn",
            (ResourceType.PvPEnergy, _) => "popup_start_battle_arena_btn",
            (ResourceType.GuildEnergy, _) => "popup_start_battle_guild_btn",
            _ => "popup_start_battle_btn",
        });
        NavigationEvents.RefreshContextualButton.Invoke(new ContextualButtonAttributes(
            _team.WhyNot == null && (_raid == null || Player.GetResourceAmount(energy) >= cost),
            Numbers.Fill(label, cost),
            OnGoToBattlePressed,
            _team.SortDragonsInSelection,
            Player.GetResourceAmount(energy) < cost ? Swatches.Buttons.GetDefault() : Swatches.Buttons.GetConfirmActive(),
            ShowUpgradeArrow: false,
            _team.WhyNot ?? "raid_energy_missing"));
    }

    private void OnGoToBattlePressed()
    {
        if (IsContinuing)
        {
            BattleEvents.PurchaseContinueAlpha.Invoke();
            return;
        }

        if (Setup.Type == BattleType.PvP && ApplicationFacade.GetModel<ArenaModel>().MatchmakingState != ArenaMatchmakingState.MatchmakingDone)
        {
            return;
        }

        _team.UpdatePlayerTeams();
        if (FindBusyNest() is { } nest)
        {
            OfferToFinishBreeding(nest);
        }
        else if (_team.HasRoomForMore && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("battle_team_popup_incomplete_team_title", "battle_team_popup_incomplete_team_content");
            (popup.Illustration, popup.ButtonLocalizationKey, popup.ShowClose) = ("roster/card/base_empty", "popup_continue_btn", true);
            popup.Question.Then(GoToBattle);
        }
        else if (MayWasteEnergy && _outlook.IsForeseeing)
        {
            _pressedTooSoon = [.. _team.Dragons.OfType<PlayerDragonData>().Select(static member => member.Uid)];
        }
        else if (MayWasteEnergy && IsLostCause && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("battle_team_popup_lost_cause_title", "battle_team_popup_lost_cause_content");
            (popup.Illustration, popup.ShowClose) = ("icons/power", true);
            (popup.ButtonText, popup.ButtonColor) = (Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_start_battle_btn"), Setup.EnergyCost.Cost), Swatches.Buttons.GetDefault());
            popup.Question.Then(GoToBattle);
        }
        else
        {
            GoToBattle();
        }
    }

    private void PressOnceForeseen()
    {
        var isPressed = _pressedTooSoon != null && ScreenGate.IsOnTop(this);
        _pressedTooSoon = null;
        if (isPressed)
        {
            OnGoToBattlePressed();
        }
    }

    private PlayerBreedSpotData? FindBusyNest() => _team.Dragons.Select(static dragon => dragon?.BusySpot).FirstOrDefault(static nest => nest != null);

    /// <summary>Or to leave it there, if the battle can do without. It begins with a later press.</summary>
    private void OfferToFinishBreeding(PlayerBreedSpotData nest)
    {
        var way = _team.WayWithoutBusyMembers;
        SpeedUpUtil
            .ShowSpeedUpPopup(
                "battle_team_menu_dragons_breeding_title",
                way == null ? "battle_team_menu_dragons_breeding_needed" : "battle_team_menu_dragons_breeding_content",
                () => nest.TimeLeft,
                way == null ? null : (way, _team.ReplaceBusyMembers))
            .Then(() => ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreeding.Invoke(nest.Id));
    }

    private void GoToBattle()
    {
        // The question about empty places may have outlived this screen, when an earlier press got its answer late.
        if (_team.Dragons.Count == 0 || IsTooLate)
        {
            return;
        }

        if (_outlook.Told == Chances.Good && _growth.ReadOf is { } better && better == _provenAdvice.Way?.Dragon)
        {
            Exchange.Decline(better);
        }

        Battle.PlayerTeam = _team.Dragons;
        Setup.PlayerTeamPower = DragonUtils.GetPowerRatingFromTeam(_team.Dragons);
        if (Setup.Type == BattleType.PvP)
        {
            _team.EnterStandIns();
        }

        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        if (_raid != null)
        {
            _raid.Depart();
            return;
        }

        (Setup.Type == BattleType.PvP ? ApplicationFacade.GetEventBus<ArenaEventBus>().GoToArenaBattle : BattleEvents.GoToBattle).Invoke();
        ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(AudioEvents.Exploration.GetTransition(AudioEvents.Exploration.Transition.ChapterToBattle));
    }

    /// <summary>The battle goes on when its screen is back in sight.</summary>
    private static void OnContinueAlphaPurchased() =>
        Navigation.RemoveView<BattleInfoView>().AddFulfilled(_ => ApplicationFacade.GetEventBus<Battle4EventBus>().ContinuePurchased.Invoke());

    /// <summary>Where a battle takes place.</summary>
    public sealed partial class Landscape
    {
        [Authored] public string Id { get; set; } = "";

        [Authored] public SpriteBundledRef Land { get; set; } = new();

        [Authored] public Color Light { get; set; }
    }
}
