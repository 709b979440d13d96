using System.Text;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Writes a line for every command that a battle accepts: battle, turn, command, colours and kinds of all tiles column by column,
/// both generators, and the health of both sides.
/// </summary>
public sealed class BattleTrace
{
    private const string Colors = "BGPRY";
    private const char EmptyCell = '.';

    private readonly BattleManager _battle;
    private readonly int _number;
    private readonly StringBuilder _lines;
    private int _turn;

    /// <param name="battle">A battle that has started, and in which nothing has happened yet.</param>
    public BattleTrace(BattleManager battle, int number, StringBuilder lines)
    {
        _battle = battle;
        _number = number;
        _lines = lines;
        Write($"start {battle.Seed}");
        battle.MoveExecuted += swap => Write(swap.IsTap ? $"tap {Cell(swap.FromCoord)}" : $"swap {Cell(swap.FromCoord)} {Cell(swap.ToCoord)}");
        battle.AbilityExecuted += (caster, _) => Write($"cast {caster}");
    }

    /// <summary>The turn is the one in which the command was given: a move ends it.</summary>
    private void Write(string command)
    {
        _lines.Append(_number).Append(' ').Append(_turn).Append(' ').Append(command).Append(' ');
        foreach (var tile in _battle.Board.TileGrid.Cells)
        {
            _lines.Append(tile is null ? EmptyCell : Colors[tile.TypeIndex]);
        }

        _lines.Append(' ');
        foreach (var tile in _battle.Board.TileGrid.Cells)
        {
            _lines.Append(tile is null ? EmptyCell : (char)('0' + tile.SpecialTypeIndex));
        }

        _lines.Append($" {_battle.Board.Random.Inext}:{_battle.Board.Random.Inextp} {_battle.Rng.Inext}:{_battle.Rng.Inextp} ");
        _lines.AppendJoin(',', _battle.BattleSystem.AllPlayerDragons.Select(dragon => dragon.Stamina)).Append(' ');
        _lines.AppendJoin(',', _battle.BattleSystem.AllEnemyDragons.Select(dragon => dragon.Stamina)).Append('\n');
        _turn = _battle.BattleSystem.CurrentTurn;
    }

    private static string Cell(CellCoord cell) => $"{cell.x},{cell.y}";
}
