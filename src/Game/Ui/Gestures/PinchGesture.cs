using Kelvar.Engine;

namespace Kelvar;

/// <summary>Follows two fingers that move together or apart. Its owner updates it once a frame.</summary>
public sealed class PinchGesture
{
    private float _lastDistance;

    public static bool IsPinchActive => Stage.Current.Touches.Count == 2;

    /// <summary>Inches between the first two fingers.</summary>
    public static float TouchDistance => PointerInches.Of(Stage.Current.Touches[0].Position - Stage.Current.Touches[1].Position).Length();

    public bool isActive { get; set; }

    /// <summary>Inches that the fingers have come closer since the frame before.</summary>
    public float deltaDistance { get; set; }

    public void Update(float elapsed)
    {
        if (!IsPinchActive || !isActive)
        {
            deltaDistance = 0;
            _lastDistance = 0;
            isActive = IsPinchActive;
            return;
        }

        var distance = TouchDistance;
        deltaDistance = _lastDistance == 0 ? 0 : _lastDistance - distance;
        _lastDistance = distance;
    }
}
