/*
 * Pins down how BusEvent treats its listeners: their order, one-shot connections, changes made
 * while it runs, and exceptions. The listeners write to _heard, and the tests compare that list
 * after each invocation. The last two tests cover the instruction a routine uses to wait for an
 * event, and the variant that limits how often an event gets through.
 */
using Kelvar.Core;

namespace Kelvar.Game.Tests.Core;

public sealed class BusEventTests
{
    private readonly List<string> _heard = [];

    [Fact]
    public void Persistent_listeners_run_in_order_of_connection_and_then_the_one_shot_ones_once()
    {
        var busEvent = new BusEvent();
        busEvent.ConnectOnce(C);
        busEvent.Connect(A);
        busEvent.Connect(B);
        busEvent.Connect(A);
        // A is connected twice and one Disconnect removes one connection, the later one, so A
        // still runs before B.
        busEvent.Disconnect(A);

        busEvent.Invoke();
        Assert.Equal(["A", "B", "C"], _heard);

        busEvent.Invoke();
        Assert.Equal(["A", "B", "C", "A", "B"], _heard);
    }

    [Fact]
    public void Changes_made_by_a_listener_count_from_the_next_invocation()
    {
        var busEvent = new BusEvent();
        busEvent.ConnectOnce(() =>
        {
            busEvent.Disconnect(A);
            busEvent.ConnectOnce(C);
        });
        busEvent.Connect(() => busEvent.Disconnect(B));
        busEvent.Connect(A);
        busEvent.Connect(B);

        // The first pass still reaches A and B although both are disconnected during it. In the
        // second pass only the C connected meanwhile adds to the list.
        busEvent.Invoke();
        Assert.Equal(["A", "B"], _heard);

        busEvent.Invoke();
        Assert.Equal(["A", "B", "C"], _heard);
    }

    [Fact]
    public void A_failing_listener_ends_the_invocation_and_the_one_shot_listeners_are_gone()
    {
        var busEvent = new BusEvent();
        var fails = true;
        // The throw happens before Add is called, so a failed invocation leaves nothing in the
        // list.
        busEvent.Connect(() => _heard.Add(fails ? throw new InvalidOperationException("broken") : "mended"));
        busEvent.ConnectOnce(C);

        Assert.Throws<InvalidOperationException>(busEvent.Invoke);
        fails = false;
        busEvent.Invoke();

        // C is missing although it never ran: the failed invocation had already used up its
        // one-shot connection.
        Assert.Equal(["mended"], _heard);
    }

    [Fact]
    public void A_waiting_routine_is_released_with_the_payload_and_can_wait_again()
    {
        var busEvent = new BusEvent<int, string>();
        var wait = busEvent.GetYieldInstruction();
        wait.ResetEventListener();
        Assert.True(wait.MoveNext());

        busEvent.Invoke(3, "eggs");
        Assert.False(wait.MoveNext());
        Assert.Equal((3, "eggs"), (wait.Payload0, wait.Payload1));

        // An instruction that has been released stays usable. Resetting makes it wait for the next
        // invocation, and MoveNext is true again until that comes.
        wait.ResetEventListener();
        Assert.True(wait.MoveNext());
        busEvent.Invoke(4, "more");
        Assert.False(wait.MoveNext());
    }

    [Fact]
    public void A_throttled_event_drops_what_comes_too_soon()
    {
        using var frames = new Frames();
        var busEvent = new ThrottledBusEvent<string>(1f);
        busEvent.Connect(_heard.Add);
        // Invoking through the base type must be throttled too, so the loop below uses this
        // reference.
        BusEvent<string> plain = busEvent;

        double now = 0;
        foreach (var time in new[] { 0.5, 5, 5.5, 6, 6.5, 7.25 })
        {
            // Advances the clock by the difference, so that it stands at the listed time when the
            // event is invoked.
            frames.Run(time - now);
            now = time;
            plain.Invoke($"{time}");
        }

        // With a gap of one second, 5.5 is dropped after 5, but 6 passes because exactly one
        // second is enough. 6.5 is dropped again and 7.25 passes. The one at 0.5 is too early even
        // though nothing was heard before it.
        Assert.Equal(["5", "6", "7.25"], _heard);
    }

    private void A() => _heard.Add("A");

    private void B() => _heard.Add("B");

    private void C() => _heard.Add("C");
}
