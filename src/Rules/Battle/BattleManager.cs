using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Zodireru.Mvc;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// One battle: its board, its rules and its abilities. The same set-up, generators and commands always give the same battle, so the
/// screen, the simulator, replays and a server that checks moves all use this class.
/// </summary>
public class BattleManager : IManager
{
    /// <summary>No board needs as many steps; a match that never ends must not stop the game.</summary>
    private const int MostBoardSteps = 100;

    private const float DelayBeforeVictory = 1f;

    /// <summary>Stands for the move of a turn that was given away.</summary>
    public static readonly TileSwap SkippedMove = new(new CellCoord(-1, -1), new CellCoord(-1, -1));

    private readonly Random _boardRandomAtStart;
    private readonly Random _rulesRandomAtStart;
    private readonly int _firstTileUid;

    private readonly Random _beforeCast = new(0);
    private readonly BattlePlayback _playback;
    private readonly BattleAutoplay _autoplay;
    private readonly BattleRewinder _rewinder;
    private readonly BattleInput _input;
    private readonly List<BattleCommand> _commands = [];
    private TileSwap? _lastSwap;
    private BattleDragonModel? _lastMarked;

    /// <summary>The last step of every board changes nothing and is never shown, so the next one can have its record.</summary>
    private MatchData? _unusedOutcome;

    /// <summary>Raised when a move has been played, with the whole turn that follows it.</summary>
    public event Action<TileSwap>? MoveExecuted;

    /// <summary>Raised when a cast has been played: the caster's place in the team, and the focused enemy's among those that stand, or -1.</summary>
    public event Action<int, int>? AbilityExecuted;

    /// <summary>Both generators start from the seed unless states are given, as a server does.</summary>
    public BattleManager(
        BattleModel model, int seed, Random? match3Random = null, Random? battleRandom = null, Battle4EventBus? eventBus = null)
    {
        EventBus = eventBus ?? new Battle4EventBus();
        Model = model;
        Seed = seed;
        Rng = battleRandom ?? new Random(seed);
        Board = CreateBoard(match3Random ?? new Random(seed));
        InstanceData = new BattleInstanceData(Rng);
        model.Match3InstanceData = Board;
        model.BattleInstanceData = InstanceData;
        model.ResetCounters();
        GenerateWaves();
        _boardRandomAtStart = Board.Random.Clone();
        _rulesRandomAtStart = Rng.Clone();
        _firstTileUid = Board.NextTileUid;
        AbilityHandler = new BattleAbilityHandler(this);
        BattleSystem = new BattleSystem(this);
        model.TrackedDataStats = BattleSystem.TrackedDataStats;
        BattleSystem.InitializePlayerTeam();
        _playback = new BattlePlayback(this);
        _autoplay = new BattleAutoplay(this);
        _rewinder = new BattleRewinder(this);
        _input = new BattleInput(this);
    }

    /// <summary>The colours of a board that names none.</summary>
    private static List<int> ValidTiles => [0, 1, 2, 3, 4];

    public BattleModel Model { get; }

    public BattleContent Content => Model.Content;

    public BattleType Type => Model.SetupInfo.Type;

    public int Seed { get; }

    /// <summary>Feeds every chance of the rules. The board has a generator of its own.</summary>
    public Random Rng { get; }

    public Match3InstanceData Board { get; }

    public BattleInstanceData InstanceData { get; }

    public BattleSystem BattleSystem { get; }

    public BattleAbilityHandler AbilityHandler { get; }

    public Battle4EventBus EventBus { get; private set; }

    /// <summary>Where to report everything that happens; null when nobody writes it down.</summary>
    public BattleLogsEventBus? Logs { get; set; }

    public BattleTimings Timings { get; set; } = new();

    /// <summary>Whose part of the turn is being computed. Some behaviours act only in one of them.</summary>
    public TurnRestriction CurrentTurnPhase { get; private set; } = TurnRestriction.Player;

    public AutoplayMode AutoPlay => _autoplay.Mode;

    public bool AutoPlayEnabled => AutoPlay != AutoplayMode.Off;

    /// <summary>The enemy that the player has chosen, otherwise the one that he was shown last, while that one stands.</summary>
    private BattleDragonModel? MarkedDragon =>
        BattleSystem.FocusedDragon ?? (_lastMarked is { } marked && BattleSystem.ActiveEnemyDragons.Contains(marked) ? marked : null);

    /// <summary>Whether the player casts by hand.</summary>
    public bool AbilityInputEnabled => AutoPlay != AutoplayMode.Auto;

    /// <summary>Seconds before the first move after autoplay is switched on.</summary>
    public float AutoPlayDelayMin { get; set; } = 0.8f;

