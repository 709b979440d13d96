using System.Numerics;

namespace Kelvar.Engine;

/// <summary>A finger on the screen: where it is and how far it has come in this frame, in stage units.</summary>
public readonly record struct Touch(Vector2 Position, Vector2 Delta);

/// <summary>
/// All fingers, for gestures that need more than the pointer. A mouse stands in for them: its left button is one finger, its right
/// button two that lie together, and its wheel takes the place of pinching.
/// </summary>
public sealed class Touches
{
    private readonly OrderedDictionary<long, Touch> _fingers = [];
    private Touch _mouse;
    private int _mouseFingers;

    public int Count => _fingers.Count > 0 ? _fingers.Count : _mouseFingers;

    /// <summary>Steps of the wheel in this frame, upward positive.</summary>
    public float Wheel { get; private set; }

    /// <summary>In the order in which they came down.</summary>
    public Touch this[int index] => _fingers.Count > 0 ? _fingers.GetAt(index).Value : _mouse;

    internal void BeginFrame()
    {
        (_mouse, Wheel) = (_mouse with { Delta = default }, 0);
        for (var i = 0; i < _fingers.Count; i++)
        {
            _fingers.SetAt(i, _fingers.GetAt(i).Value with { Delta = default });
        }
    }

    internal void PutFinger(long finger, Vector2 position) =>
        _fingers[finger] = _fingers.TryGetValue(finger, out var before) ? Moved(before, position) : new Touch(position, default);

    internal void LiftFinger(long finger) => _fingers.Remove(finger);

    internal void MoveMouse(Vector2 position) => _mouse = Moved(_mouse, position);

    /// <summary>The way that the mouse came before the press is no part of the gesture.</summary>
    internal void HoldMouse(int fingers) => (_mouseFingers, _mouse) = (fingers, _mouse with { Delta = default });

    internal void TurnWheel(float steps) => Wheel += steps;

    private static Touch Moved(Touch touch, Vector2 position) => new(position, touch.Delta + position - touch.Position);
}
