/*
 * Advances all unfinished steps in each update, so it lasts about as long as its slowest step.
 * AdvanceStep enters, updates and leaves a step, and the count of completed ones tells
 * UpdateProgress whether the chain is done. Without steps it completes in its first update.
 */
namespace Kelvar.Core.Chains;

/// <summary>Runs all its steps at once.</summary>
public sealed class AsyncChain(string name, float weight) : ChainBase(name, weight)
{
    private protected override string Kind => "Parallel Chain";

    public override void Update(float deltaTime)
    {
        if (IsCompleted)
        {
            return;
        }

        var completed = 0;
        for (var i = 0; i < Steps.Count; i++)
        {
            AdvanceStep(Steps[i], deltaTime);
            completed += Steps[i].CurrentState == ChainStepState.Completed ? 1 : 0;
        }

        UpdateProgress(completed == Steps.Count);
    }

    /// <summary>
    /// Steps overlap, so only the longest counts: steps of 2 and 3 seconds in a chain of 3.5 leave
    /// 0.5.
    /// </summary>
    public override float GetSelfTime() => TotalTime - Steps.Select(static step => step.TotalTime).DefaultIfEmpty().Max();

    private static void AdvanceStep(ChainStep step, float deltaTime)
    {
        // A completed step has been left already; leaving it again would overwrite its exit time.
        if (step.CurrentState == ChainStepState.Completed)
        {
            return;
        }

        if (step.CurrentState == ChainStepState.Waiting)
        {
            step.EnterStep();
        }

        if (step.CurrentState == ChainStepState.InProgress)
        {
            step.Update(deltaTime);
        }

        if (step.CurrentState == ChainStepState.Completed)
        {
            step.LeaveStep();
        }
    }
}
