/*
 * Checks the queue of work for the main thread: Post adds work, RunPosted carries out what was
 * waiting when it began.
 */
namespace Kelvar.Engine.Tests;

public sealed class MainThreadContextTests
{
    [Fact]
    public void Work_posted_while_running_waits_for_the_next_frame()
    {
        var context = new MainThreadContext();
        var order = new List<int>();
        context.Post(_ =>
        {
            order.Add(1);
            // Posted from within a run, so 3 has to wait for the second RunPosted.
            context.Post(_ => order.Add(3), null);
        }, null);
        context.Post(_ => order.Add(2), null);

        context.RunPosted();
        Assert.Equal([1, 2], order);

        context.RunPosted();
        Assert.Equal([1, 2, 3], order);
    }

    [Fact]
    public void Failing_work_loses_none_of_the_work_after_it()
    {
        var context = new MainThreadContext();
        var ran = false;
        context.Post(_ => throw new InvalidOperationException("broken"), null);
        context.Post(_ => ran = true, null);

        Assert.Throws<InvalidOperationException>(context.RunPosted);
        // The second call picks up what the exception may have left in the queue.
        context.RunPosted();

        Assert.True(ran);
    }
}
