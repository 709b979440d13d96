/*
 * Checks two helpers for asynchronous code: ConfigureAwait with a chosen scheduler, and a mutex
 * that serves its waiters first come, first served.
 */
using Ombrel.Tasks;

namespace Kelvar.Platform.Tests.Core;

public sealed class AwaitingTests
{
    [Fact]
    public async Task Awaiting_goes_on_where_the_caller_says()
    {
        var scheduler = new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler;

        // The task is already complete, so an ordinary await would simply go on in place; force
        // makes it move to the scheduler.
        await Task.CompletedTask.ConfigureAwait(scheduler, force: true);
        Assert.Same(scheduler, TaskScheduler.Current);

        var failure = new AggregateException(new InvalidDataException(), new IOException());
        var work = Task.WhenAll(failure.InnerExceptions.Select(Task.FromException));
        // Of the two failures, await throws the first one itself and not an AggregateException.
        await Assert.ThrowsAsync<InvalidDataException>(async () => await work.ConfigureAwait(scheduler, force: false));
    }

    [Fact]
    public void A_mutex_is_granted_in_the_order_of_asking()
    {
        var mutex = new AsynchronousMutex();
        var first = mutex.AcquireAsync();
        var second = mutex.AcquireAsync();
        var third = mutex.AcquireAsync();
        Assert.True(first.IsCompleted && !second.IsCompleted);

        mutex.Release();
        Assert.True(second.IsCompleted && !third.IsCompleted);
        mutex.Release();
        Assert.True(third.IsCompleted);
        mutex.Release();
        // Three grants have been given back, so nothing is left to release.
        Assert.Throws<InvalidOperationException>(mutex.Release);
    }
}
