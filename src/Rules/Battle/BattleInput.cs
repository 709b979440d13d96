using Kelvar.Core;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Makes commands of what the player does with the board and with his dragons, as soon as the battle takes them.</summary>
internal sealed class BattleInput : IDisposable
{
    private const float SecondsBetweenCasts = 0.1f;

    /// <summary>How much too early a quick hand may be: the gems are just coming to rest.</summary>
    private const float SecondsOfPatience = 0.4f;

    private readonly BattleManager _battle;
    private readonly BusConnections _connections = new();
    private readonly Queue<BattleDragonModel> _abilityCastQueue = new();
    private CellCoord? _pressed;
    private bool _isLifted;
    private (TileSwap Swap, double Until)? _early;
    private double _nextCastAt;

    public BattleInput(BattleManager battle)
    {
        _battle = battle;
        battle.InputEventBus.InitializeDragTile.Connect(InitializeDragTile);
        battle.InputEventBus.EnteredTile.Connect(EnteredTile);
        battle.InputEventBus.ReleasedTile.Connect(ReleasedTile);
        battle.InputEventBus.TileTapped.Connect(TappedTile);
        _connections.Connect(battle.EventBus.AbilityCast, AbilityCastInternal);
        _connections.Connect(battle.EventBus.ContinuePurchased, battle.ContinuePurchased);
        _connections.Connect(battle.EventBus.FocusedDragonReset, battle.BattleSystem.ResetFocusDragon);
    }

    public bool HasWaitingCasts => _abilityCastQueue.Count > 0;

    private bool TakesInput => _battle.Interactable && !_battle.AutoPlayEnabled;

    /// <summary>Abilities that the player has used before come first.</summary>
    private bool TakesMoves => TakesInput && !HasWaitingCasts;

    private double Now => _battle.Stage?.GameTime ?? 0;

    public void DropWaitingCasts() => _abilityCastQueue.Clear();

    public void Dispose()
    {
        DropWaitingCasts();
        _connections.Dispose();
        _battle.InputEventBus.ClearEvents();
    }

    /// <summary>
    /// A tap during a turn waits for the turn's end. The battle is there already, and the cast would act on what nobody has seen yet. It doesn't
    /// wait for a state of the server, which in turn waits until there is nothing left to cast.
    /// </summary>
    public void AbilityCastQueueProcessing()
    {
        if (_battle.InstanceData.IsOver || _battle.IsResetPending)
        {
            DropWaitingCasts();
        }
        else if (_battle.Interactable && !_battle.IsWaveChangePending && Now >= _nextCastAt && _abilityCastQueue.TryDequeue(out var dragon))
        {
            _nextCastAt = Now + SecondsBetweenCasts;
            if (!_battle.AbilityCastAtMark(dragon))
            {
                dragon.DragonInstance?.EventBus.InitiateAbilityCast.Invoke(false);
            }
        }
    }

    private void AbilityCastInternal(BattleDragonModel dragon)
    {
        if (_battle.Stage is null)
        {
            _battle.AbilityCastAtMark(dragon);
        }
        else if (!_abilityCastQueue.Contains(dragon))
        {
            _abilityCastQueue.Enqueue(dragon);
            AbilityCastQueueProcessing();
        }
    }

    /// <summary>Makes up for a drag of the player while the last gems were coming to rest. A tap only hurries them.</summary>
    public void TakeEarlyMove()
    {
        if (!TakesMoves)
        {
            return;
        }

        Lift();
        var early = _early;
        _early = null;
        if (early is { } move && Now <= move.Until)
        {
            _battle.OutputEventBus.InitializeDragTile.Invoke(move.Swap.FromCoord);
            Swap(move.Swap.FromCoord, move.Swap.ToCoord);
        }
    }

    private void InitializeDragTile(CellCoord coordinates)
    {
        (_pressed, _isLifted, _early) = (coordinates, false, null);
        if (TakesInput)
        {
            Lift();
        }
    }

    private void Lift()
    {
        if (_pressed is { } pressed && !_isLifted)
        {
            _isLifted = true;
            _battle.OutputEventBus.InitializeDragTile.Invoke(pressed);
        }
    }

    /// <summary>The drag has reached another cell: that makes the move. One drag makes at most one.</summary>
    private void EnteredTile(CellCoord coordinates)
    {
        if (_battle is { AutoPlayEnabled: true, InstanceData.IsOver: false })
        {
            _battle.EventBus.ShowNotification.Invoke("battle_float_auto_still");
        }

        if (_pressed is { } pressed)
        {
            _pressed = null;
            if (TakesMoves)
            {
                Swap(pressed, coordinates);
            }
            else if (!_battle.AutoPlayEnabled && HasArrived(pressed) && HasArrived(coordinates))
            {
                _early = (new TileSwap(pressed, coordinates), Now + SecondsOfPatience);
            }
        }
    }

    /// <summary>Nobody means a gem that he doesn't see there yet.</summary>
    private bool HasArrived(CellCoord cell) => _battle.Board.TileGrid[cell] is { } tile && _battle.Stage?.HasArrived(tile) != false;

    private void Swap(CellCoord pressed, CellCoord coordinates)
    {
        if (_battle.Board.TileGrid[pressed] is not { } dragged)
        {
            return;
        }

        var output = _battle.OutputEventBus;
        var grid = _battle.Board.TileGrid;
        output.EnteredTile.Invoke(coordinates);
        if (grid[coordinates] is not { IsBeingRemoved: false, CanMove: true } target || !TileGrid.TilesAreNeighbour(dragged, target))
        {
            output.TileSwipe.Invoke(false, dragged, grid[coordinates], null);
        }
        else if (_battle.ExecuteSwap(SpecialPair.Of(dragged, target)?.ToMove() ?? new TileSwap(dragged.Coordinates, coordinates)))
        {
            output.TileSwipe.Invoke(true, dragged, target, null);
        }
        else
        {
            _battle.PlayAction(new InvalidSwapBattleAction(dragged, target, output));
        }
    }

    private void ReleasedTile()
    {
        _pressed = null;
        _battle.OutputEventBus.ReleasedTile.Invoke();
    }

    private void TappedTile(CellCoord coordinates)
    {
        if (TakesMoves)
        {
            _pressed = null;
            _battle.OutputEventBus.TileTapped.Invoke(coordinates);
            _battle.ExecuteSwap(new TileSwap(coordinates, coordinates));
        }
    }
}
