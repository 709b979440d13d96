using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A control point of a path: where the path passes, and where its outgoing handle is.</summary>
public sealed class SplineNode(Vector3 position, Vector3 direction, Color color)
{
    /// <summary>Raised when a value really changes.</summary>
    public event Action? Changed;

    public Vector3 Position { get; private set; } = position;

    /// <summary>The place of the outgoing handle, not a vector from the node.</summary>
    public Vector3 Direction { get; private set; } = direction;

    public Color Color { get; private set; } = color;

    public void SetPosition(Vector3 position)
    {
        if (Position != position)
        {
            Position = position;
            Changed?.Invoke();
        }
    }

    public void SetDirection(Vector3 direction)
    {
        if (Direction != direction)
        {
            Direction = direction;
            Changed?.Invoke();
        }
    }

    public void SetColor(Color color)
    {
        if (Color != color)
        {
            Color = color;
            Changed?.Invoke();
        }
    }
}
