using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Something that was done to a battle from outside. With the set-up and the seeds, its commands are the whole battle.</summary>
public abstract record BattleCommand
{
    /// <summary>The commands in a move as it travels: its casts, then its swap if it has one.</summary>
    public static IEnumerable<BattleCommand> Of(ClientMove move)
    {
        foreach (var cast in move.AbilityCasts ?? [])
        {
            yield return new Cast(cast.CasterIndex, cast.FocusedDragon);
        }

        if (move is { FromCoords: { } from, ToCoords: { } to })
        {
            yield return new Move(new TileSwap(new CellCoord(from.X, from.Y), new CellCoord(to.X, to.Y)));
        }
    }

    /// <summary>A swap, a tap, or a turn that was given away.</summary>
    public sealed record Move(TileSwap Swap) : BattleCommand;

    /// <summary>The caster's place in the team, and the chosen enemy's among those that stand, or -1.</summary>
    public sealed record Cast(int Caster, int Focus) : BattleCommand;

    /// <summary>The player has paid to go on after a defeat.</summary>
    public sealed record Continue : BattleCommand;

    /// <summary>A state of the server that no commands lead to.</summary>
    /// <param name="IsOver">The server's battle has ended there, whatever is left of this one.</param>
    public sealed record Force(GameState State, bool IsOver = false) : BattleCommand;
}
