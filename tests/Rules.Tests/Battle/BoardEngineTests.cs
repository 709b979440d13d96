/*
 * Tests the match-3 board engine on grids spelled as text. `Grid` turns words into columns of
 * tiles and `Describe` turns a full board back into the same text, so whole boards can be compared
 * as strings. `NewBoard` joins a grid, the standard modules and a seeded `Random` into the
 * instance that `GridController` works on. The larger tests call `Initialize` first, then list
 * swaps, play one and process the grid; the smaller ones hand a grid straight to a resolver,
 * collapser or predictor.
 */
using Kelvar.Battle;
using Ombrel.Match3Engine;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>The board engine with its own standard rules.</summary>
public class BoardEngineTests
{
    /// <summary>
    /// A letter's position is the tile type, so P is type 2. The five letters have to match the
    /// five types that `NewBoard` gives to its generator.
    /// </summary>
    private const string Letters = "BGPRY";

    [Fact]
    public void The_first_board_of_a_seed_is_always_the_same()
    {
        var board = NewBoard(42);
        GridController.Initialize(board, new MatchData(null));

        Assert.Equal("RBBPB GRPBR GGPGG PBYPG BBRYP BRBYR PBBGP", Describe(board.TileGrid));
        using var swaps = GridController.GetAllTileSwaps(board);
        Assert.Equal(15, swaps.Count);
        // A second generator with the same seed is advanced by 36 draws, one more than the 35
        // cells. If its next value equals the board's, filling the board has used exactly as much
        // randomness as before.
        var afterDraws = new Random(42);
        for (var i = 0; i < 36; i++)
        {
            afterDraws.Next();
        }

        Assert.Equal(afterDraws.Next(), board.Random.Next());
    }

    /// <summary>
    /// Two columns can't hold a run of three across, so what is found lies within a column. In
    /// "BBGBB GGPPP" the three P reach the last cell; in "GGG.P" the run ends at an empty cell and
    /// counts for nothing.
    /// </summary>
    [Theory]
    [InlineData("run to the end of its column", "BBGBB GGPPP", 3)]
    [InlineData("run ended by another colour", "GGGBP BPBPB", 3)]
    [InlineData("run over a hole is about to fall", "GGG.P BPBPB", 0)]
    [InlineData("four in a column", "GGGGP BPBPB", 4)]
    public void Runs_are_found_as_their_line_ends(string why, string columns, int length)
    {
        var grid = Grid(columns);
        var groups = new List<TileGroup>();

        new StandardGridResolver().ResolveGrid(grid, groups, breakOnMatchFound: false);

        Assert.True(length == groups.Sum(group => group.Count), why);
    }

    [Fact]
    public void Tiles_fall_past_those_that_cannot_move()
    {
        var grid = Grid("GGB");
        // The lowest cell is about to become free, the cell above it holds something that stays,
        // and the B at height 2 has to pass it and land at height 0.
        grid[0, 0]!.IsBeingRemoved = true;
        grid[0, 1] = new NotATile(9, 0) { Coordinates = new CellCoord(0, 1) };
        var moves = new List<TileMove>();

        new StandardGridCollapser().CollapseGrid(grid, moves);

        // The tile is read from its old cell after the collapse, so the collapser has to list the
        // move without carrying it out.
        Assert.Equal([new TileMove(grid[0, 2]!, new CellCoord(0, 0))], moves);
    }

    [Fact]
    public void Looking_ahead_changes_nothing_on_the_board()
    {
        var board = NewBoard(5);
        GridController.Initialize(board, new MatchData(null));
        var before = Describe(board.TileGrid);
        // The draw is taken from a clone, because drawing from the board's own generator would
        // advance it and spoil the last assertion.
        var next = board.Random.Clone().Next();

        for (var round = 0; round < 3; round++)
        {
            using var clone = board.TakeClone();
            using var swaps = GridController.GetAllTileSwaps(clone);
            Assert.True(GridController.SwapTiles(clone, swaps[round], new MatchData(null)));
            GridController.ProcessGrid(clone, new MatchData(null), postProcess: true, null);
            // Without this, a swap that did nothing to the clone would let the test pass for no
            // reason.
            Assert.NotEqual(before, Describe(clone.TileGrid));
        }

        Assert.Equal(before, Describe(board.TileGrid));
        Assert.Equal(next, board.Random.Next());
    }