    /// <summary>Seconds before each later move.</summary>
    public float AutoPlayDelayMax { get; set; } = 1f;

    /// <summary>Seconds after each cast.</summary>
    public float AutoPlayAbilityDelay { get; set; } = 0.3f;

    /// <summary>What the board view reports.</summary>
    public GridViewEventBus InputEventBus { get; } = new();

    /// <summary>What the board view shall show.</summary>
    public GridManagerEventBus OutputEventBus { get; } = new();

    /// <summary>The screen that shows the battle. It listens on this battle's <see cref="EventBus"/>.</summary>
    public IBattleStage? Stage { get; set; }

    /// <summary>Everything that has been decided has been shown.</summary>
    public bool IsAtRest => _playback.IsAtRest && !_input.HasWaitingCasts;

    /// <summary>The board takes a move: what the player has to see of the last one has been shown.</summary>
    public bool Interactable => _playback.IsBoardFree && !InstanceData.IsOver && !_rewinder.IsResetPending;

    /// <summary>
    /// What the player sees is the state in which he makes his next move. Until then the battle knows more than he has seen, and no view tells what
    /// comes next, or for how long something lasts.
    /// </summary>
    public bool IsCaughtUp => Interactable || IsAtRest;

    /// <summary>The enemies that the player will face next have not all been shown yet.</summary>
    internal bool IsWaveChangePending => _playback.IsWaveChangePending;

    /// <summary>The server has refused moves, and its state is taken as soon as nothing plays.</summary>
    internal bool IsResetPending => _rewinder.IsResetPending;

    /// <summary>Everything that the battle has accepted, in order.</summary>
    public IReadOnlyList<BattleCommand> Commands => _commands;

    /// <summary>Draws the first board. What it gives is what the screen shows when the battle starts.</summary>
    public MatchData FillBoard()
    {
        var gridSpawnData = new MatchData(null);
        GridController.Initialize(Board, gridSpawnData);
        return gridSpawnData;
    }

    /// <summary>For a battle that nobody watches, whose board need not be there beforehand.</summary>
    public void StartBattle() => StartBattle(FillBoard());

    /// <summary>Lets the first wave come, shows the board and begins the first turn.</summary>
    public void StartBattle(MatchData gridSpawnData)
    {
        InstanceData.Begin();
        PlayAction(CreateOpening(gridSpawnData));
    }

    /// <summary>What a side sees: all its own dragons, and the opponents that stand.</summary>
    public BattleEnvironmentParameters GetStandardEnvironmentParameters(bool isPlayer) => isPlayer
        ? new(BattleSystem.ActiveEnemyDragons, BattleSystem.AllPlayerDragons, BattleSystem.FocusOfLastCast, Board.TileGrid)
        : new(BattleSystem.ActivePlayerDragons, BattleSystem.AllEnemyDragons, null, Board.TileGrid);

    /// <summary>The same with the opponents that have fallen.</summary>
    public BattleEnvironmentParameters GetAllTeamsEnvironmentParameters(bool isPlayer) => isPlayer
        ? new(BattleSystem.AllEnemyDragons, BattleSystem.AllPlayerDragons, BattleSystem.FocusOfLastCast, Board.TileGrid)
        : new(BattleSystem.AllPlayerDragons, BattleSystem.AllEnemyDragons, null, Board.TileGrid);

    /// <summary>The colours of the board.</summary>
    public List<int> GetValidTiles() => Model.SetupInfo.ValidTiles ?? ValidTiles;

    /// <summary>Those of later waves too, and in the arena those that wait for a place.</summary>
    public int GetRemainingEnemiesQty() =>
        CountEnemiesStartingFromWaveIndex(BattleSystem.CurrentWave) - BattleSystem.AllEnemyDragons.Count(static enemy => enemy.Exhausted);

    public int CountEnemiesStartingFromWaveIndex(int firstIncludedWaveIndex) =>
        Model.GetAllWaveDatas().Skip(firstIncludedWaveIndex).Sum(wave => wave.Dragons.Count);

    private Match3InstanceData CreateBoard(Random random)
    {
        var colors = GetValidTiles();
        if (colors.Distinct().Count() < 3)
        {
            throw new InvalidDataException("A board needs at least three colours: with fewer it cannot be filled without runs.");
        }

        var modules = new GridModules(
            new Match3.KelvarGridResolver(), new StandardGridCollapser(), new KelvarMatchProcessor(), new Match3.KelvarTileGenerator(colors));
        return new Match3InstanceData(new TileGrid(BattleSystem.GridWidth, BattleSystem.GridHeight), modules, random);
    }

