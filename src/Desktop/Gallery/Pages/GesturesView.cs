/*
 * Feeds the frame time to four gesture recognisers and shows the state of each by a lamp, while a
 * fish swims on a curve worked out from the game time. The two public methods fade the curtain.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>What the recognisers make of the pointer, and the helpers that follow, turn and fade.</summary>
internal sealed partial class GesturesView : Component
{
    private static readonly Color Waiting = new(1, 1, 1, 0.3f);

    /// <summary>For the double tap, the swipe, the stroke and the pinch.</summary>
    [Authored] private Picture[] _lamps = [];

    [Authored] private RectTransform _fish;
    [Authored] private FadeInOut _curtain;

    private readonly TapGesture _tap = new(2, 0.3f, 0.2f, 0.4f);
    private readonly SwipeGesture _swipe = new(5, 45, 135);
    private readonly StrokeGesture _stroke = new(3, 0.5f);
    private readonly PinchGesture _pinch = new();

    public void OnFadeOut() => _curtain.FadeOut(0.6f);

    public void OnFadeIn() => _curtain.FadeIn(0.6f);

    protected override void OnFrame()
    {
        _tap.Update(FrameTime.DeltaTime);
        _swipe.Update(FrameTime.DeltaTime);
        _stroke.Update(FrameTime.DeltaTime);
        _pinch.Update(FrameTime.DeltaTime);
        // Read after the updates, in the order of the lamps; _lamps needs at least these four
        // entries.
        ReadOnlySpan<bool> seen = [_tap.isComplete, _swipe.isComplete, _stroke.isActive, _pinch.isActive];
        for (var i = 0; i < seen.Length; i++)
        {
            // A lamp lights at once and then fades: at 60 frames a second it goes 1/30 of the
            // remaining way to Waiting in each frame.
            _lamps[i].Color = seen[i] ? Color.White : Color.Lerp(_lamps[i].Color, Waiting, FrameTime.DeltaTime * 2);
        }

        var time = (float)FrameTime.GameTime + 0.4f;
        _fish.AnchoredPosition = new(MathF.Sin(time) * 300, (MathF.Sin(time * 1.7f) * 150) + 20);
    }
}
