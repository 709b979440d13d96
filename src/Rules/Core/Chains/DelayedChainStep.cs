/*
 * Adds up the delta times of its updates and completes once the sum exceeds the delay.
 */
namespace Kelvar.Core.Chains;

/// <summary>Waits for seconds of game time.</summary>
public sealed class DelayedChainStep(string name, float weight, float delay) : ChainStep(name, weight)
{
    private float _totalElapsedTime;

    public override void EnterStep()
    {
        base.EnterStep();
        CurrentState = ChainStepState.InProgress;
        Progress = 0f;
    }

    public override void Update(float deltaTime)
    {
        _totalElapsedTime += deltaTime;
        // The comparison is strict: with a delay of 2, an elapsed time of exactly 2 shows full
        // progress but completes only in a later update.
        if (delay < _totalElapsedTime)
        {
            Complete();
        }
        else
        {
            Progress = _totalElapsedTime / delay;
        }
    }
}
