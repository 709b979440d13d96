using System.Collections;

namespace Zodireru.Toolbox;

/// <summary>
/// A promise driven by a routine that is stepped once a frame, whatever it yields; a float it yields is the progress.
/// The routine's end fulfils the promise, an error of it fails the promise with the error's message.
/// </summary>
public class EnumeratorPromise : Promise<object?, string>
{
    private readonly IEnumerator? _enumerator;
    private readonly FrameStep _frameStep;

    public EnumeratorPromise(IEnumerator? enumerator, bool autoMoveNext)
    {
        _enumerator = enumerator;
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

        Fulfill(null);
        return false;
    }

    public bool MoveNext()
    {
        if (IsDone || _enumerator == null)
        {
            return false;
        }

        try
        {
            if (!_enumerator.MoveNext())
            {
                return false;
            }

            if (_enumerator.Current is float progress)
            {
                Progress = progress;
            }

            return true;
        }
        catch (Exception error)
        {
            Fail(error.Message);
            return false;
        }
    }

    protected override void FinalizeProcessing()
    {
        _frameStep.Leave();
        base.FinalizeProcessing();
    }
}
