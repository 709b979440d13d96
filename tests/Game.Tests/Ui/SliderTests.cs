/*
 * Tests the sliders of the FlatBar, RingBar and EnergyBar templates by what their pictures, marks
 * and labels show after SetValue and TriggerTween. Open puts a template on the stage and returns
 * its slider, and Frames then moves the stage and the tween manager on together. The manager is
 * registered with the static ApplicationFacade, so Dispose has to clear it there or it would
 * outlive the test.
 */
using Kelvar.Engine;
using Kelvar.Tweens;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class SliderTests : IDisposable
{
    private readonly TestStage _stage = new();
    private readonly TweenManager _tweens = ApplicationFacade.RegisterManager<TweenManager>();

    public void Dispose()
    {
        ApplicationFacade.ClearAllManagers();
        _stage.Dispose();
    }

    [Fact]
    public void A_bar_shows_as_many_marks_as_it_has_sections_and_the_colour_of_its_stretch()
    {
        var bar = Open<FlatSlider>("FlatBar");
        var (marks, fill) = (_stage.Find<Transform>("marks"), _stage.Find<Picture>("level"));

        bar.SetValue(25, 100);
        Assert.Equal(3, CountActive(marks));
        Assert.Equal(Color.Parse("Kit/Warning"), fill.Color);

        bar.SetValue(26, 50);
        Assert.Equal(1, CountActive(marks));
        Assert.Equal(Color.Parse("Kit/Good"), fill.Color);

        bar.SetValue(40, 80);
        // The maximum went 100, 50, 80 and the marks 3, 1, 3. Three children in all mean that the
        // marks turned off for 50 are used again, not added to.
        Assert.Equal((3, 3), (CountActive(marks), marks.Children.Count));
        Assert.Equal("40/80", _stage.Find<Label>("amount").Text);
    }

    [Fact]
    public void What_lags_behind_follows_in_a_time_that_fits_the_change()
    {
        var bar = Open<FlatSlider>("FlatBar");
        var trail = _stage.Find<Transform>("trail");
        var ended = "";
        bar.SetValue(50, 100);
        bar.TriggerTween(100, 50, EasingType.Linear, 0.2f, 1, () => ended += "first");
        Frames(3);
        // After 0.3 seconds the trail has gone 0.2 of its way from 1 to 0.5, while GetValue gives
        // the new value at once.
        Assert.Equal(0.8f, trail.LocalScale.X, 0.01f);
        Assert.Equal(50, bar.GetValue());

        bar.TriggerTween(50, 45, EasingType.Linear, 0.2f, 1, () => ended += "second");
        Assert.Equal(45, bar.GetCurrentTweenTarget());
        Frames(3);
        // A change of 5 is over in the three frames that were too few for a change of 50. The
        // first tween was replaced, so its callback must stay silent.
        Assert.Equal((0.45f, "second"), (MathF.Round(trail.LocalScale.X, 3), ended));
    }

    [Fact]
    public void A_bar_without_a_maximum_is_empty_and_goes_with_its_object()
    {
        var ring = Open<StaminaSlider>("RingBar");
        // A maximum of zero must give an empty picture, not the result of a division by zero.
        ring.SetValue(5, 0);
        ring.TriggerTween(0, 5, EasingType.Linear, 0.1f, 1);
        Frames(1);
        Assert.Equal(0, _stage.Find<Picture>("progress").FillAmount);

        ring.GameObject.Destroy();
        // Nothing is asserted here: the updates after the destruction just must not throw.
        Frames(3);
    }

    /// <summary>
    /// With a maximum of 5, 2.6 fills 2/5 = 0.4 for whole units and 2.6/5 = 0.52 for the next. 7 is
    /// written as it is, but the fills stop at 1 and the kept value at 5.
    /// </summary>
    [Theory]
    [InlineData(2.6f, "2", 0.4f, 0.52f, 2.6f)]
    [InlineData(7, "7", 1, 1, 5)]
    public void Energy_shows_whole_units_and_the_way_to_the_next(float value, string text, float whole, float next, float kept)
    {
        var bar = Open<EnergySlider>("EnergyBar");
        bar.SetValue(value, 5);
        Assert.Equal(text, _stage.Find<Label>("amount").Text);
        Assert.Equal((whole, next, kept), (_stage.Find<Picture>("plain").FillAmount, _stage.Find<Picture>("next").FillAmount, bar.GetValue()));
    }

    private static int CountActive(Transform parent)
    {
        var count = 0;
        for (var i = 0; i < parent.Children.Count; i++)
        {
            count += parent.Children[i].GameObject.Active ? 1 : 0;
        }

        return count;
    }

    private T Open<T>(string template) where T : Component => _stage.Open(template).GetComponent<T>()!;

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            _stage.Run(1, 0.1f);
            _tweens.Update();
        }
    }
}
