namespace Zodireru.Toolbox;

/// <summary>
/// A promise over several promises, checked once a frame: fulfilled when all are done, its progress their average. A failed
/// one fails it too, unless it may; a cancelled one always does.
/// </summary>
public class AggregatePromise : Promise<object?, string>
{
    private readonly List<PromiseBase> _promises;
    private readonly bool _canFail;
    private readonly FrameStep _frameStep;

    /// <summary>Keeps the list itself and removes the absent entries from it.</summary>
    public AggregatePromise(List<PromiseBase?> promises, bool canFail)
    {
        promises.RemoveAll(static promise => promise == null);
        _promises = promises!;
        _canFail = canFail;
        _frameStep = new FrameStep(this, Process);
        Process();
        if (!IsDone)
        {
            _frameStep.Join();
        }
    }

    public void Process()
    {
        if (!IsDone && CheckPromises())
        {
            Fulfill(null);
        }
    }

    public override void Cancel()
    {
        foreach (var promise in _promises)
        {
            promise.Cancel();
        }

        base.Cancel();
    }

    protected override void FinalizeProcessing()
    {
        _frameStep.Leave();
        base.FinalizeProcessing();
    }

    private bool CheckPromises()
    {
        var allDone = true;
        var progress = 0f;
        foreach (var promise in _promises)
        {
            if (promise.IsDone && FailureOf(promise) is { } failure)
            {
                Fail(failure, promise.FailStack ?? Environment.StackTrace);
                return false;
            }

            allDone &= promise.IsDone;
            progress += Math.Clamp(promise.Progress, 0f, 1f);
        }

        if (_promises.Count > 0)
        {
            Progress = progress / _promises.Count;
        }

        return allDone;
    }

    private string? FailureOf(PromiseBase promise) => promise.CurrentState switch
    {
        State.Fulfilled => null,
        State.Failed => _canFail ? null : "One of the aggregated promises failed",
        State.Cancelled => "One of the aggregated promises was cancelled",
        _ => "One of the aggregated promises is in an unknown state",
    };
}
