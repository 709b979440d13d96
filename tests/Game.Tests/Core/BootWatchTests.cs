/*
 * Checks that BootWatch names a chain step that has kept the start waiting longer than its
 * patience, and stops naming it once the answer has come. Nothing here runs by itself: the local
 * Run method moves the clock, the chain and the watch forward together.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Core.Chains;

namespace Kelvar.Game.Tests.Core;

public sealed class BootWatchTests : IDisposable
{
    private readonly Frames _frames = new();

    public void Dispose() => _frames.Dispose();

    [Fact]
    public void A_step_that_does_not_answer_is_named_until_it_does()
    {
        var answer = new BusEvent();
        var chain = new Chain("All", 1f)
        {
            new AsyncChain("Both", 0.5f)
            {
                // This step waits for the same event as Login, but the watch has to name Login,
                // the step that asks for it directly.
                new EnumeratorChainStep("Wait", 0.5f, Follow(answer)),
                new EventChainStep("Login", 0.5f).WaitForEvent(answer),
            },
            new DelayedChainStep("Rest", 0.5f, 100f),
        };
        chain.EnterStep();
        var watch = new BootWatch(chain);

        Run(BootWatch.Patience - 1);
        Assert.Null(watch.WaitingFor);
        Run(2);
        Assert.Equal("Login", watch.WaitingFor);

        answer.Invoke();
        // This run outlasts the patience again, but the delayed step that follows must not be
        // named.
        Run(BootWatch.Patience + 2);
        Assert.Null(watch.WaitingFor);

        void Run(float seconds)
        {
            for (var time = 0f; time < seconds; time += 0.1f)
            {
                // Time moves first, then the chain, and the watch last, so that it judges the
                // state the chain has reached in this frame.
                _frames.Run(0.1);
                chain.Update(0.1f);
                watch.Update();
            }
        }
    }

    private static IEnumerator Follow(BusEvent busEvent)
    {
        yield return null;
        var wait = busEvent.GetYieldInstruction();
        while (wait.KeepWaiting)
        {
            yield return null;
        }
    }
}
