/*
 * Shows a battle from loading to departure. OnResolveView fetches the battle and loads its scene
 * and tiles, and OnEnterView prepares the first wave. InitializeAndStart, or its covered form,
 * then connects the parts of the screen and starts the battle. OnLateFrame keeps the clock and
 * reports when all has come to rest. The battle's own exits run through OnLeaveBattle, other
 * navigation through AskToLeave and EndBattle; _isLeaving keeps one battle from being ended by
 * both.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Ombrel.Match3Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The battle screen. It loads the landscape, joins board, dragons, effects and displays to the battle, and is the stage on which the
/// battle plays its steps. It decides nothing.
/// </summary>
public sealed partial class BattleView : NavigationView, IBattleStage, IShow
{
    [Authored] private CanvasGroup _canvas;
    [Authored] private GridView _gridView;
    [Authored] private GridImage _gridBackground;
    [Authored] private BattleProjectilesLayer _projectilesLayer;
    [Authored] private EnemyEntrance _entrance;
    [Authored] private LastFall _lastFall;
    [Authored] private BattleUi _uiRoot;
    [Authored] private BattleResultView _resultView;
    [Authored] private GameObject _logsButton;

    /// <summary>Seconds that a player who wants to go waits for the server to take his victory.</summary>
    private const float LongestReport = 15;

    private readonly BusConnections _connections = new();
    private BattleManager _battle = null!;
    private BattleSceneView _sceneView = null!;
    /// <summary>
    /// Also the mark that the battle is built: null before Initialize and again after Deinitialize.
    /// Back button, frame update and clean-up all test it.
    /// </summary>
    private BattleRelay? _relay;
    private FramerateAnalyzer? _framerateAnalyzer;
    /// <summary>
    /// Starts as true, so CameToRest isn't raised before something has moved.
    /// </summary>
    private bool _isAtRest = true;
    /// <summary>
    /// Never reset.
    /// </summary>
    private bool _isLeaving;

    public override bool CacheView => false;

    /// <summary>
    /// Counts only frames in which the battle is built and not paused, so it stands still behind a
    /// pausing popup.
    /// </summary>
    public double GameTime { get; private set; }

    public bool IsPaused => Application.BattlePaused;

    public bool IsPlayerReading => Navigation.Model.IsPlayerReading;

    /// <summary>
    /// False as well when the tile has no view.
    /// </summary>
    public bool HasArrived(BaseTile tile) => _gridView.FindTileView(tile.Uid) is { } view && _gridView.GetCell(view) == tile.Coordinates;

    /// <summary>
    /// May be asked before OnResolveView has fetched the battle, and is 0 then.
    /// </summary>
    public int Deeds => _battle?.Commands.Count ?? 0;

    public bool IsOnlyWatched => _battle is { Stage: not null, Interactable: false } && !IsPaused && !_resultView.IsDisplayed;

    /// <summary>
    /// The rules can know of the victory before the last enemy has fallen on the screen, so both
    /// are asked. An empty field counts as all down.
    /// </summary>
    public bool IsDecided => _battle.InstanceData.CurrentState == BattleGameState.Won && _sceneView.EnemyDragons.TrueForAll(static enemy => enemy.IsDown);

    public Battle4EventBus EventBus => _battle.EventBus;

    public IProjectilesLayer ProjectilesLayer => _projectilesLayer;

    public GridView Grid => _gridView;

    public BattleUi Ui => _uiRoot;

    private static ApplicationModel Application => ApplicationFacade.GetModel<ApplicationModel>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private BattleModel Model => _battle.Model;

    /// <summary>Whether the battle is still registered, and its screen hasn't been told to leave it.</summary>
    private bool IsInBattle => !_isLeaving && ApplicationFacade.TryGetManager<BattleManager>(out var current) && current == _battle;

    private bool HasEndOfItsOwn => _battle.Type is BattleType.PvP or BattleType.WorldAlpha;

    /// <summary>Duels and raids have a report of their own, which comes last.</summary>
    private bool IsReported => HasEndOfItsOwn ? _resultView.IsDisplayed : Model.RewardsGained != null;

    /// <summary>
    /// The battle is over by the rules, but its outcome isn't settled yet. AskToLeave waits while
    /// this holds.
    /// </summary>
    private bool IsReportOnItsWay => IsAtStake && _battle.InstanceData.IsOver && !IsReported;

    /// <summary>
    /// Once the server has it, a victory is his, and so are the wounds of a great dragon. A defeat may still be bought off, but not that of a duel.
    /// </summary>
    private bool IsAtStake => IsInBattle && !_battle.Type.IsTestBattleType()
        && !(IsReported && (_battle.Type == BattleType.PvP || _battle.Type.IsAlpha() || _battle.InstanceData.CurrentState == BattleGameState.Won));

    /// <summary>
    /// The order decides. A duel has its price even if no move was made, whereas a raid without a
    /// single command is still untouched and gets the second text, not the one for great dragons.
    /// </summary>
    private string PriceOfFlight => _battle.Type switch
    {
        BattleType.PvP => "battle_menu_flee_prompt_duel",
        _ when _battle.Commands.Count == 0 => "battle_menu_flee_prompt_untouched",
        _ when _battle.Type.IsAlpha() => "battle_menu_flee_prompt_alpha",
        _ => "battle_menu_flee_prompt_content",
    };

    /// <summary>
    /// Looks at the first wave only; PrepareDragons makes the later ones ready during play.
    /// </summary>
    private bool CanBeSeen => !Sprites.AnyHoles && Model.GetWaveData(0).Dragons.TrueForAll(static enemy => BattleDragon.FindPuppet(enemy).IsReady);

    /// <summary>The landscape in which a battle takes place.</summary>
    public static SceneDef GetSceneToLoad(BattleModel battle)
    {
        // A PvP type takes the arena whatever its environment. For the rest, great dragons have
        // their own environment, and a battle without raw data falls back to Ground.
        var type = battle.SetupInfo.Type;
        var environment = type.IsAlpha() ? BattleEnvironmentType.Alpha : battle.Data.RawData?.EnvironmentType ?? BattleEnvironmentType.Ground;
        return type.IsPvpBattleType() ? Scenes.ArenaBattle : Scenes.GetExplorationBattleScene(battle.SetupInfo.EnvironmentId, environment);
    }

    /// <summary>
    /// Yields progress while it loads, and a text with the reason if the scene has no field.
    /// </summary>
    public override IEnumerator OnResolveView()
    {
        _battle = ApplicationFacade.GetManager<BattleManager>();
        var loading = SceneManager.LoadSceneAsync(GetSceneToLoad(Model), SceneMode.Single);
        while (!loading.IsDone)
        {
            yield return loading.Progress;
        }

        if (Stage.Current.FindComponent<BattleSceneView>() is not { } scene)
        {
            yield return loading.FailReason ?? "The scene of the battle has no field.";
            yield break;
        }

        _sceneView = scene;
        // Connected before Initialize sets Stage, because BreakOff raises this event as soon as it
        // sees a stage.
        _connections.Connect(EventBus.OnLeaveBattle, OnLeaveBattle);
        for (var tiles = AssetDatabase.TileSet.LoadAll(); !tiles.IsDone;)
        {
            yield return tiles.Progress;
        }
    }

    public override IEnumerator OnEnterView()
    {
        HideBars();
        _sceneView.SetLighting(Model.SetupInfo.GraphicSetting);
        _sceneView.SetColorsOnGridImages(_gridBackground);
        Sprites.Prepare(_sceneView.GameObject);
        // InitializeAndStartCovered waits for the drawings of this wave, so they must be asked for
        // before it runs.
        PrepareWave(Model.GetWaveData(0));
        Sprites.Prepare(GameObject);
        NavigationEvents.ViewLoaded.Invoke(typeof(BattleView));
        return End();
    }

    public override IEnumerator OnGainFocus()
    {
        HideBars();
        return End();
    }

    /// <summary>The screen stays active under another one: its routines hold the battle's callbacks.</summary>
    public override void OnOcclusionStateChanged(bool occluded)
    {
        (_canvas.Alpha, _canvas.CatchesPointer) = (occluded ? 0 : 1, !occluded);
        _sceneView.OcclusionStateChanged(occluded);
        if (!occluded)
        {
            HideBars();
        }
    }

    /// <summary>To elsewhere than by the battle's own ways out.</summary>
    public override Question AskToLeave()
    {
        // With no report pending, the player is asked at once, or let go if nothing is at stake.
        if (!IsReportOnItsWay)
        {
            return AskToFleeIfAtStake();
        }

        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("battle_float_saving"));
        var isTold = new Question();
        RuntimeHook.StartRoutine(AwaitReport(isTold));
        // AskToFleeIfAtStake is passed as a function and judges anew after the wait. If a victory
        // is reported after 3 seconds, nothing is at stake and the player leaves unasked; if 15
        // seconds pass without a report, he is asked whether to flee.
        return isTold.And(AskToFleeIfAtStake);
    }

    private IEnumerator AwaitReport(Question isTold)
    {
        // Unscaled time keeps a slowed or halted game clock from stretching the wait.
        for (var waited = 0f; IsReportOnItsWay && waited < LongestReport; waited += FrameTime.UnscaledDeltaTime)
        {
            yield return null;
        }

        // Agrees after a timeout too, so the player is never held here for good.
        isTold.Agree();
    }

    /// <summary>
    /// The battle ends only if the player agrees; a refusal leaves it running.
    /// </summary>
    private Question AskToFleeIfAtStake() => !IsAtStake ? Question.Agreed() : AskToFlee().Then(() =>
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BattleFled.Invoke();
        EndBattle();
    });

    public override IEnumerator OnLeaveView()
    {
        // Ends the battle while the relay is still connected, and does nothing if OnLeaveBattle or
        // AskToLeave has already done so.
        EndBattle();
        Deinitialize();
        _framerateAnalyzer?.Stop(applySettings: true);
        // The field may be missing if loading failed, or be destroyed already, and then there is
        // no scene to unload.
        if (_sceneView is { IsAlive: true, GameObject.Scene: { } scene })
        {
            Stage.Current.UnloadScene(scene);
        }

        return End();
    }

    /// <summary>Builds the battle and lets it begin.</summary>
    public void InitializeAndStart()
    {
        Initialize();
        Begin();
    }

    /// <summary>The same behind a loading screen, which stays until the battle can be drawn without holes.</summary>
    public IEnumerator InitializeAndStartCovered()
    {
        Initialize();

        // The first frame asks for the drawings, and their making begins with the second.
        yield return null;
        yield return null;
        // Ends as soon as the first wave can be drawn, but also when no more drawings are being
        // made. A drawing that never comes therefore can't keep the loading screen up.
        while (IsInBattle && Sprites.AreBeingMade && !CanBeSeen)
        {
            yield return null;
        }

        // The battle may have been left during the wait, and mustn't be started then.
        if (IsInBattle)
        {
            Begin();
        }
    }

    /// <summary>Builds all that stays for the whole battle.</summary>
    private void Initialize()
    {
        var config = AssetDatabase.BattleConfig;
        _battle.Timings = new BattleTimings(config.EnemyAttackDelay, config.GridSpawnDelay, config.DragonSpawnDelay, config.AbilityPause, config.PauseBeforeAbility);
        // From here on BreakOff regards the battle as having a screen, and may leave it in a later
        // frame.
        _battle.Stage = this;
        // Voices is read before _uiRoot is initialized, so it has to be there without that.
        _relay = new BattleRelay(_battle, _sceneView, _uiRoot.Voices);
        _connections.Connect(EventBus.BattleOpened, OnBattleOpened);

        _gridView.Initialize(_battle, _sceneView);
        _projectilesLayer.Initialize(_battle, _sceneView);
        // The dragons are handed the projectiles layer, which is why it is initialized first.
        _battle.BattleSystem.AllPlayerDragons.ForEach(dragon => _sceneView.AddPlayerDragon(dragon, _projectilesLayer));
        _uiRoot.Initialize(_battle, _sceneView);
        _entrance.Initialize(_battle, _sceneView);
        _lastFall.Initialize(_battle, _sceneView);
        _resultView.Initialize(EventBus, _sceneView, _gridView, _uiRoot.LootDrops);
    }

    /// <summary>Who flees at once from a duel has lost it by now.</summary>
    private void OnBattleOpened()
    {
        if (!_battle.InstanceData.IsOver)
        {
            // The pause is passed as a function, so the battle is held only when that function is
            // called.
            AlphaRules.ShowIfUnseen(Model, () => Application.BattlePause.HoldBy(this));
            ApplicationFacade.GetEventBus<AudioEventBus>().PlayMusic.Invoke();
        }
    }

    private void Begin()
    {
        NavigationEvents.EnableTopBannerNotifications.HoldBy(this);
        Navigation.ShowLoadingScreen(false);
        // In the basic tutorial or under the lock the battle starts with autoplay off. The saved
        // choice is left untouched and counts again later.
        var isPlayersOwn = Tutorials.IsInBasicTutorial() || AutoplayLock.IsShut;
        _battle.SetAutoPlayMode(isPlayersOwn ? AutoplayMode.Off : AutoplayPreferences.LoadSavedAutoPlayMode(_battle.Type));
        _battle.StartBattle(Model.GridSpawnData!);
        ApplicationFacade.RegisterManager<BattleLogManager>();
        _logsButton.Active = BattleLogManager.AreLogsEnabled;
        StartAnalyzer();
        // Started after the battle, so preparing the later waves doesn't delay its beginning.
        StartRoutine(PrepareDragons());
    }

    public void ClearEnemies() => _sceneView.ClearEnemies();

    public void PlaceEnemy(BattleDragonModel dragon)
    {
        // The model doesn't tell its wave, so the waves are searched for one that holds this
        // dragon and nobody else. With waves of three and of one, only the single dragon of the
        // second counts as alone.
        var isAlone = Model.GetAllWaveDatas().Any(wave => wave.Dragons is [var only] && only.DragonId == dragon.DragonId);
        _sceneView.AddEnemyDragon(dragon, _projectilesLayer, isAlone).EventBus.Clicked.Connect(Choose);
    }

    /// <summary>
    /// A second tap takes a choice back, as long as its mark can be seen. Whoever taps an enemy also wants to know which gems hit him, however often he
    /// asks.
    /// </summary>
    private void Choose(IBattleDragon enemy)
    {
        var rules = _battle.BattleSystem;
        // Selecting the focused enemy again would clear the focus. If its mark is no longer
        // visible, the focus is cleared first, so the call below sets it anew: focused, none,
        // focused. With the mark visible this is skipped, and the same call ends in none.
        if (rules.FocusedDragon == enemy.Model && Ui.Enemies.GetEnemyUi(enemy) is { IsFocused: false })
        {
            rules.OnDragonSelected(null);
        }

        rules.OnDragonSelected(enemy.Model);
        // No focus after the call means that the choice was taken back or not accepted. The gems
        // are then shown, provided the enemy is still active.
        if (rules.FocusedDragon is null && rules.ActiveEnemyDragons.Contains(enemy.Model))
        {
            Grid.ShowGemsFor((BattleDragon)enemy);
        }
    }

    public override void OnBackOut()
    {
        // Ignored where a tutorial leads, and before the battle is built. Between the end of the
        // battle and its result the button does nothing either.
        if (Tutorials.LeadsBattles || _relay is null)
        {
            return;
        }

        if (_resultView.IsDisplayed)
        {
            _resultView.OnBackOut();
        }
        else if (!_battle.InstanceData.IsOver)
        {
            ShowPauseMenu();
        }
    }

    /// <summary>Shows the chart of the corner large enough to be read, while the battle waits.</summary>
    public void OnColorWheelPressed()
    {
        // The hold is kept until the popup raises Closed.
        var pause = Application.BattlePause.HoldBy(this);
        Navigation.ShowPopup<ColorWheelPopupHandler>(out var wheel);
        wheel.Closed += pause.Dispose;
    }

    public void OnFlee()
    {
        // The type is read first, because OnLeaveBattle clears the model. Outside PvP the screen
        // is left at once. A PvP battle stays on it: BattleFled reaches the battle through the
        // relay.
        var type = _battle.Type;
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().BattleFled.Invoke();
        if (!type.IsPvpBattleType())
        {
            OnLeaveBattle(loadHome: false);
        }

        ApplicationFacade.GetEventBus<BattleEventBus>().BattleFled.Invoke(type);
    }

    public void OnLogsButtonPressed() => Navigation.AddView<BattleLogsView>();

    protected override void OnLateFrame()
    {
        // While paused, neither the clock nor the state of rest moves on.
        if (_relay is null || IsPaused)
        {
            return;
        }

        GameTime += FrameTime.DeltaTime;
        var wasAtRest = _isAtRest;
        // The battle may be done while trails still fly on the screen, so both must be still.
        _isAtRest = _battle.IsAtRest && !_projectilesLayer.HasTrailsInFlight;
        // Only the change from motion to rest is reported, not each frame spent at rest.
        if (_isAtRest && !wasAtRest)
        {
            EventBus.CameToRest.Invoke();
            _uiRoot.Voices.Rest();
        }
    }

    /// <summary>
    /// Deinitialize may have run already in OnLeaveView; the second call finds no relay and stops
    /// early.
    /// </summary>
    protected override void OnDestroyed() => Deinitialize();

    private static void HideBars()
    {
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
    }

    private void StartAnalyzer()
    {
        if (OrvaneConfig.LoadedConfig?.PerformanceConfig is { } performance)
        {
            _framerateAnalyzer = new FramerateAnalyzer(performance);
            _framerateAnalyzer.Start();
        }
    }

    /// <summary>Makes ready what abilities, later waves and the victory will show, a dragon in each frame: the battle has begun meanwhile.</summary>
    private IEnumerator PrepareDragons()
    {
        foreach (var dragon in _battle.BattleSystem.AllPlayerDragons)
        {
            yield return null;
            PrepareAbility(dragon);
        }

        foreach (var wave in Model.GetAllWaveDatas())
        {
            yield return null;
            PrepareWave(wave);
            foreach (var enemy in wave.Dragons)
            {
                yield return null;
                PrepareAbility(ToModel(enemy));
            }
        }

        _resultView.PrepareVictory();
    }

    private void PrepareWave(BattleWaveData wave)
    {
        foreach (var enemy in wave.Dragons)
        {
            _sceneView.Prepare(enemy, isAlone: wave.Dragons.Count == 1);
            BattleEnemyTeamUI.Prepare(ToModel(enemy), isAlone: wave.Dragons.Count == 1);
        }
    }

    /// <summary>The enemies of later waves don't exist yet; stand-ins tell what they will need.</summary>
    private BattleDragonModel ToModel(BattleDragonData enemy) => new(enemy, isPlayer: false, _battle, initialDamage: 0, initialTurnCountdown: 1);

    private void PrepareAbility(BattleDragonModel dragon)
    {
        // Dragons whose ability isn't available get nothing pooled.
        if (dragon.IsAbilityAvailable())
        {
            _projectilesLayer.PoolDragonAbilities(dragon);
            BoardEffectViews.Prepare(dragon);
        }
    }

    /// <summary>The screen may be left before it was started, and is then destroyed as well.</summary>
    private void Deinitialize()
    {
        // Comes before the test of the relay, because OnResolveView connects to the bus even if
        // the battle is never built.
        _connections.Dispose();
        if (_relay is null)
        {
            return;
        }

        _relay.Dispose();
        // Cleared at once, so another call won't take the parts down twice.
        _relay = null;
        _battle.Stage = null;
        _resultView.Deinitialize();
        _entrance.Deinitialize();
        _uiRoot.Deinitialize();
        _projectilesLayer.Deinitialize();
        _gridView.Deinitialize();
    }

    /// <summary>A battle never outlives its screen, whichever way the player has gone.</summary>
    private void EndBattle()
    {
        if (IsInBattle)
        {
            // Set before Abandon, so IsInBattle is already false for whatever its events set off.
            _isLeaving = true;
            BattleExit.Abandon(_battle.Type, _battle.InstanceData.CurrentState == BattleGameState.Won);
            Model.ClearCurrent();
        }
    }

    private void ShowPauseMenu()
    {
        var pause = Application.BattlePause.HoldBy(this);
        Navigation.ShowPopup<SettingsPopupHandler>(out var menu);
        (menu.ButtonLocalizationKey, menu.ShowFleeButton) = ("battle_menu_flee_prompt_flee", !Tutorials.IsInArenaTutorial() && !Tutorials.IsInBasicTutorial());
        // A defence test is left without a second question. Otherwise AskToFlee takes a hold of
        // its own before this one is released, so the battle stays paused from one popup to the
        // next.
        menu.Question.Then(_battle.Type == BattleType.DefenseTest ? OnFlee : () => AskToFlee().Then(OnFlee)).Finally(pause.Dispose);
        if (AlphaRules.FindAlpha(Model) is { } alpha)
        {
            (menu.Alpha, menu.AlphaId) = (alpha.Data.Species, alpha.DragonId);
        }
    }

    private Question AskToFlee()
    {
        var pause = Application.BattlePause.HoldBy(this);
        Navigation.ShowPopup<FleePopupHandler>(out var popup);
        popup.PriceKey = PriceOfFlight;
        popup.ShowLootBag = _battle.Type.IsBattleRandomLootCompatible();
        // The hold is released whether the player agrees or not.
        return popup.Question.Finally(pause.Dispose);
    }

    private void OnLeaveBattle(bool loadHome)
    {
        // Set first, so that when the navigation reaches OnLeaveView, EndBattle doesn't abandon a
        // battle that has been left already.
        _isLeaving = true;
        var isWon = _battle.InstanceData.CurrentState == BattleGameState.Won;
        BattleExit.Leave(_battle.Type, isWon, loadHome);
        // Must follow Leave, which still reads the battle model to remember a lost quest.
        Model.ClearCurrent();
    }
}
