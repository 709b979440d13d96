/*
 * Gets a promise from the factory on entering and then polls it in each update, copying its
 * progress. Finish judges the outcome of a promise that is done: it completes the step or sets the
 * retry flag, which makes the next update start a new promise.
 */
using Zodireru.Toolbox;

namespace Kelvar.Core.Chains;

/// <summary>Waits for a promise. When it fails and may not, the factory is asked for a new one, again and again.</summary>
public sealed class PromiseChainStep(string name, float weight, bool canFail, Func<PromiseBase?> promiseFunc)
    : ChainStep(name, weight)
{
    private PromiseBase? _promise;
    private bool _retry;

    public override void EnterStep()
    {
        base.EnterStep();
        StartPromise();
    }

    public override void Update(float deltaTime)
    {
        Progress = _promise!.Progress;
        if (_retry)
        {
            StartPromise();
        }
        else if (_promise.IsDone)
        {
            Finish(_promise.CurrentState);
        }
    }

    private void StartPromise()
    {
        _retry = false;
        _promise = promiseFunc();
        // Completing on null also protects Update, which reads the promise unchecked but is called
        // by the chains only while the step is in progress.
        if (_promise is null or { IsDone: true })
        {
            Complete();
            return;
        }

        CurrentState = ChainStepState.InProgress;
        Progress = 0f;
    }

    private void Finish(PromiseBase.State outcome)
    {
        if (outcome == PromiseBase.State.Failed && !canFail)
        {
            // Left to the next update, so that repeated failures cost one attempt per frame
            // instead of looping within one.
            _retry = true;
        }
        else
        {
            Complete();
        }
    }
}
