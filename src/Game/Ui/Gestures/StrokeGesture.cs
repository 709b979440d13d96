using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Recognises that the finger rubs on, fast enough and for a while. Its owner updates it once a frame.</summary>
/// <param name="minSpeed">Inches a second.</param>
/// <param name="minTime">Seconds before it counts, and again after each slow moment.</param>
public sealed class StrokeGesture(float minSpeed = 5, float minTime = 1)
{
    /// <summary>The speed is judged over stretches of this many seconds, as a finger that turns back stands still for a moment.</summary>
    private const float FragmentDuration = 0.2f;

    private Vector2 _lastPosition;
    private float _totalTime;
    private float _fragmentTime;
    private float _fragmentDistance;

    public bool isActive { get; set; }

    public static Vector2 CurrentPosition => PointerInches.Position;

    public void Update(float elapsed)
    {
        var pointer = Stage.Current.Pointer;
        if (pointer.WentDown)
        {
            _lastPosition = CurrentPosition;
            _totalTime = _fragmentTime = _fragmentDistance = 0;
        }
        else if (pointer.IsHeld)
        {
            Follow(elapsed);
        }
        else if (pointer.WentUp)
        {
            isActive = false;
        }
    }

    private void Follow(float elapsed)
    {
        _totalTime += elapsed;
        _fragmentTime += elapsed;
        _fragmentDistance += Vector2.Distance(CurrentPosition, _lastPosition);
        _lastPosition = CurrentPosition;
        if (_totalTime < minTime || _fragmentTime < FragmentDuration)
        {
            return;
        }

        isActive = _fragmentDistance / _fragmentTime >= minSpeed;
        _totalTime = isActive ? _totalTime : 0;
        _fragmentTime = _fragmentDistance = 0;
    }
}
