namespace Zodireru.Toolbox;

/// <summary>
/// Steps a promise once a frame until it is done. It looks for itself whether that is so, because a promise that joins and
/// settles within one pass of the frame event can't leave it yet.
/// </summary>
internal sealed class FrameStep
{
    private readonly PromiseBase _promise;
    private readonly Action _step;
    private readonly Action _run;

    public FrameStep(PromiseBase promise, Action step)
    {
        _promise = promise;
        _step = step;
        _run = Run;
    }

    public void Join() => RuntimeHook.OnUpdate += _run;

    public void Leave() => RuntimeHook.OnUpdate -= _run;

    private void Run()
    {
        if (_promise.IsDone)
        {
            Leave();
        }
        else
        {
            _step();
        }
    }
}
