using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Match3;
using Kelvar.Navigation;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>A battle on the real screen. No server knows of one that a test has planned.</summary>
internal sealed class Fight
{
    private readonly Tourist _tourist;

    /// <summary>Joins the battle that the game has begun by itself.</summary>
    public Fight(Tourist tourist)
    {
        _tourist = tourist;
        tourist.Until(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is not null, "the battle screen");
        tourist.Stage.Dice.BeginAnew();
        Battle = ApplicationFacade.GetManager<BattleManager>();
        View = (BattleView)Battle.Stage!;
    }

    /// <param name="plan">Set-up, enemies and team.</param>
    public Fight(Tourist tourist, BattleModel plan, int seed = 1)
    {
        _tourist = tourist;
        var model = ApplicationFacade.GetModel<BattleModel>();
        model.SetupBattle(plan.SetupInfo);
        model.Data.SetRawData(plan.Data.RawData!);
        model.PlayerTeam = plan.PlayerTeam;
        model.IsServerAuthoritative = false;
        ApplicationFacade.RegisterEventBus<AuthorityEventBus>();
        Battle = ApplicationFacade.RegisterManager(new BattleManager(model, seed, eventBus: ApplicationFacade.RegisterEventBus<Battle4EventBus>()));
        model.GridSpawnData = Battle.FillBoard();

        var screen = ApplicationFacade.GetManager<KelvarNavigationManager>().LoadBattleViews();
        tourist.Until(() => screen.IsDone, "the battle screen");
        tourist.Stage.Dice.BeginAnew();
        View = Tourist.Screen.GetView<BattleView>()!;
        View.InitializeAndStart();
    }

    public static BattleContent Content => ApplicationFacade.GetModel<BattleModel>().Content;

    public BattleManager Battle { get; }

    public BattleView View { get; }

    public List<BattleDragonModel> Team => Battle.BattleSystem.AllPlayerDragons;

    public List<BattleDragonModel> Enemies => Battle.BattleSystem.AllEnemyDragons;

    /// <summary>The team is the player's first, unless kinds are named.</summary>
    public static BattleModel Plan(BattleType type, BattleData data, string land = "forest", params string[] team)
    {
        var plan = new BattleModel(Content)
        {
            PlayerTeam = team.Length == 0
                ? [.. Tourist.Player.Dragons.Select(owned => owned.Value).Where(dragon => dragon.Tier > 0).DistinctBy(dragon => dragon.Data!.ClassType).OrderBy(dragon => dragon.Data!.ClassType)]
                : [.. team.Select(kind => new PlayerDragonData { Id = kind, Level = 20, Tier = 2, AbilityRank = 3 })],
        };
        plan.SetupBattle(new BattleModel.BattleSetupInfo { Type = type, EnvironmentId = land });
        plan.Data.SetRawData(data);
        return plan;
    }

    public static BattleEnemy Enemy(string kind, int level, CharacterType type = CharacterType.Minion) => new() { EnemyGuid = kind, Level = level, Type = type };

    public static BattleData Waves(int[] counts, BattleEnemy? boss, params BattleEnemy[] enemies) => new()
    {
        Id = "fight",
        Waves = [.. counts.Select(count => new WaveInfo { EnemyCount = count })],
        Enemies = [.. enemies],
        Bosses = boss is null ? [] : [boss],
    };

    /// <summary>Lets the game run until all has been shown.</summary>
    public void Rest()
    {
        var isAtRest = false;
        Battle.EventBus.CameToRest.ConnectOnce(() => isAtRest = true);
        for (var frame = 0; !isAtRest && !(Battle.IsAtRest && frame > 20); frame++)
        {
            Assert.True(frame < 3000, "The battle does not come to rest.");
            if (_tourist.IsAnswerDue)
            {
                // The battle goes on while the server looks at a move, but not so fast that its answer could come too late.
                Task.Delay(TimeSpan.FromMilliseconds(5), TimeProvider.System).Wait();
            }

            _tourist.Stage.Run(seconds: 1 / 30f);
        }
    }

    /// <summary>The move that matches most.</summary>
    public TileSwap FindMove()
    {
        using var swaps = GridController.GetAllTileSwaps(Battle.Board);
        using var taps = GridController.GetAllTileTaps(Battle.Board);
        return swaps.Count > 0 ? swaps.MaxBy(swap => MatchPredictor.GetMatchedTileCount(Battle.Board, swap)) : taps[0];
    }

