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

    /// <param name="plan">Set-up, enemies and team; none for the battle that the game has begun by itself.</param>
    public Fight(Tourist tourist, BattleModel? plan = null)
    {
        _tourist = tourist;
        if (plan != null)
        {
            var model = ApplicationFacade.GetModel<BattleModel>();
            model.SetupBattle(plan.SetupInfo);
            model.Data.SetRawData(plan.Data.RawData!);
            model.PlayerTeam = plan.PlayerTeam;
            ApplicationFacade.GetEventBus<BattleEventBus>().GoToTutorialBattle.Invoke();
        }

        tourist.Until(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is not null, "the battle screen");
        Battle = ApplicationFacade.GetManager<BattleManager>();
        View = (BattleView)Battle.Stage!;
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
    public void Play(int moves = 200)
    {
        for (Rest(); moves > 0 && !Battle.InstanceData.IsOver; moves--)
        {
            _tourist.Until(() => Battle.Interactable || Battle.InstanceData.IsOver, "the player's turn");
            using var swaps = GridController.GetAllTileSwaps(Battle.Board);
            Assert.True(Battle.InstanceData.IsOver || Battle.ExecuteSwap(swaps.Count > 0 ? swaps[moves * 37 % swaps.Count] : FindMove()));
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

    public BattleDragonUi CardOf(BattleDragonModel dragon) => View.Ui.Team.Cards.Single(card => card.Dragon.Model == dragon);

    /// <summary>Goes back to the village, whatever is being shown.</summary>
    public void Leave()
    {
        ApplicationFacade.GetEventBus<BattleEventBus>().TeardownBattle.Invoke();
        var home = ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.Until(() => home.IsDone, "the village");
    }
}
