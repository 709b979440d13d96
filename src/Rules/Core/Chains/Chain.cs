/*
 * Keeps an index to the current step and, in each update, advances from there until a step stays
 * unfinished. AdvanceStep takes a step from entering to leaving and tells whether the next may
 * begin. Once the index has passed the last step, UpdateProgress completes the chain, which
 * without steps happens in the first update.
 */
namespace Kelvar.Core.Chains;

/// <summary>Runs its steps one after another; those that complete at once let the next begin in the same frame.</summary>
public sealed class Chain(string name, float weight) : ChainBase(name, weight)
{
    private int _currentStepIndex;

    private protected override string Kind => "Sequential Chain";

    public override void Update(float deltaTime)
    {
        if (IsCompleted)
        {
            return;
        }

        // Each step reached in this frame gets the full delta time, not just what its predecessor
        // left over.
        while (_currentStepIndex < Steps.Count && AdvanceStep(Steps[_currentStepIndex], deltaTime))
        {
            _currentStepIndex++;
        }

        UpdateProgress(_currentStepIndex >= Steps.Count);
    }

    public override float GetSelfTime() => TotalTime - Steps.Sum(static step => step.TotalTime);

    private static bool AdvanceStep(ChainStep step, float deltaTime)
    {
        if (step.CurrentState == ChainStepState.Waiting)
        {
            step.EnterStep();
        }

        if (step.CurrentState == ChainStepState.InProgress)
        {
            step.Update(deltaTime);
        }

        if (step.CurrentState != ChainStepState.Completed)
        {
            return false;
        }

        step.LeaveStep();
        return true;
    }
}
