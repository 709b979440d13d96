/*
 * Plays drags and taps through the battle's input events and checks which gems go off.
 * CreateBattle lays a board in a colour pattern without matches and puts two chosen kinds into the
 * cells of a swap. Drag then sends the press, enter and release events in the order of a real
 * gesture. Results are read from the recorded commands, the uids left on the board and the damage
 * that enemies report.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

public class BattleInputTests
{
    /// <summary>
    /// Both swaps start in the same cell. Rows count downwards, so a smaller y is further up.
    /// </summary>
    private static readonly TileSwap Sideways = new(new CellCoord(2, 2), new CellCoord(3, 2));
    private static readonly TileSwap Upwards = new(new CellCoord(2, 2), new CellCoord(2, 1));

    /// <summary>Some of them reach each other, some don't, and the last swap would also match one of them.</summary>
    [Theory]
    [InlineData(TileType.Row, TileType.Column, true)]
    [InlineData(TileType.Bomb, TileType.Bomb, true)]
    [InlineData(TileType.Color, TileType.Bomb, false)]
    [InlineData(TileType.Row, TileType.Row, false)]
    [InlineData(TileType.Row, TileType.Row, false, true)]
    public void Two_special_gems_that_are_swapped_always_go_off_both(TileType dragged, TileType target, bool isSideways, bool wouldMatch = false)
    {
        var swap = isSideways ? Sideways : Upwards;
        var battle = CreateBattle(swap, dragged, target);
        var grid = battle.Board.TileGrid;
        // Puts two plain gems of the dragged colour at (3, 1) and (4, 1). The upward swap takes
        // the dragged gem to (2, 1), which completes three in a row.
        foreach (var x in wouldMatch ? [3, 4] : Array.Empty<int>())
        {
            grid[x, 1] = Create(TileType.Base, grid[x, 1]!.Uid, grid[swap.FromCoord]!.TypeIndex);
            // A tile carries its own coordinates besides its place in the grid, and both have to
            // agree.
            grid[x, 1]!.Coordinates = new CellCoord(x, 1);
        }

        // Confirms that the prepared board really has, or lacks, the match before the drag is
        // judged.
        Assert.Equal(wouldMatch, battle.Board.Modules.Resolver.SwapCreatesMatch(grid, swap));
        // Remembered by uid, since after the move other gems may lie in these two cells.
        List<int> pair = [grid[swap.FromCoord]!.Uid, grid[swap.ToCoord]!.Uid];

        Drag(battle, swap);

        Assert.Single(battle.Commands);
        Assert.DoesNotContain(battle.Board.TileGrid, tile => pair.Contains(tile.Uid));
    }

    /// <summary>Two lines that would be the same one cross, and two of one colour take the commonest other along.</summary>
    [Theory]
    [InlineData(TileType.Column, false)]
    [InlineData(TileType.Row, true)]
    [InlineData(TileType.Color, true)]
    public void Two_special_gems_that_reach_the_same_clear_more_than_one_of_them(TileType kind, bool isSideways)
    {
        // Columns are swapped vertically and rows sideways, so both gems lie on the very line that
        // each of them would clear.
        var swap = isSideways ? Sideways : Upwards;
        var battle = CreateBattle(swap, kind, kind);
        var grid = battle.Board.TileGrid;
        var color = grid[swap.FromCoord]!.TypeIndex;
        // The pattern gives the two cells different colours, 1 and 2, so the second gem is made
        // anew in the colour of the first.
        grid[swap.ToCoord] = Create(kind, grid[swap.ToCoord]!.Uid, color);
        grid[swap.ToCoord]!.Coordinates = swap.ToCoord;
        // The expected gems, fixed before anything moves: for two colour gems their own colour and
        // colour 0, otherwise the row and the column through the target cell.
        var reached = grid.Where(tile => kind == TileType.Color
            ? tile.TypeIndex == color || tile.TypeIndex == 0
            : tile.Coordinates.x == swap.ToCoord.x || tile.Coordinates.y == swap.ToCoord.y).Select(static tile => tile.Uid).ToList();

        // Nobody can foretell which gems arrive, so none of their chains is.
        var move = SpecialPair.Of(grid[swap.FromCoord]!, grid[swap.ToCoord]!)!.Value.ToMove();
        for (var arrival = 0; arrival < 20; arrival++)
        {
            // A set, so a gem that the predictor names twice counts once. Both sides are sorted
            // before comparing because a set promises no order.
            var foretold = new HashSet<int>();
            MatchPredictor.Predict(battle.Board, move, tile => foretold.Add(tile.Uid));
            Assert.Equal(reached.Order(), foretold.Order());
            // Moves the board's random generator on, so each of the 20 rounds predicts from
            // another state and still has to name the same gems.
            battle.Board.Random.Next();
        }

        Drag(battle, swap);

        // Two colours of seven gems each and the recoloured one make 15. A row and a column share
        // one cell, which makes 11.
        Assert.Equal(kind == TileType.Color ? 15 : 11, reached.Count);
        Assert.DoesNotContain(battle.Board.TileGrid, tile => reached.Contains(tile.Uid));
    }

    [Fact]
    public void The_shots_of_two_special_gems_that_are_swapped_strike_harder_than_those_of_one()
    {
        // The colour's number serves as x because the pattern gives cell (x, 0) the colour x.
        var swap = new TileSwap(new CellCoord((int)TileColor.Blue, 2), new CellCoord((int)TileColor.Blue + 1, 2));
        var alone = FindFirstHit(battle => battle.InputEventBus.TileTapped.Invoke(swap.FromCoord));
        var together = FindFirstHit(battle => Drag(battle, swap));

        // About half as much again: a single shot of 100 must become 140 to 160.
        Assert.InRange(together, alone * 1.4f, alone * 1.6f);

        // The first shot is that of the column's lowest gem, which has the hero's colour.
        int FindFirstHit(Action<BattleManager> move)
        {
            // Each call builds its own board, so the tap and the drag start alike. The handlers
            // are connected before the move, and the first hit recorded on whichever enemy is the
            // result.
            var battle = CreateBattle(swap, TileType.Column, TileType.Row);
            var hits = new List<int>();
            battle.BattleSystem.AllEnemyDragons.ForEach(enemy => enemy.EventBus.Damaged.Connect((_, _, damage) => hits.Add(damage)));
            move(battle);
            return hits[0];
        }
    }

    [Fact]
    public void Neither_a_plain_gem_nor_one_that_is_held_fast_is_set_off_by_a_drag()
    {
        // Dragged from both ends, since the special gem may be the one taken up or the one dragged
        // onto.
        var besidePlain = CreateBattle(Sideways, TileType.Bomb, TileType.Base);
        Drag(besidePlain, Sideways);
        Drag(besidePlain, new TileSwap(Sideways.ToCoord, Sideways.FromCoord));

        var besideFrozen = CreateBattle(Sideways, TileType.Bomb, TileType.Bomb);
        // The effect forbids moving but allows matching and tapping, so the lack of movement alone
        // must stop the pair.
        var ice = new AbilityEffectInfo { TargetType = AbilityContextType.Board, CanMatch = true, CanTap = true, CanMove = false, Duration = 3 };
        ((IKelvarTile)besideFrozen.Board.TileGrid[Sideways.ToCoord]!).AdoptEffect(
            EffectLogic.FromModel(new EffectModel(new EffectContent(ice), [], "", besideFrozen.BattleSystem.AllEnemyDragons[0])));
        Drag(besideFrozen, Sideways);
        Drag(besideFrozen, new TileSwap(Sideways.ToCoord, Sideways.FromCoord));

        Assert.Empty(besidePlain.Commands);
        Assert.Empty(besideFrozen.Commands);
    }

    /// <summary>A board without a match between the two cells, whatever they hold.</summary>
    private static BattleManager CreateBattle(TileSwap swap, TileType first, TileType second)
    {
        // Replaces every gem of a new skirmish's board. The colour rises by 1 per column and by 2
        // per row, modulo 5, so neighbours always differ: (2, 2) gets 1, (3, 2) gets 2 and (2, 1)
        // gets 4.
        var battle = new Skirmish().Battle;
        var grid = battle.Board.TileGrid;
        for (var cell = 0; cell < grid.Width * grid.Height; cell++)
        {
            var (x, y) = (cell % grid.Width, cell / grid.Width);
            var kind = new CellCoord(x, y) == swap.FromCoord ? first : new CellCoord(x, y) == swap.ToCoord ? second : TileType.Base;
            grid[x, y] = Create(kind, uid: 1000 + cell, color: (x + (2 * y)) % 5);
            grid[x, y]!.Coordinates = new CellCoord(x, y);
        }

        return battle;
    }

    /// <summary>
    /// Any kind that is not listed becomes a plain gem.
    /// </summary>
    private static BaseTile Create(TileType kind, int uid, int color) => kind switch
    {
        TileType.Row => new KelvarRowTile(uid, color),
        TileType.Column => new KelvarColumnTile(uid, color),
        TileType.Bomb => new KelvarBombTile(uid, color),
        TileType.Color => new KelvarColorMatchTile(uid, color),
        _ => new KelvarDefaultTile(uid, color),
    };

    /// <summary>
    /// Release comes last and takes no cell, so the target must have been entered before.
    /// </summary>
    private static void Drag(BattleManager battle, TileSwap swap)
    {
        battle.InputEventBus.InitializeDragTile.Invoke(swap.FromCoord);
        battle.InputEventBus.EnteredTile.Invoke(swap.ToCoord);
        battle.InputEventBus.ReleasedTile.Invoke();
    }
}
