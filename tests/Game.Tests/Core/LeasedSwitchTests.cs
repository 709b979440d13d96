/*
 * Checks that a LeasedSwitch leaves its normal value while anybody holds it and returns once
 * nobody does. Holds are taken by lease, by component or for the length of a promise, and _heard
 * records the changes that _bar reports.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Core;

public sealed class LeasedSwitchTests : IDisposable
{
    private readonly TestStage _test = new();
    private readonly LeasedSwitch _bar = new(normally: true);
    private readonly List<bool> _heard = [];

    public LeasedSwitchTests() => _bar.Connect(_heard.Add);

    [Fact]
    public void It_goes_back_only_when_the_last_of_its_holders_has_let_go()
    {
        var first = _bar.Hold();
        using (_bar.Hold())
        {
            first.Dispose();
            // Letting go twice counts once; otherwise this would also end the second hold.
            first.Dispose();
            Assert.True(_bar.IsHeld);
        }

        Assert.False(_bar.IsHeld);
        Assert.Equal([false, true], _heard);
    }

    [Fact]
    public void Whoever_is_hidden_destroyed_or_cut_short_holds_nothing_any_more()
    {
        var screen = new GameObject("screen");
        var holder = screen.AddComponent<Picture>();
        // Destroy has to be last, since the other endings need the screen again.
        foreach (var end in (Action[])[() => screen.Active = false, () => LeasedSwitch.LetGo(holder), holder.StopAllRoutines, screen.Destroy])
        {
            screen.Active = true;
            // Stopping routines is tested with a lease inside a routine, the other endings with a
            // hold tied to the component. Delegates with the same target and method are equal,
            // which makes the comparison work.
            _ = end == holder.StopAllRoutines ? holder.StartRoutine(Wait()) : (object)_bar.HoldBy(holder);
            Assert.True(_bar.IsHeld);
            end();
            _test.Run();
            Assert.False(_bar.IsHeld);
        }

        _bar.HoldBy(holder);
        Assert.False(_bar.IsHeld);
    }

    [Fact]
    public void A_request_lets_go_also_when_what_follows_from_its_answer_fails()
    {
        var (request, next, wasFreeForNext) = (new Promise<string, string>(), new LeasedSwitch(), false);
        next.HoldUntilAnswered(request);
        request.AddFulfilled(_ =>
        {
            // At this point HoldUntilAnswered has already let go, while HoldDuring still holds
            // until the callbacks are through.
            wasFreeForNext = !next.IsHeld && _bar.IsHeld;
            throw new InvalidOperationException();
        });
        _bar.HoldDuring(request);
        Assert.True(next.IsHeld);

        Assert.Throws<InvalidOperationException>(() => request.Fulfill("answer"));

        Assert.Equal((true, false), (wasFreeForNext, _bar.IsHeld));
    }

    public void Dispose() => _test.Dispose();

    private IEnumerator Wait()
    {
        // The loop never ends, so only disposing the stopped routine releases this lease.
        using var lease = _bar.Hold();
        while (true)
        {
            yield return null;
        }
    }
}