    /// <summary>Other types have had their waves made by the feature that starts them.</summary>
    private void GenerateWaves()
    {
        Model.Data.AlphaHp = Model.SetupInfo.AlphaHp;
        if (Model.Data.RawData is { } data && Type is not (BattleType.Test or BattleType.TestPvP or BattleType.DefenseTest))
        {
            if (Type == BattleType.PvP)
            {
                Model.SetPvpBattleData(data);
            }
            else
            {
                Model.SetBattleData(data);
            }
        }

        if (Model.GetAllWaveDatas().Count == 0)
        {
            throw new InvalidDataException($"The battle \"{Model.CurrentBattleId}\" of type {Type} has no waves.");
        }
    }

    public void SetAutoPlayMode(AutoplayMode newMode) => _autoplay.SetMode(newMode);

    public void ToggleAutoPlayMode() => SetAutoPlayMode(AutoPlayEnabled ? AutoplayMode.Off : AutoplayMode.Auto);

    public void PlayerDisconnect() => _autoplay.Pause();

    public void RestoreAutoplay() => _autoplay.Resume();

    public void OnFleeBattle() => _autoplay.Forget();

    protected IEnumerator<float> DelayedAutoPlay(bool first) => _autoplay.DelayedAutoPlay(first);

    /// <summary>The move that autoplay makes, or null to leave it the choice.</summary>
    protected internal virtual TileSwap? ChooseMove() => null;

    /// <summary>Whether autoplay casts an ability that is ready.</summary>
    protected internal virtual bool ChooseCast(BattleDragonModel dragon) => true;

    /// <summary>Resolves the board until it is stable, beginning with what a move has done, or with nothing.</summary>
    private BattleAction? ResolveGrid(MatchData? outcome)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var isCascade = false;
        var isShuffle = false;
        for (var step = 0; step < MostBoardSteps; step++)
        {
            var haveEffectsActed = false;
            if (outcome is not null && ShowBoardStep(outcome, isCascade, isShuffle, actions, out haveEffectsActed))
            {
                return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
            }

            var hasMatched = outcome is { MatchedCount: > 0 };
            var isStuck = outcome?.NoMoreMatches ?? !GridController.HasValidMoves(Board);
            var isStale = outcome is { MatchedCount: > 0, RemovedCount: 0, ModifiedCount: 0 } && !haveEffectsActed;
            outcome = _unusedOutcome ?? new MatchData(null);
            _unusedOutcome = null;
            isShuffle = isStuck;
            if (isStuck)
            {
                actions.AddIfNotNull(ActivateEffectTrigger(TriggerType.Shuffle, isPlayer: false));
                GridController.ShuffleGrid(Board, outcome);
            }
            else
            {
                GridController.ProcessGrid(Board, outcome, postProcess: false, _lastSwap);
                _lastSwap = null;
            }

            isCascade |= hasMatched && outcome.MatchedCount > 0;
            var changesNothing = isStale ? outcome.RemovedCount + outcome.ModifiedCount == 0 : !outcome.ModifiesGrid;
            if (!isStuck && changesNothing)
            {
                break;
            }
        }

