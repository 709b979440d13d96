using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;
using Kelvar.Navigation;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One cell of the board under the pointer. It reports presses, drags, taps and a finger that rests to the battle.</summary>
public sealed class TileAnchor : Component, IPointerDownHandler, IPointerUpHandler, IDragHandler, IPointerClickHandler
{
    /// <summary>The share of a cell that a finger may tremble while it taps.</summary>
    private const float TapShare = 0.15f;

    /// <summary>The share of a cell after which a drag has said where it goes.</summary>
    private const float SwipeShare = 0.3f;

    /// <summary>Seconds after which a press is no tap any more. Longer than on cards, for an unhurried tap must still set off a special gem.</summary>
    private const float HoldTime = 0.4f;

    private static readonly List<GameObject> Found = [];

    private GridViewEventBus? _eventBus;
    private CellCoord _tileCoords;
    private DragState _currentDragState;
    private Routine? _hold;

    private enum DragState
    {
        Ready,
        Held,
        Dragging,
        Swiped,
    }

    /// <summary>The press was there to send a card off, and one gesture does one thing.</summary>
    private static bool IsSpent => ApplicationFacade.GetModel<KelvarNavigationModel>().TooltipView is { HasMadeWay: true };

    public void Initialize(CellCoord coordinates, GridViewEventBus eventBus) => (_tileCoords, _eventBus) = (coordinates, eventBus);

    public void OnPointerDown(PointerEvent pointer)
    {
        _currentDragState = DragState.Ready;
        if (!IsSpent)
        {
            // What lights up then promises a move.
            _eventBus?.InitializeDragTile.Invoke(_tileCoords);
        }

        _hold?.Stop();
        _hold = StartRoutine(WaitForHold());
    }

    /// <summary>However the press ends, also when the player has turned to another window.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        _hold?.Stop();
        _eventBus?.ReleasedTile.Invoke();
    }

    /// <summary>The direction counts, not the cell that is reached: a quick flick seldom stays in its row.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var share = way.Length() / Transform.Size.X;
        if (_currentDragState is DragState.Ready or DragState.Held && share >= TapShare)
        {
            // What the hold has opened would lie between the gem and its neighbour.
            ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
            _currentDragState = DragState.Dragging;
        }

        if (_currentDragState != DragState.Dragging || share < SwipeShare)
        {
            return;
        }

        _currentDragState = DragState.Swiped;
        if (IsSpent)
        {
            return;
        }

        var direction = MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(MathF.Sign(way.X), 0) : new Vector2(0, MathF.Sign(way.Y));

        // Asked like the pointer itself, so that a cell stays out of reach while something lies over it.
        Stage.Current.Pointer.FindAt(StageSpace.ToStage(Transform.Position) + (direction * Transform.Size), Found);
        if (Found is [var top, ..] && top.GetComponent<TileAnchor>() is { } neighbour)
        {
            _eventBus?.EnteredTile.Invoke(neighbour._tileCoords);
        }

        Found.Clear();
    }

    /// <summary>A drag that was given up is no tap: the player has thought better of it.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (_currentDragState == DragState.Ready)
        {
            _eventBus?.TileTapped.Invoke(_tileCoords);
        }
    }

    private IEnumerator WaitForHold()
    {
        yield return new WaitForSecondsRealtime(HoldTime);
        if (_currentDragState == DragState.Ready)
        {
            _currentDragState = DragState.Held;
            _eventBus?.TileHeld.Invoke(_tileCoords);
        }
    }
}
