using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Recognises a flick in some directions. Its owner updates it once a frame.</summary>
/// <param name="minSpeed">Inches a second.</param>
/// <param name="minAngle">In degrees, anticlockwise from the right.</param>
/// <param name="maxAngle">The same.</param>
public sealed class SwipeGesture(float minSpeed, float minAngle, float maxAngle)
{
    /// <summary>Seconds before the release that count: in its very frame a mouse mostly rests.</summary>
    private const float JudgedTime = 0.1f;

    private readonly Queue<(Vector2 Position, float Time)> _trail = new();
    private float _time;

    /// <summary>Whether the finger is down.</summary>
    public bool isActive { get; set; }

    /// <summary>True for the one frame in which a flick ended.</summary>
    public bool isComplete { get; set; }

    public static Vector2 CurrentPosition => PointerInches.Position;

    public void Update(float elapsed)
    {
        var pointer = Stage.Current.Pointer;
        isComplete = false;
        _time += elapsed;
        if (pointer.WentDown)
        {
            _trail.Clear();
            isActive = true;
        }

        if (isActive && pointer.WentUp)
        {
            isComplete = _trail.Count > 0 && IsFlick(CurrentPosition - _trail.Peek().Position, _time - _trail.Peek().Time);
            isActive = false;
        }
        else if (isActive)
        {
            Remember();
        }
    }

    private void Remember()
    {
        _trail.Enqueue((CurrentPosition, _time));
        while (_trail.Peek().Time < _time - JudgedTime)
        {
            _trail.Dequeue();
        }
    }

    private bool IsFlick(Vector2 way, float time)
    {
        var angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        angle = angle < 0 ? angle + 360 : angle;
        return time > 0 && way.Length() / time >= minSpeed && angle >= minAngle && angle <= maxAngle;
    }
}
