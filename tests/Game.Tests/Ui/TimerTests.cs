/*
 * Tests TimerComponent against a clock that the test moves. The constructor registers a TimeModel
 * built on the stage's clock before it opens the label with the timer, so server time and frames
 * go forward together. Pass runs the stage in steps of 0.1 seconds, and _ends counts how often an
 * end was told.
 */
using Kelvar.Engine;
using OmbrelNet.Framework.Implementation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class TimerTests : IDisposable
{
    private readonly TestNavigation _game = new();
    private readonly TimerComponent _timer;
    private int _ends;

    public TimerTests()
    {
        var serverTime = new NetworkTime(_game.Stage.Clock);
        serverTime.Update(_game.Stage.Clock.GetUtcNow());
        ApplicationFacade.RegisterModel(new TimeModel(serverTime));
        _game.Stage.Open("<template name='T'><label id='it'><component type='TimerComponent' _display='#it'/></label></template>");
        _timer = _game.Stage.Find<TimerComponent>("it");
    }

    private string Text => _timer.GetComponent<Label>()!.Text;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void It_follows_the_clock_and_goes_at_its_end()
    {
        _timer.SetTime(90, () => _ends++, "Ends in {0}!");
        Assert.Equal($"Ends in {StringUtil.GetTimeString(90)}!", Text);

        // The clock jumps without a frame, so a timer that added up frame times would be wrong: 90
        // - 60 - 0.7 leaves 29.3 seconds, shown as 29.
        _game.Stage.Clock.Advance(TimeSpan.FromSeconds(60));
        Pass(0.7f);
        Assert.Equal(($"Ends in {StringUtil.GetTimeString(29)}!", 0), (Text, _ends));

        Pass(40);
        Assert.Equal(("", 1, false), (Text, _ends, _timer.GameObject.Active));
    }

    [Fact]
    public void A_time_that_is_over_is_not_shown_and_an_end_may_set_the_next()
    {
        // A time below zero hides the object and doesn't call the callback.
        _timer.SetTime(-5, () => _ends++);
        Pass(1);
        Assert.Equal((0, false), (_ends, _timer.GameObject.Active));

        // SetTime turns the hidden object on again. After 1.7 seconds the first end has set the
        // next time, and the object must stay active: hiding it after the callback would lose the
        // new countdown.
        _timer.SetTime(1, () => _timer.SetTime(2, () => _ends++));
        Pass(1.7f);
        Assert.Equal((0, true), (_ends, _timer.GameObject.Active));
        Pass(2);
        Assert.Equal((1, false), (_ends, _timer.GameObject.Active));
    }

    /// <summary>
    /// ShowTime writes its 60 seconds as "1m" and Clear leaves the last text, "2s". Both drop the
    /// countdown of 2 seconds, so its end isn't told even after 3.
    /// </summary>
    [Theory]
    [InlineData("only shown", "1m")]
    [InlineData("cleared", "2s")]
    public void It_stands_still(string how, string expected)
    {
        _timer.SetTime(2, () => _ends++);
        if (how == "cleared")
        {
            _timer.Clear();
        }
        else
        {
            _timer.ShowTime(60);
        }

        // Turning the object off and on must not start the dropped countdown again.
        _timer.GameObject.Active = false;
        _timer.GameObject.Active = true;
        Pass(3);
        Assert.Equal((expected, 0), (Text, _ends));
    }

    /// <summary>A screen that was covered by another shows how late it is now.</summary>
    [Theory]
    [InlineData(20, 70)]
    [InlineData(95, 0)]
    public void It_goes_on_when_it_is_shown_again_and_tells_its_end_only_then(int hiddenFor, int left)
    {
        _timer.SetTime(90, () => _ends++);
        _timer.GameObject.Active = false;
        Pass(hiddenFor);
        Assert.Equal(0, _ends);

        _timer.GameObject.Active = true;
        // The text is right as soon as the object is shown, 90 - 20 = 70 or empty after 95. An end
        // that was missed is not told in that moment but in the frames that follow.
        Assert.Equal((left > 0 ? StringUtil.GetTimeString(left) : "", 0), (Text, _ends));
        Pass(left + 1);
        Assert.Equal(("", 1), (Text, _ends));
    }

    [Fact]
    public void One_that_is_set_before_it_was_ever_shown_begins_when_it_is()
    {
        // The object is created inactive and the test doesn't activate it, so SetTime alone has to
        // get the countdown going.
        var hidden = new GameObject { Active = false }.AddComponent<TimerComponent>();
        hidden.SetTime(1, () => _ends++);
        Pass(2);
        Assert.Equal(1, _ends);
    }

    /// <summary>
    /// The cast drops what is less than a tenth of a second.
    /// </summary>
    private void Pass(float seconds) => _game.Stage.Run((int)(seconds * 10), 0.1f);
}