        GridController.PostProcessGrid(Board, outcome!);
        outcome!.Clear();
        _unusedOutcome = outcome;
        ReattachOrphanedGridEffects();
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }

    /// <summary>One step of the board with all its consequences. True when it has won the battle, and the rest no longer matters.</summary>
    private bool ShowBoardStep(
        MatchData outcome, bool isCascade, bool isShuffle, List<BattleAction> actions, out bool haveEffectsActed)
    {
        haveEffectsActed = false;
        LogMatch(outcome, isCascade);
        var boardStep = new ModifyGridBattleAction(outcome, OutputEventBus, isShuffle);
        if (outcome.MatchedCount + outcome.MovedCount + outcome.RemovedCount == 0)
        {
            GridController.PostProcessGrid(Board, outcome);
            actions.Add(boardStep);
            return false;
        }

        var isWon = false;
        using var chain = ListPool.GetList<BattleAction>();
        chain.Add(boardStep);
        if (outcome.MatchedCount > 0)
        {
            using var boardEffects = AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
            CountSpecialTiles(outcome.MatchedTiles);
            chain.Add(BattleSystem.ComboSystem.IncrementCombo());
            chain.AddIfNotNull(BattleSystem.TilesMatched(
                outcome.MatchedTiles, outcome.Force, boardEffects, Board.TileGrid, isCascade, out haveEffectsActed, out isWon));
        }

        using var topRow = ListPool.GetList<BattleAction>();
        using var arrived = ListPool.GetList<BaseTile>();
        if (!isCascade)
        {
            TriggerTopRow(outcome, arrived, topRow);
        }

        GridController.PostProcessGrid(Board, outcome);
        TriggerTopRow(outcome, arrived, topRow);
        using var pass = ListPool.GetList<BattleAction>();
        pass.AddIfNotNull(BattleAction.ConsolidateToChain(chain, canSoftComplete: false));
        pass.AddIfNotNull(BattleAction.ConsolidateToGroup(topRow, canSoftComplete: false));
        actions.AddIfNotNull(BattleAction.ConsolidateToChain(pass, canSoftComplete: true));
        return isWon;
    }

    /// <summary>A tile that is in two runs is listed twice.</summary>
    private void CountSpecialTiles(IReadOnlyList<BaseTile> matched)
    {
        for (var i = 0; i < matched.Count; i++)
        {
            Model.SpecialTilesUsed += matched[i].SpecialTypeIndex != 0 && !matched.Take(i).Contains(matched[i]) ? 1 : 0;
        }
    }

    /// <summary>Tells the effects on tiles that have arrived in the row next to the enemies, once for each tile.</summary>
    private static void TriggerTopRow(MatchData outcome, List<BaseTile> arrived, List<BattleAction> actions)
    {
        for (var i = 0; i < outcome.MovedTiles.Count; i++)
        {
            var (tile, cell) = outcome.MovedTiles[i];
            if (cell.y != 0 || tile is not IKelvarTile { ActiveEffects.Count: > 0 } kelvarTile || arrived.Contains(tile))
            {
                continue;
            }

            arrived.Add(tile);
            using var effects = kelvarTile.ActiveEffects.ToPooledList();
            foreach (var effect in effects)
            {
                actions.AddIfNotNull(effect.OnTrigger(TriggerType.TileReachedTopRow, skipAgeCheck: false));
            }
        }
    }

    /// <summary>Gives effects whose tile is gone to the tile that has taken its place.</summary>
    private void ReattachOrphanedGridEffects()
    {
        using var effects = AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        foreach (var effect in effects)
        {
            if (effect.IsOrphaned)
            {
                effect.IsOrphaned = false;
                (Board.TileGrid[effect.BoardRecipientCoordinates] as IKelvarTile)?.AdoptEffect(effect);
            }
        }
    }

    /// <summary>A special tile reports its whole match at once, plain matches are reported by colour.</summary>
    private void LogMatch(MatchData matchData, bool isCascade)
    {
        if (Logs is null || matchData.MatchedCount == 0)
        {
            return;
        }

        if (matchData.OriginTile is { SpecialTypeIndex: not 0 } origin)
        {
            Logs.LogMatch.Invoke(matchData.MatchedCount, origin.TypeIndex, (TileType)origin.SpecialTypeIndex, isCascade);
            return;
        }

        foreach (var color in matchData.MatchedTiles.CountBy(static tile => tile.TypeIndex).OrderBy(static color => color.Key))
        {
            Logs.LogMatch.Invoke(color.Value, color.Key, TileType.Base, isCascade);
        }
    }

    /// <summary>Casts a player dragon's ability now. A cast that is refused leaves no trace, not even in the generator.</summary>
    public bool AbilityCast(BattleDragonModel dragon) => AbilityCast(dragon, BattleSystem.FocusedDragon);

    /// <summary>The same with the enemy that the screen marks, whether the player has chosen him or not.</summary>
    public bool AbilityCastAtMark(BattleDragonModel dragon) => AbilityCast(dragon, MarkedDragon);

    private bool AbilityCast(BattleDragonModel dragon, BattleDragonModel? focus)
    {
        try
        {
            return !InstanceData.IsOver && !IsWaveChangePending && !_rewinder.IsResetPending && ComputeCast(dragon, focus);
        }
        catch (Exception error) when (Stage != null)
        {
            RecoverFrom(error);
            return false;
        }
    }

    private bool ComputeCast(BattleDragonModel dragon, BattleDragonModel? focus)
    {
        var focusBefore = BattleSystem.FocusOfLastCast;
        BattleSystem.FocusOfLastCast = focus;
        _beforeCast.CopyStateOf(Rng);
        var casterIndex = BattleSystem.AllPlayerDragons.IndexOf(dragon);
        var focusedIndex = focus is null ? -1 : BattleSystem.ActiveEnemyDragons.IndexOf(focus);
        var cast = BattleSystem.CastAbility(dragon, isPlayer: true, out var hasCast);
        if (!hasCast)
        {
            Rng.CopyStateOf(_beforeCast);
            BattleSystem.FocusOfLastCast = focusBefore;
            return false;
        }

        var chain = new BattleActionChain(canSoftComplete: false);
        chain.Add(cast);
        var isStuck = !BattleSystem.IsGameOver && !GridController.HasValidMoves(Board);
        if (isStuck)
        {
            // The ability holds the last tiles that could move, and without a move the turn would never end.
            chain.Add(ResolveGrid(null));
            chain.Add(BattleSystem.ComboSystem.ResetCombo());
        }

        var waveChange = BattleSystem.CheckActiveEnemies(out var hasWaveChanged, out _);
        chain.Add(waveChange);
        if (hasWaveChanged)
        {
            _playback.QueueWaveChange(waveChange);
        }

        if (!InstanceData.IsOver)
        {
            chain.Add(BattleSystem.CheckActivePlayerDragons());
        }

        _commands.Add(new BattleCommand.Cast(casterIndex, focusedIndex));
        AbilityExecuted?.Invoke(casterIndex, focusedIndex);
        PlayPlayerAbilityAction(chain, locksInteractions: isStuck || hasWaveChanged);
        return true;
    }

    /// <summary>Whether a cast would be allowed and find a target. Asking costs draws, as it does when the enemies ask themselves.</summary>
    public bool CanDragonCastAbility(BattleDragonModel dragonModel) =>
        dragonModel.CanCastAbility() && AbilityHandler.AbilityHasValidTargets(dragonModel.Ability);

    /// <summary>For the screen, which may ask at any time: it draws nothing.</summary>
    public bool CanAnyPlayerAbilityActivate()
    {
        if (BattleSystem.ActiveEnemyDragons.Count == 0)
        {
            return false;
        }

        var before = Rng.Clone();
        var canAny = BattleSystem.ActivePlayerDragons.Exists(CanDragonCastAbility);
        Rng.CopyStateOf(before);
        return canAny;
    }

    /// <summary>Whether the ability of a dragon would reach anybody now. It draws nothing.</summary>
    internal bool HasTargets(BattleDragonModel dragon)
    {
        var before = Rng.Clone();
        var hasTargets = AbilityHandler.AbilityHasValidTargets(dragon.Ability);
        Rng.CopyStateOf(before);
        return hasTargets;
    }

    /// <summary>Whom an effect of an ability would reach now. It draws nothing.</summary>
    internal List<BattleDragonModel> FindTargets(EffectModel effect)
    {
        var before = Rng.Clone();
        using var targets = AbilityHandler.ProcessTargets(
            effect.Data.DragonTarget, effect.Caster, GetStandardEnvironmentParameters(effect.Caster.IsPlayer), barrageTargetCount: effect.Data.BarrageTargetCount);
        Rng.CopyStateOf(before);
        return [.. targets];
    }

    /// <summary>
    /// The enemy to be marked for the abilities that are ready. Where the player has chosen nobody, one is drawn and then kept until he falls:
    /// if each cast drew anew, a mark would be wrong as soon as another ability has been used.
    /// </summary>
    public BattleDragonModel? FindMark()
    {
        foreach (var dragon in BattleSystem.ActivePlayerDragons)
        {
            if (FindAim(dragon) is { } aim)
            {
                return _lastMarked = aim;
            }
        }

        return null;
    }

    internal void ForgetMark() => _lastMarked = null;

    /// <summary>
    /// Whom a dragon would hit first if the player let it cast its ability now, where that is one enemy of several. It draws nothing.
    /// </summary>
    private BattleDragonModel? FindAim(BattleDragonModel dragon)
    {
        if (BattleSystem.ActiveEnemyDragons.Count < 2 || InstanceData.IsOver || !dragon.CanCastAbility() || !dragon.Ability.BeginsWithOneEnemy())
        {
            return null;
        }

        var focusBefore = BattleSystem.FocusOfLastCast;
        BattleSystem.FocusOfLastCast = MarkedDragon;
        _beforeCast.CopyStateOf(Rng);

        // A cast asks whether there are targets before it chooses them.
        var hasTargets = AbilityHandler.AbilityHasValidTargets(dragon.Ability);
        using var targets = AbilityHandler.ProcessTargets(dragon.Ability, null);
        Rng.CopyStateOf(_beforeCast);
        BattleSystem.FocusOfLastCast = focusBefore;
        return hasTargets ? targets[0] : null;
    }

    /// <summary>Fires a trigger at one effect.</summary>
    public BattleAction? ActivateEffectTrigger(EffectLogic logic, TriggerType trigger, bool skipAgeCheck)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateTrigger(
            logic, trigger, skipAgeCheck, GetStandardEnvironmentParameters, ticked, out var isPlayer);
        BattleSystem.RegisterEffectsForTick(ticked, isPlayer);
        return action;
    }

    /// <summary>Fires a trigger at every ability at work, as one side sees the battlefield.</summary>
    public BattleAction? ActivateEffectTrigger(TriggerType trigger, bool isPlayer)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateGlobalTrigger(trigger, GetStandardEnvironmentParameters(isPlayer), ticked);
        BattleSystem.RegisterEffectsForTick(ticked, isPlayer);
        return action;
    }

    /// <summary>Fires a trigger at the abilities of one dragon.</summary>
    public BattleAction? ActivateEffectTrigger(TriggerType trigger, BattleDragonModel caster)
    {
        using var ticked = ListPool.GetList<ITickable>();
        var action = AbilityHandler.ActivateTrigger(caster, trigger, GetStandardEnvironmentParameters(caster.IsPlayer), ticked);
        BattleSystem.RegisterEffectsForTick(ticked, caster.IsPlayer);
        return action;
    }

    /// <summary>The enemies appear while the board waits, and then fills.</summary>
    private BattleActionChain CreateOpening(MatchData gridSpawnData)
    {
        var board = new BattleActionChain(canSoftComplete: false);
        board.Add(new DelayBattleAction(Timings.GridSpawnDelay));
        board.Add(InitializeGrid(gridSpawnData));
        var arrival = new BattleActionGroup(canSoftComplete: false);
        arrival.Add(BattleSystem.CreateInitialWave());
        arrival.Add(board);

        var firstTurn = new BattleActionGroup(canSoftComplete: false);
        firstTurn.Add(new BoardFilterBattleAction(show: false));
        firstTurn.Add(new AbilityFilterBattleAction(show: false));
        firstTurn.Add(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnStart));

        var opening = new BattleActionChain(canSoftComplete: false);
        opening.Add(arrival);
        opening.Add(Type.IsAlpha() ? new ChangeAlphaCountdownBattleAction(BattleSystem.TurnsRemaining) : null);
        opening.Add(new DelegateBattleAction(EventBus.BattleOpened.Invoke));
        opening.Add(firstTurn);
        return opening;
    }

    private ModifyGridBattleAction InitializeGrid(MatchData matchData) => new(matchData, OutputEventBus, isShuffle: false);

    /// <summary>The player has paid to go on after a defeat: the team stands again, and both sides start afresh.</summary>
    internal void ContinuePurchased()
    {
        _commands.Add(new BattleCommand.Continue());
        Model.ResetCounters();
        InstanceData.Begin();
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(AbilityHandler.ClearAllEffects());
        group.Add(BattleSystem.RevivePlayerDragons());
        group.Add(BattleSystem.ReinitializeTeams());
        group.Add(Type.IsAlpha() ? BattleSystem.ResetTurnsRemaining() : null);
        group.Add(BattleSystem.ResetStunCount());
        group.Add(BattleSystem.ComboSystem.ResetCombo());
        group.Add(new BoardFilterBattleAction(show: false));
        group.Add(new AbilityFilterBattleAction(show: false));
        PlayAction(group);
    }

    /// <summary>Once a frame: shows what has been decided, and takes what the player or autoplay does next.</summary>
    public void Update()
    {
        if (Stage is null or { IsPaused: true })
        {
            return;
        }

        _playback.Update();
        _input.AbilityCastQueueProcessing();
        _input.TakeEarlyMove();
        _autoplay.Update();
        if (_playback.IsIdle)
        {
            _rewinder.ExecuteGameStateReset();
        }
    }

    /// <summary>Plays a step that locks the board until it lets go, after those that came before it.</summary>
    public virtual void PlayAction(BattleAction action) => _playback.Play(action);

    /// <summary>Plays the cast of a player dragon beside everything else.</summary>
    protected virtual void PlayPlayerAbilityAction(BattleAction action, bool locksInteractions) =>
        _playback.PlayBeside(action, locksInteractions);

    /// <summary>Leaves the stage and the bus. What was still to be shown is dropped.</summary>
    public void Dispose()
    {
        Stage = null;
        _playback.Clear();
        _input.Dispose();
        OutputEventBus.ClearEvents();
        GC.SuppressFinalize(this);
    }

    /// <summary>The server has refused moves and sent its own state. It is taken as soon as nothing plays.</summary>
    public void ServerFailedValidation(GameState newGameState)
    {
        _rewinder.QueueReset(newGameState);
        _input.DropWaitingCasts();
        SetAutoPlayMode(AutoplayMode.Off);
        _rewinder.ExecuteGameStateReset();
    }

    /// <summary>Carries out a recorded command. False, and nothing has happened, when the rules refuse it.</summary>
    public bool Execute(BattleCommand command)
    {
        switch (command)
        {
            case BattleCommand.Move move when move.Swap != SkippedMove:
                return ExecuteSwap(move.Swap);
            case BattleCommand.Move when !InstanceData.IsOver:
                SkipTurn();
                return true;
            case BattleCommand.Cast cast when BattleSystem.AllPlayerDragons.ElementAtOrDefault(cast.Caster) is { } caster:
                BattleSystem.FocusedDragon = BattleSystem.ActiveEnemyDragons.ElementAtOrDefault(cast.Focus);
                return AbilityCast(caster);
            case BattleCommand.Continue when InstanceData.CurrentState == BattleGameState.Lost:
                ContinuePurchased();
                return true;
            case BattleCommand.Force force:
                _commands.Add(force);
                _rewinder.ForceState(force.State, force.IsOver);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Takes back all but the first commands.</summary>
    public void Rewind(int commandCount) => _rewinder.Rewind(commandCount);

    /// <summary>Begins anew, as if nothing had happened.</summary>
    internal void Restart()
    {
        UnhookEffects();
        _commands.Clear();
        _lastSwap = null;
        CurrentTurnPhase = TurnRestriction.Player;
        Rng.CopyStateOf(_rulesRandomAtStart);
        Board.Random.CopyStateOf(_boardRandomAtStart);
        Board.NextTileUid = _firstTileUid;
        Model.ResetCounters();
        AbilityHandler.Forget();
        BattleSystem.Restart();
        Model.TrackedDataStats = BattleSystem.TrackedDataStats;
        StartBattle();
    }

    /// <summary>Effects may listen to the dragons of the team, who outlive them.</summary>
    private void UnhookEffects()
    {
        var effects = BattleSystem.AllPlayerDragons.Concat(BattleSystem.AllEnemyDragons).SelectMany(static dragon => dragon.ActiveEffects)
            .Union(AbilityHandler.ActivatedAbilities.SelectMany(static ability => ability.ActiveEffects));
        foreach (var effect in effects.Where(static effect => effect.DragonRecipient != null).ToList())
        {
            effect.GetRemoveActions();
        }
    }

    /// <summary>Lets something happen while nobody sees or hears it.</summary>
    internal void PlayUnnoticed(Action play)
    {
        var (stage, eventBus, logs, onMove, onCast) = (Stage, EventBus, Logs, MoveExecuted, AbilityExecuted);
        Stage = null;
        EventBus = new Battle4EventBus();
        Logs = null;
        MoveExecuted = null;
        AbilityExecuted = null;
        try
        {
            BattleAction.PlayUnseen(play);
        }
        finally
        {
            Stage = stage;
            EventBus = eventBus;
            Logs = logs;
            MoveExecuted = onMove;
            AbilityExecuted = onCast;
            _playback.QueueWaveChange(null);
        }
    }

    /// <summary>A turn that fails half way must not leave a player with half a turn. Where nobody plays, the caller hears of it.</summary>
    private void RecoverFrom(Exception error)
    {
        Log.Error("A turn of the battle could not be computed and was taken back", error);
        SetAutoPlayMode(AutoplayMode.Off);
        Rewind(_commands.Count);
    }

    /// <summary>Plays a swap or a tap with the turn that follows. False, and nothing has happened, when the board refuses it.</summary>
    public bool ExecuteSwap(TileSwap swap)
    {
        if (InstanceData.IsOver || _rewinder.IsResetPending || !Board.TileGrid.CoordinatesAreValid(swap.FromCoord))
        {
            return false;
        }

        var matchData = new MatchData(Board.TileGrid[swap.FromCoord]);
        var isAccepted = swap.IsTap
            ? Board.TileGrid[swap.FromCoord] is { TapToTrigger: true }
                && GridController.UseTileEffect(Board, swap.FromCoord, matchData, postProcess: true)
            : SpecialPair.Read(swap) is { } pair ? pair.Fire(Board, matchData, postProcess: true) : GridController.SwapTiles(Board, swap, matchData);
        if (isAccepted)
        {
            ExecuteGridAction(matchData, swap);
        }

        return isAccepted;
    }

    /// <summary>Gives the turn to the enemies.</summary>
    public void SkipTurn() => ExecuteGridAction(new MatchData(null), SkippedMove);

    private void ExecuteGridAction(MatchData matchData, TileSwap swap)
    {
        _lastSwap = swap.IsTap || SpecialPair.Read(swap) is not null ? null : swap;
        BattleAction? turn;
        try
        {
            turn = SyncExecuteGridAction(matchData, swap);
        }
        catch (Exception error) when (Stage != null)
        {
            RecoverFrom(error);
            return;
        }

        _commands.Add(new BattleCommand.Move(swap));
        MoveExecuted?.Invoke(swap);
        if (turn is not null)
        {
            PlayAction(turn);
        }
    }

    private BattleAction? SyncExecuteGridAction(MatchData matchData, TileSwap swap)
    {
        using var actions = ListPool.GetList<BattleAction>();
        Logs?.LogInput.Invoke(swap.FromCoord, swap.ToCoord);
        BattleSystem.TrackedDataStats.RegisterPlayerMove(BattleSystem.CurrentTurn, swap.FromCoord, swap.ToCoord);
        BattleSystem.ActivePlayerDragons.ForEach(dragon => BattleSystem.TrackedDataStats.RegisterReadiness(dragon, dragon.CanCastAbility() && dragon.Ability.IsWorthCasting() && !dragon.Ability.LacksCompany()));
        actions.Add(new DelegateBattleAction(EventBus.GridAction.Invoke));
        InternalSyncExecuteGridAction(matchData, actions);
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true);
    }

    /// <summary>Board, wave, enemies, and the start of the next player turn. It ends early with the battle.</summary>
    private void InternalSyncExecuteGridAction(MatchData matchData, List<BattleAction> actions)
    {
        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnEnd));
        actions.Add(new DelegateBattleAction(EventBus.PlayerTurnEnd.Invoke));
        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.BoardResolveStart));
        actions.AddIfNotNull(ResolveGrid(matchData));
        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.BoardResolveEnd));

        CurrentTurnPhase = TurnRestriction.Enemy;
        var hasNewWave = CheckWave(actions, out var isWon);
        if (isWon)
        {
            CurrentTurnPhase = TurnRestriction.Player;
            return;
        }

        ComputeEnemyTurn(hasNewWave, actions);
        CurrentTurnPhase = TurnRestriction.Player;
        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnStart));
        actions.AddIfNotNull(AbilityHandler.AttemptAgeEqualsTrigger(
            GetStandardEnvironmentParameters(isPlayer: true), GetStandardEnvironmentParameters(isPlayer: false)));
        actions.Add(new DelegateBattleAction(EventBus.NewTurn.Invoke));
        if (BattleSystem.HaveDefendersJustTired)
        {
            actions.Add(new DelegateBattleAction(() => EventBus.ShowNotification.Invoke("battle_float_defenders_tired")));
        }

        EventBus.PlayerTurn.Invoke();
        actions.AddIfNotNull(BattleSystem.CheckActivePlayerDragons());
        if (InstanceData.IsOver)
        {
            return;
        }

        actions.AddIfNotNull(BattleSystem.DecreaseTurnRemaining());
        actions.AddIfNotNull(BattleSystem.CheckAlphaTurnCountReached());
        if (InstanceData.IsOver)
        {
            return;
        }

        actions.AddIfNotNull(ResolveGrid(null));
        if (!hasNewWave)
        {
            CheckWave(actions, out isWon);
        }

        if (!isWon)
        {
            actions.AddIfNotNull(BattleSystem.CheckActivePlayerDragons());
        }

        if (InstanceData.IsOver)
        {
            return;
        }

        actions.Add(BattleSystem.ComboSystem.ResetCombo());
        actions.Add(new BoardFilterBattleAction(show: false));
        actions.Add(new AbilityFilterBattleAction(show: false));
        actions.Add(new DelegateBattleAction(EventBus.GridActionCompleted.Invoke));
    }

    /// <summary>A wave that has just arrived does not attack yet.</summary>
    private void ComputeEnemyTurn(bool hasNewWave, List<BattleAction> actions)
    {
        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.EnemyTurnStart));
        if (!hasNewWave)
        {
            actions.AddIfNotNull(BattleSystem.ComputeEnemyCounterAttacks());
            actions.AddIfNotNull(BattleSystem.TriggerEnemyAttacks());
            foreach (var enemy in BattleSystem.ActiveEnemyDragons)
            {
                BattleSystem.TrackedDataStats.RegisterNumberOfTurnsBeforeAttack(
                    BattleSystem.CurrentTurn, enemy, enemy.CurrentAttackCountdown);
            }
        }

        actions.AddIfNotNull(BattleSystem.TriggerTick(AbilityEffectTickType.EnemyTurnEnd));
    }

    /// <summary>Brings the next wave, or the victory, when no enemy is left.</summary>
    private bool CheckWave(List<BattleAction> actions, out bool isWon)
    {
        var waveChange = BattleSystem.CheckActiveEnemies(out var hasChanged, out isWon);
        if (!hasChanged)
        {
            return false;
        }

        actions.Add(new BoardFilterBattleAction(show: true));
        actions.Add(new AbilityFilterBattleAction(show: true));
        if (isWon)
        {
            actions.Add(new DelayBattleAction(DelayBeforeVictory));
        }

        actions.AddIfNotNull(waveChange);
        _playback.QueueWaveChange(waveChange);
        return true;
    }
}
