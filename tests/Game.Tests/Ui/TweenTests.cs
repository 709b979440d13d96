/*
 * Checks tweens, easing curves, clip sequences and the clip player by stepping them with fixed
 * times and comparing the reported values. Some tests call Play on a clip themselves. The pooled
 * tweens instead move through Frames, which runs the stage and then updates the manager, and the
 * ClipPlayer is moved by the stage alone. The first step reports the start value, so a tween of
 * two steps yields three values.
 */
using Kelvar.Engine;
using Kelvar.Tweens;

namespace Kelvar.Game.Tests.Ui;

public sealed class TweenTests : IDisposable
{
    private readonly TestStage _stage = new();
    private readonly TweenManager _tweens = new();

    public void Dispose()
    {
        _tweens.Dispose();
        _stage.Dispose();
    }

    [Theory]
    [InlineData(false, new[] { 0f, 2.5f, 5f, 7.5f, 10f })]
    [InlineData(true, new[] { 10f, 7.5f, 5f, 2.5f, 0f })]
    public void A_tween_reports_its_values_and_ends_once(bool reverse, float[] expected)
    {
        // One second in steps of 0.25 gives five values, as the first call reports the start
        // without moving on.
        var tween = new Tween<float>(1, 0, 10, Interpolators.Interpolate, EasingType.Linear, autoPool: false);
        var (values, told) = (new List<float>(), "");
        tween.OnStart += _ => told += "start ";
        tween.OnUpdate += (value, _) => values.Add(value);
        tween.OnFinish += _ => told += "finish";

        while (tween.Play(0.25f, reverse))
        {
        }

        // A further call on an ended tween returns false and must add neither a value nor an
        // event, which the two checks below would show.
        Assert.False(tween.Play(0.25f, reverse));
        Assert.Equal(expected, values);
        Assert.Equal("start finish", told);
    }

    [Fact]
    public void A_tween_handed_back_and_taken_again_at_once_runs_at_its_own_speed()
    {
        var floats = _tweens.Get<float>();
        for (var i = 0; i < 3; i++)
        {
            var old = Start();
            old.Stop(triggerFinish: false);
            floats.Pool(old);
            // Handing the same tween back twice must not put it into the pool twice. Otherwise the
            // two tweens started below could be one object, restarted or moved twice per frame.
            floats.Pool(old);
        }

        var values = new List<float>();
        // The listener is added after the start and still gets the 0, because values are first
        // reported by the next update.
        Start().OnUpdate += (value, _) => values.Add(value);
        var other = Start();
        Frames(2);

        Assert.Equal([0, 5], values, Near);
        Assert.True(other.IsPlaying);
    }

    [Fact]
    public void Listeners_may_start_the_next_tween_from_the_end_of_the_last()
    {
        var (rounds, values) = (0, new List<float>());
        Next();
        // Three rounds of three values need nine reports, so twelve frames leave some room.
        Frames(12);

        Assert.Equal(3, rounds);
        Assert.Equal([0, 5, 10, 0, 5, 10, 0, 5, 10], values, Near);

        void Next()
        {
            var tween = Start();
            tween.OnUpdate += (value, _) => values.Add(value);
            tween.OnFinish += ended =>
            {
                // The ended tween goes back to the pool inside its own finish event, so Next may
                // get the same object again. Listeners left on it would add values twice.
                _tweens.Get<float>().Pool(ended);
                if (++rounds < 3)
                {
                    Next();
                }
            };
        }
    }

    [Fact]
    public void Every_curve_leads_from_0_to_1()
    {
        foreach (var type in Enum.GetValues<EasingType>())
        {
            var ease = Easing.GetEasingFunction(type);
            Assert.Equal((0, 1), (ease(0), ease(1)), (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 1e-5f);
        }

        Assert.Equal(0.3f, Easing.GetEasingFunction((EasingType)28)(0.3f));
        // Back dips below 0 and elastic rises above 1 on the way: 0.25 * (2.70158 * 0.5 - 1.70158)
        // is -0.0877, and 1 + 0.5 * sin(30°) is 1.25.
        Assert.Equal(-0.0877f, Easing.GetEasingFunction(EasingType.BackEaseIn)(0.5f), 0.0001f);
        Assert.Equal(1.25f, Easing.GetEasingFunction(EasingType.ElasticEaseOut)(0.1f), 0.0001f);
        Assert.Equal(0.96875f, Easing.GetEasingFunction(EasingType.QuartEaseInOut)(0.75f), 0.0001f);
    }

    [Fact]
    public void A_sequence_goes_on_from_where_it_was_sought()
    {
        var (sequence, ended) = (new ClipSequence(), 0);
        sequence.Append(new Silence(1));
        sequence.Append(new Silence(1));
        sequence.OnFinish += () => ended++;

        Assert.True(sequence.Play(1.5f, reverse: false));
        Assert.True(sequence.Play(0.5f, reverse: false));
        // Seek takes a share of the whole: 0.75 of two seconds is 1.5. Then 0.4 leads to 1.9,
        // still running, and 0.1 more reaches the end.
        sequence.Seek(0.75f);
        Assert.True(sequence.Play(0.4f, reverse: false));
        Assert.False(sequence.Play(0.1f, reverse: false));
        Assert.False(sequence.Play(0.1f, reverse: false));
        Assert.Equal(1, ended);
    }

    [Fact]
    public void A_player_repeats_clips_as_told()
    {
        var player = new GameObject().AddComponent<ClipPlayer>();
        var values = new List<float>();
        var there = new Tween<float>(0.2f, 0, 10, Interpolators.Interpolate, EasingType.Linear, autoPool: false);
        there.OnUpdate += (value, _) => values.Add(value);
        var once = new Silence(0.1f);
        player.Play(there, RepeatMode.Yoyo);
        player.Play(once, RepeatMode.Once);
        _stage.Run(7, 0.1f);

        // At each turn the end value is reported twice, once as the last of one way and once as
        // the first of the next.
        Assert.Equal([0, 5, 10, 10, 5, 0, 0], values, Near);
        Assert.Null(player.FindClip(once));
        player.Stop(there);
        _stage.Run();
        Assert.Equal(7, values.Count);
    }

    private static bool Near(float a, float b) => MathF.Abs(a - b) < 0.001f;

    /// <summary>Two frames long.</summary>
    private Tween<float> Start() =>
        _tweens.Get<float>().To(0.2f, 0, 10, Interpolators.Interpolate, EasingType.Linear, autoPool: false);

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // Update takes no time step, so the stage has to run its 0.1 second frame first.
            _stage.Run(1, 0.1f);
            _tweens.Update();
        }
    }
}
