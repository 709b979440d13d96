using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Recognises some taps in a row. Its owner updates it once a frame.</summary>
/// <param name="numberOfTaps">Taps needed.</param>
/// <param name="maxTapDuration">Seconds that a tap may last.</param>
/// <param name="dragTolerance">Inches that the finger may move in a tap.</param>
/// <param name="maxTimeBetweenTaps">Seconds from one tap to the next.</param>
public sealed class TapGesture(int numberOfTaps, float maxTapDuration, float dragTolerance, float maxTimeBetweenTaps)
{
    private int _taps;
    private float _tapDuration;
    private float _betweenTapDuration;
    private Vector2 _tapPosition;

    /// <summary>Whether taps are being counted.</summary>
    public bool isActive { get; set; }

    /// <summary>True for the one frame in which the last tap ended.</summary>
    public bool isComplete { get; set; }

    public static Vector2 CurrentPosition => PointerInches.Position;

    public void Update(float elapsed)
    {
        var pointer = Stage.Current.Pointer;
        isComplete = false;
        if (pointer.WentDown)
        {
            _tapPosition = CurrentPosition;
            _tapDuration = 0;
            isActive = true;
        }

        if (!isActive)
        {
            return;
        }

        if (pointer.WentUp)
        {
            CountTap();
        }
        else if (pointer.IsHeld)
        {
            Limit(ref _tapDuration, pointer.WentDown ? 0 : elapsed, maxTapDuration);
        }
        else
        {
            Limit(ref _betweenTapDuration, elapsed, maxTimeBetweenTaps);
        }
    }

    public void Reset() => (isActive, _taps) = (false, 0);

    private void CountTap()
    {
        _betweenTapDuration = 0;
        if (Vector2.Distance(CurrentPosition, _tapPosition) > dragTolerance)
        {
            Reset();
        }
        else if (++_taps == numberOfTaps)
        {
            Reset();
            isComplete = true;
        }
    }

    private void Limit(ref float time, float elapsed, float longest)
    {
        time += elapsed;
        if (time > longest)
        {
            Reset();
        }
    }
}