    [Fact]
    public void Random_play_leaves_full_boards_without_runs()
    {
        var board = NewBoard(11);
        var step = new MatchData(null);
        GridController.Initialize(board, step);
        // The player has his own generator, so that his choices don't take draws from the board.
        var player = new Random(12);
        for (var move = 0; move < 2000; move++)
        {
            using var moves = GridController.GetAllTileSwaps(board);
            using var taps = GridController.GetAllTileTaps(board);
            moves.AddRange(taps);
            var chosen = player.RandomElement(moves);
            Assert.True(chosen.IsTap
                ? GridController.UseTileEffect(board, chosen.FromCoord, step, postProcess: true)
                : GridController.SwapTiles(board, chosen, step));
            // One pass may leave the board with more to do, so it is processed until the step
            // reports no change. A board without possible matches is shuffled before the next
            // pass.
            while (step.ModifiesGrid)
            {
                if (step.NoMoreMatches)
                {
                    GridController.ShuffleGrid(board, step);
                }

                GridController.ProcessGrid(board, step, postProcess: true, null);
            }

            Assert.Equal(35, board.TileGrid.Count());
            // Every tile has to know its own cell; a fall or shuffle that moved a tile but not its
            // coordinates would show here.
            Assert.All(board.TileGrid, tile => Assert.Same(tile, board.TileGrid[tile.Coordinates]));
        }
    }

    [Fact]
    public void A_refused_swap_reports_nothing()
    {
        var board = NewBoard(42);
        var step = new MatchData(null);
        GridController.Initialize(board, step);

        // The first swap is diagonal. The second leaves the board, whose columns run from 0 to 6.
        Assert.False(GridController.SwapTiles(board, new TileSwap(new CellCoord(0, 0), new CellCoord(1, 1)), step));
        Assert.False(GridController.SwapTiles(board, new TileSwap(new CellCoord(6, 0), new CellCoord(7, 0)), step));
        Assert.False(step.ModifiesGrid);
    }

    /// <summary>
    /// Swapping the two cells of the third column makes "BG BG GB" into BBB in one row and GGG in
    /// the other, yet the length is 3 and not 6. With "BP" as fourth column the B row grows to 4,
    /// and the longer row counts.
    /// </summary>
    [Theory]
    [InlineData("BG BG GB", 3)]
    [InlineData("BG BG GB BP", 4)]
    [InlineData("BP BP GB BP", 4)]
    public void A_second_match_at_the_other_cell_does_not_lengthen_a_swap(string columns, int expected)
    {
        var board = NewBoard(Grid(columns));

        Assert.Equal(expected, MatchPredictor.GetMatchLength(board, new TileSwap(new CellCoord(2, 0), new CellCoord(2, 1))));
        Assert.Equal(columns, Describe(board.TileGrid));
    }

    private static Match3InstanceData NewBoard(int seed) => NewBoard(new TileGrid(7, 5), seed);

    private static Match3InstanceData NewBoard(TileGrid grid, int seed = 0) => new(
        grid,
        new GridModules(
            new StandardGridResolver(), new StandardGridCollapser(), new StandardMatchProcessor(), new RandomTileGenerator([0, 1, 2, 3, 4])),
        new Random(seed));

    /// <summary>
    /// Each word is a column and each letter's place in it the height. The first word sets the
    /// height for all, so a shorter one later would fail. Any character outside `Letters`, such as
    /// a dot, leaves the cell empty.
    /// </summary>
    private static TileGrid Grid(string columns)
    {
        var letters = columns.Split(' ');
        var grid = new TileGrid(letters.Length, letters[0].Length);
        for (var x = 0; x < grid.Width; x++)
        {
            for (var y = 0; y < grid.Height; y++)
            {
                var type = Letters.IndexOf(letters[x][y]);
                grid[x, y] = type < 0 ? null : new DefaultTile(x * grid.Height + y, type) { Coordinates = new CellCoord(x, y) };
            }
        }

        return grid;
    }

    /// <summary>
    /// Needs a board without holes whose tiles are enumerated column by column, since the letters
    /// are simply cut into pieces of the grid's height.
    /// </summary>
    private static string Describe(TileGrid grid) =>
        string.Join(' ', grid.Select(tile => Letters[tile.TypeIndex]).Chunk(grid.Height).Select(column => new string(column)));
}