    public TileSwap FindPoorestMove()
    {
        using var swaps = GridController.GetAllTileSwaps(Battle.Board);
        return swaps.MinBy(swap => MatchPredictor.GetMatchedTileCount(Battle.Board, swap));
    }

    /// <summary>Makes a move with the pointer.</summary>
    public void Move(TileSwap move)
    {
        var (from, to) = (StageSpace.ToStage(View.Grid.GetTilePosition(move.FromCoord)), StageSpace.ToStage(View.Grid.GetTilePosition(move.ToCoord)));
        if (move.IsTap)
        {
            _tourist.TapAt(from);
        }
        else
        {
            _tourist.Drag(from, to, frames: 2);
        }
    }

    /// <summary>Makes moves all over the board, at most so many, and none once the battle is over.</summary>
    /// <param name="seesEnd">False stops as soon as the last blow has been decided, before anything of it is shown.</param>
    /// <param name="isCareful">Takes the move that matches most, which wins battles that a careless player loses.</param>
    public void Play(int moves = 200, bool seesEnd = true, bool isCareful = false)
    {
        for (Rest(); moves > 0 && !Battle.InstanceData.IsOver; moves--)
        {
            _tourist.Until(() => Battle.Interactable || Battle.InstanceData.IsOver, "the player's turn");
            _tourist.Stage.Dice.BeginAnew();
            using var swaps = GridController.GetAllTileSwaps(Battle.Board);
            Assert.True(Battle.InstanceData.IsOver || Battle.ExecuteSwap(swaps.Count > 0 && !isCareful ? swaps[moves * 37 % swaps.Count] : FindMove()));
            if (!seesEnd && Battle.InstanceData.IsOver)
            {
                return;
            }

            Rest();
        }
    }

    public void Charge(BattleDragonModel dragon)
    {
        if (dragon.ReceiveSpirit(new ManaTrailData(dragon), dragon.SpiritMax, dragon.SpiritMax) is { } step)
        {
            Battle.PlayAction(step);
        }

        Rest();
    }

    public void Strike(BattleDragonModel dragon, int damage, DamageType type = DamageType.Strong) =>
        Battle.PlayAction(dragon.ReceiveDamage(new BattleDamageParameters(damage, type, DamageOrigin.Basic, null, true))!);

    /// <summary>Looks in each frame in which the battle comes to rest, just before the views hear of that.</summary>
    public void BeforeRest(Action look) => View.GameObject.AddComponent<RestWatcher>().Watch(this, look);

    /// <summary>Changes the kind of a tile, and gives its cell.</summary>
    public CellCoord MakeSpecial(int x, int y, TileType type)
    {
        var plain = Battle.Board.TileGrid[x, y]!;
        BaseTile special = type switch
        {
            TileType.Row => new KelvarRowTile(plain.Uid, plain.TypeIndex),
            TileType.Column => new KelvarColumnTile(plain.Uid, plain.TypeIndex),
            TileType.Bomb => new KelvarBombTile(plain.Uid, plain.TypeIndex),
            _ => new KelvarColorMatchTile(plain.Uid, plain.TypeIndex),
        };
        special.Coordinates = new CellCoord(x, y);
        Battle.Board.TileGrid[x, y] = special;
        Battle.OutputEventBus.ForceGridState.Invoke(Battle.Board);
        return special.Coordinates;
    }

    /// <summary>Goes back to the village, whatever is being shown.</summary>
    public void Leave()
    {
        ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
        var home = ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.Until(() => home.IsDone, "the village");
    }

    private sealed class RestWatcher : Component
    {
        private Fight _fight = null!;
        private Action _look = null!;
        private bool _wasAtRest = true;

        public void Watch(Fight fight, Action look) => (_fight, _look) = (fight, look);

        protected override void OnAnimate()
        {
            var isAtRest = _fight.Battle is { IsAtRest: true, Stage.ProjectilesLayer: BattleProjectilesLayer { HasTrailsInFlight: false } };
            if (isAtRest && !_wasAtRest)
            {
                _look();
            }

            _wasAtRest = isAtRest;
        }
    }
}
