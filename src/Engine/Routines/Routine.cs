using System.Collections;

namespace Kelvar.Engine;

/// <summary>
/// A running routine: an iterator that the engine steps once a frame and that says by each yielded value what it waits for.
/// It can itself be yielded, to wait for its end.
/// </summary>
public sealed class Routine : Waitable
{
    private readonly Stack<IEnumerator> _steps = new();
    private AsyncOperation? _operation;
    private double _resumeAt;
    private int _lastFrame;
    private bool _stepping;

    internal Routine(IEnumerator steps, Component? owner)
    {
        Owner = owner;
        _steps.Push(steps);
    }

    public bool IsRunning { get; private set; } = true;

    public override bool KeepWaiting => IsRunning;

    internal Component? Owner { get; }

    internal bool WaitsForEndOfFrame { get; private set; }

    private string Name => Owner?.ToString() ?? "the stage";

    /// <summary>Ends the routine where it stands; its <c>finally</c> blocks run.</summary>
    public void Stop()
    {
        IsRunning = false;
        if (!_stepping)
        {
            Unwind();
        }
    }

    internal void StepInFrame()
    {
        if (!WaitsForEndOfFrame && _lastFrame != FrameTime.FrameCount
            && FrameTime.GameTime >= _resumeAt && _operation is not { IsDone: false })
        {
            Step();
        }
    }

    internal void Step()
    {
        _lastFrame = FrameTime.FrameCount;
        WaitsForEndOfFrame = false;
        _operation = null;
        _stepping = true;
        try
        {
            while (IsRunning && Advance())
            {
            }
        }
        catch (Exception error)
        {
            IsRunning = false;
            Stage.Current.Report($"A routine of {Name} failed", error);
        }

        _stepping = false;
        if (!IsRunning)
        {
            Unwind();
        }
    }

    /// <summary>One step of the innermost iterator. True when the next one follows within this frame.</summary>
    private bool Advance()
    {
        var innermost = _steps.Peek();
        if (!innermost.MoveNext())
        {
            (_steps.Pop() as IDisposable)?.Dispose();
            return IsRunning &= _steps.Count > 0;
        }

        switch (innermost.Current)
        {
            case IEnumerator nested:
                _steps.Push(nested);
                return true;
            case WaitForSeconds wait:
                _resumeAt = FrameTime.GameTime + wait.Seconds;
                return false;
            case WaitForEndOfFrame:
                WaitsForEndOfFrame = true;
                return false;
            case AsyncOperation operation:
                _operation = operation;
                return operation.IsDone;
            default:
                return false;
        }
    }

    private void Unwind()
    {
        while (_steps.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Stage.Current.Report($"The clean-up of a routine of {Name} failed", error);
            }
        }
    }
}
