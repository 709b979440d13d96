/*
 * Checks the tap, swipe and stroke gestures with a pointer that is moved frame by frame. A test
 * puts the update of its gesture into _update; Press, Rub and Move steer the pointer in inches and
 * go through Step, which runs one stage frame and then calls _update. The gesture thus reads the
 * input as that frame left it.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class GestureTests : IDisposable
{
    private const float Inch = 160;
    private const float Frame = 0.02f;

    private readonly TestStage _stage = new();
    private Action _update = static () => { };

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Two_quick_taps_are_a_double_tap_and_a_drag_breaks_it()
    {
        var (taps, completed) = (new TapGesture(2, 0.3f, 0.2f, 0.4f), 0);
        _update = () =>
        {
            taps.Update(Frame);
            // Counts updates, not gestures, so a total of 1 also shows that isComplete holds for a
            // single update.
            completed += taps.isComplete ? 1 : 0;
        };

        Press(Vector2.Zero, 5);
        Move(Vector2.Zero, 10);
        Press(Vector2.Zero, 5);
        Assert.Equal(1, completed);

        Press(Vector2.Zero, 5);
        Press(new Vector2(0.4f, 0), 5);
        Press(Vector2.Zero, 5);
        Assert.Equal(1, completed);

        // Held for 20 frames, or 0.4 seconds, this press is too long to be a tap, so the short one
        // after it stands alone.
        Press(Vector2.Zero, 20);
        Press(Vector2.Zero, 5);
        Assert.Equal(1, completed);
    }

    [Theory]
    [InlineData(0, 2, true)]
    [InlineData(0, -2, false)]
    [InlineData(0, 0.2f, false)]
    public void A_flick_counts_when_it_is_fast_and_in_the_right_direction(float x, float y, bool expected)
    {
        var (swipe, isComplete) = (new SwipeGesture(5, 45, 135), false);
        _update = () =>
        {
            swipe.Update(Frame);
            isComplete |= swipe.isComplete;
        };

        // Eight frames last 0.16 seconds, so 2 inches make 12.5 inches a second and 0.2 inches
        // make 1.25, below the 5 asked for. Upwards is 90 degrees, between 45 and 135; downwards
        // is outside.
        Press(new Vector2(x, y), 8);
        Assert.Equal(expected, isComplete);
    }

    [Fact]
    public void Rubbing_counts_after_a_while_and_until_it_gets_slow()
    {
        var stroke = new StrokeGesture(5, 1);
        _update = () => stroke.Update(Frame);
        _stage.Hands.PressButton();
        Rub(30, 0.12f);
        Assert.False(stroke.isActive);
        // A change of 0.12 inches a frame is 6 inches a second, above 5. The first 30 frames last
        // 0.6 seconds, too short; with these 40 it is 1.4, past the 1 second needed.
        Rub(40, 0.12f);
        Assert.True(stroke.isActive);
        Rub(25, 0.01f);
        Assert.False(stroke.isActive);
    }

    private void Rub(int frames, float inches)
    {
        for (var i = 0; i < frames; i++)
        {
            Move(new Vector2(i % 2 * inches, 0), 1);
        }
    }

    /// <summary>Presses at zero, goes some inches in that many frames, and lets go there.</summary>
    private void Press(Vector2 way, int frames)
    {
        Move(Vector2.Zero, 1);
        _stage.Hands.PressButton();
        for (var i = 1; i <= frames; i++)
        {
            Move(way * i / frames, 1);
        }

        _stage.Hands.ReleaseButton();
        Step();
    }

    private void Move(Vector2 inches, int frames)
    {
        _stage.Hands.MoveTo(inches * Inch);
        for (var i = 0; i < frames; i++)
        {
            Step();
        }
    }

    private void Step()
    {
        _stage.Run(1, Frame);
        _update();
    }
}
