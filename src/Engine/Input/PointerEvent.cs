using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What the pointer does. One instance serves all events, so its values hold only during the call.</summary>
public sealed class PointerEvent
{
    /// <summary>In stage units about the middle of the stage; x to the right, y upward.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Where the press began.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The movement since the event before. At the end of a drag it is still the last movement.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Turns of the wheel, upward and to the right positive.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>The place as shares of the stage: 0, 0 at the lower left and 1, 1 at the upper right.</summary>
    public Vector2 Viewport => (Position / StageSpace.Size) + new Vector2(0.5f);

    /// <summary>The same place in the interface's world.</summary>
    public Vector3 WorldPosition => StageSpace.ToWorld(Position);
}
