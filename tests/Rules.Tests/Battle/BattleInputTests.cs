using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

public class BattleInputTests
{
    private static readonly TileSwap Sideways = new(new CellCoord(2, 2), new CellCoord(3, 2));
    private static readonly TileSwap Upwards = new(new CellCoord(2, 2), new CellCoord(2, 1));

    /// <summary>The rules know only taps, so the gem is tapped that sets off the other.</summary>
    [Theory]
    [InlineData(TileType.Row, TileType.Column, true, true)]
    [InlineData(TileType.Column, TileType.Row, true, false)]
    [InlineData(TileType.Column, TileType.Row, false, true)]
    [InlineData(TileType.Color, TileType.Bomb, false, false)]
    [InlineData(TileType.Row, TileType.Row, false, true)]
    public void A_special_gem_that_is_dragged_onto_another_goes_off_and_takes_it_along(TileType dragged, TileType target, bool isSideways, bool isDraggedTapped)
    {
        var swap = isSideways ? Sideways : Upwards;
        var battle = CreateBattle(swap, dragged, target);
        var second = battle.Board.TileGrid[swap.ToCoord]!;
        var said = new List<string>();
        battle.EventBus.ShowNotification.Connect(said.Add);

        Drag(battle, swap);

        var tapped = isDraggedTapped ? swap.FromCoord : swap.ToCoord;
        Assert.Equal([new BattleCommand.Move(new TileSwap(tapped, tapped))], battle.Commands);
        var areApart = dragged == TileType.Row && target == TileType.Row;
        Assert.Equal(areApart, battle.Board.TileGrid.Any(tile => tile.Uid == second.Uid));
        Assert.Equal(areApart ? ["battle_float_special_apart"] : [], said);
    }

    /// <summary>The swap would match too, but only one of them.</summary>
    [Fact]
    public void Two_special_gems_go_off_together_rather_than_one_of_them_in_a_match()
    {
        var battle = CreateBattle(Sideways, TileType.Column, TileType.Row);
        var color = battle.Board.TileGrid[Sideways.FromCoord]!.TypeIndex;
        foreach (var below in new[] { new CellCoord(3, 3), new CellCoord(3, 4) })
        {
            battle.Board.TileGrid[below] = Create(TileType.Base, battle.Board.TileGrid[below]!.Uid, color);
            battle.Board.TileGrid[below]!.Coordinates = below;
        }

        Assert.True(battle.Board.Modules.Resolver.SwapCreatesMatch(battle.Board.TileGrid, Sideways));
        Drag(battle, Sideways);

        Assert.Equal([new BattleCommand.Move(new TileSwap(Sideways.ToCoord, Sideways.ToCoord))], battle.Commands);
    }

    [Fact]
    public void Neither_a_plain_gem_nor_one_that_is_held_fast_is_set_off_by_a_drag()
    {
        var besidePlain = CreateBattle(Sideways, TileType.Bomb, TileType.Base);
        Drag(besidePlain, Sideways);
        Drag(besidePlain, new TileSwap(Sideways.ToCoord, Sideways.FromCoord));

        var besideFrozen = CreateBattle(Sideways, TileType.Bomb, TileType.Bomb);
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

    private static BaseTile Create(TileType kind, int uid, int color) => kind switch
    {
        TileType.Row => new KelvarRowTile(uid, color),
        TileType.Column => new KelvarColumnTile(uid, color),
        TileType.Bomb => new KelvarBombTile(uid, color),
        TileType.Color => new KelvarColorMatchTile(uid, color),
        _ => new KelvarDefaultTile(uid, color),
    };

    private static void Drag(BattleManager battle, TileSwap swap)
    {
        battle.InputEventBus.InitializeDragTile.Invoke(swap.FromCoord);
        battle.InputEventBus.EnteredTile.Invoke(swap.ToCoord);
        battle.InputEventBus.ReleasedTile.Invoke();
    }
}
