using Kelvar.Core;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>What the player does on the board, as the board view reports it.</summary>
public class GridViewEventBus : EventBus
{
    public readonly BusEvent<CellCoord> InitializeDragTile = new();
    public readonly BusEvent<CellCoord> EnteredTile = new();
    public readonly BusEvent ReleasedTile = new();

    /// <summary>Whether the drag became a move, the two tiles, and what to call when a refused pair is back in place.</summary>
    public readonly BusEvent<bool, BaseTile?, BaseTile?, Action?> TileSwipe = new();
    public readonly BusEvent<CellCoord> TileTapped = new();

    /// <summary>The finger rests on a tile. It asks what that is, and its end is no tap.</summary>
    public readonly BusEvent<CellCoord> TileHeld = new();
}

/// <summary>What the board view shall show: the input that the battle took, and what came of it.</summary>
public sealed class GridManagerEventBus : GridViewEventBus
{
    /// <summary>One step of the board; the first callback lets what follows begin, the second ends the step.</summary>
    public readonly BusEvent<MatchData, Action, Action> PlayCascade = new();

    /// <summary>The board has been replaced and must be drawn anew.</summary>
    public readonly BusEvent<Match3InstanceData> ForceGridState = new();
}
