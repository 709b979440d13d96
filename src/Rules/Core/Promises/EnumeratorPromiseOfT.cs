using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>
/// A promise driven by a routine that is stepped once a frame. A payload it yields fulfils the promise, a fail reason fails
/// it, a float is its progress; errors of the routine go on to whoever steps it.
/// </summary>
public class EnumeratorPromise<TPayload, TFailReason> : Promise<TPayload, TFailReason>
    where TPayload : class
    where TFailReason : class
{
    private readonly IEnumerator? _enumerator;
    private readonly bool _succeedOnExit;
    private readonly FrameStep _frameStep;

    public EnumeratorPromise(IEnumerator? enumerator, bool autoMoveNext, bool succeedOnExit)
    {
        if (typeof(TPayload) == typeof(TFailReason))
        {
            Log.Warning("Both types of the promise are the same, any yield from the enumerator will be considered a fulfillment");
        }

        _enumerator = enumerator;
        _succeedOnExit = succeedOnExit;
        _frameStep = new FrameStep(this, () => Process());
        if (autoMoveNext)
        {
            StartProcessing();
        }
    }

    /// <summary>Takes the first step now and, when the routine goes on, one step a frame.</summary>
    public void StartProcessing()
    {
        if (_enumerator != null && Process())
        {
            _frameStep.Join();
        }
    }

    /// <summary>Takes one step and tells whether the routine goes on.</summary>
    public bool Process()
    {
        if (MoveNext())
        {
            return true;
        }

        if (!IsDone)
        {
            EndWithoutOutcome();
        }

        return false;
    }

    public bool MoveNext()
    {
        if (IsDone || _enumerator == null || !_enumerator.MoveNext())
        {
            return false;
        }

        switch (_enumerator.Current)
        {
            case TPayload payload:
                Fulfill(payload);
                return false;
            case TFailReason failReason:
                Fail(failReason);
                return false;
            case float progress:
                Progress = progress;
                break;
        }

        return true;
    }

    protected override void FinalizeProcessing()
    {
        _frameStep.Leave();
        base.FinalizeProcessing();
    }

    private void EndWithoutOutcome()
    {
        if (_succeedOnExit)
        {
            Fulfill(null!);
            return;
        }

        Settle(static () => throw new PromiseException("Promise has finished executing but was never fulfilled, failed, or cancelled"));
    }
}
