using Kelvar.Data;
using Ombrel.Match3Engine;
using Zodireru.Mvc;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>
/// One battle: its board, its rules and its abilities. The same set-up, generators and commands always give the same battle, so the
/// screen, the simulator, replays and a server that checks moves all use this class.
/// </summary>
public partial class BattleManager : IManager
{
    private readonly Random _boardRandomAtStart;
    private readonly Random _rulesRandomAtStart;
    private readonly int _firstTileUid;

    /// <summary>Both generators start from the seed unless states are given, as a server does.</summary>
    public BattleManager(
        BattleModel model, int seed, Random? match3Random = null, Random? battleRandom = null, Battle4EventBus? eventBus = null)
    {
        EventBus = eventBus ?? new Battle4EventBus();
        Model = model;
        Seed = seed;
        Rng = battleRandom ?? new Random(seed);
        _autoPlayRandom = new Random(seed);
        Board = CreateBoard(match3Random ?? new Random(seed));
        InstanceData = new BattleInstanceData(Rng);
        model.Match3InstanceData = Board;
        model.BattleInstanceData = InstanceData;
        model.ResetCounters();
        GenerateWaves();
        (_boardRandomAtStart, _rulesRandomAtStart, _firstTileUid) = (Board.Random.Clone(), Rng.Clone(), Board.NextTileUid);
        AbilityHandler = new BattleAbilityHandler(this);
        BattleSystem = new BattleSystem(this);
        model.TrackedDataStats = BattleSystem.TrackedDataStats;
        BattleSystem.InitializePlayerTeam();
        ConnectBuses();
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

    public int GetRemainingEnemiesQty() =>
        BattleSystem.ActiveEnemyDragons.Count + CountEnemiesStartingFromWaveIndex(BattleSystem.CurrentWave + 1);

    public int CountEnemiesStartingFromWaveIndex(int firstIncludedWaveIndex) =>
        Model.GetAllWaveDatas().Skip(firstIncludedWaveIndex).Sum(wave => wave.Dragons.Count);

    private Match3InstanceData CreateBoard(Random random)
    {
        var colors = Model.SetupInfo.ValidTiles ?? ValidTiles;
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
                Model.Data.SetPvpData(data);
            }
            else
            {
                Model.Data.SetData(data, Rng);
            }
        }

        if (Model.GetAllWaveDatas().Count == 0)
        {
            throw new InvalidDataException($"The battle \"{Model.CurrentBattleId}\" of type {Type} has no waves.");
        }
    }
}
