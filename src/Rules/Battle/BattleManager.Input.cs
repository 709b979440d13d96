using Kelvar.Core;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <content>Takes what the player does on the board, and tells the board view what came of it.</content>
public partial class BattleManager
{
    private const float SecondsBetweenCasts = 0.1f;

    private readonly BusConnections _connections = new();
    private readonly Queue<BattleDragonModel> _abilityCastQueue = new();
    private double _nextCastAt;
    private BaseTile? _draggingTile;

    /// <summary>What the board view reports.</summary>
    public GridViewEventBus InputEventBus { get; } = new();

    /// <summary>What the board view shall show.</summary>
    public GridManagerEventBus OutputEventBus { get; } = new();

    private bool TakesInput => Interactable && !AutoPlayEnabled;

    private void ConnectBuses()
    {
        InputEventBus.InitializeDragTile.Connect(InitializeDragTile);
        InputEventBus.EnteredTile.Connect(EnteredTile);
        InputEventBus.ReleasedTile.Connect(ReleasedTile);
        InputEventBus.TileTapped.Connect(TappedTile);
        _connections.Connect(EventBus.AbilityCast, AbilityCastInternal);
        _connections.Connect(EventBus.ContinuePurchased, ContinuePurchased);
        _connections.Connect(EventBus.FocusedDragonReset, BattleSystem.ResetFocusDragon);
    }

    private void AbilityCastInternal(BattleDragonModel dragon)
    {
        if (Stage is null)
        {
            AbilityCast(dragon);
        }
        else if (!_abilityCastQueue.Contains(dragon))
        {
            _abilityCastQueue.Enqueue(dragon);
            AbilityCastQueueProcessing();
        }
    }

    /// <summary>
    /// A tap during a turn waits for the turn's end. The battle is there already, and the cast would act on what nobody has seen yet.
    /// </summary>
    private void AbilityCastQueueProcessing()
    {
        if (InstanceData.IsOver)
        {
            _abilityCastQueue.Clear();
        }
        else if (Interactable && !IsWaveChangePending && Now >= _nextCastAt && _abilityCastQueue.TryDequeue(out var dragon))
        {
            _nextCastAt = Now + SecondsBetweenCasts;
            if (!AbilityCast(dragon))
            {
                dragon.DragonInstance?.EventBus.InitiateAbilityCast.Invoke(false);
            }
        }
    }

    private void InitializeDragTile(CellCoord coordinates)
    {
        if (TakesInput)
        {
            _draggingTile = Board.TileGrid[coordinates];
            OutputEventBus.InitializeDragTile.Invoke(coordinates);
        }
    }

    /// <summary>The drag has reached another cell: that makes the move. One drag makes at most one.</summary>
    private void EnteredTile(CellCoord coordinates)
    {
        if (!TakesInput || _draggingTile is not { } dragged)
        {
            return;
        }

        _draggingTile = null;
        OutputEventBus.EnteredTile.Invoke(coordinates);
        if (Board.TileGrid[coordinates] is not { IsBeingRemoved: false, CanMove: true } target
            || !TileGrid.TilesAreNeighbour(dragged, target))
        {
            OutputEventBus.TileSwipe.Invoke(false, dragged, Board.TileGrid[coordinates], null);
        }
        else if (ExecuteSwap(new TileSwap(dragged.Coordinates, coordinates)))
        {
            OutputEventBus.TileSwipe.Invoke(true, dragged, target, null);
        }
        else
        {
            PlayAction(new InvalidSwapBattleAction(dragged, target, OutputEventBus));
        }
    }

    private void ReleasedTile()
    {
        _draggingTile = null;
        OutputEventBus.ReleasedTile.Invoke();
    }

    private void TappedTile(CellCoord coordinates)
    {
        if (TakesInput)
        {
            _draggingTile = null;
            OutputEventBus.TileTapped.Invoke(coordinates);
            ExecuteSwap(new TileSwap(coordinates, coordinates));
        }
    }
}
