using Kelvar.Engine;

namespace Kelvar;

/// <summary>A countdown in game time that its owner updates once a frame.</summary>
public sealed class ChronoTrigger
{
    private float _remaingTime;
    private float _duration;
    private bool _pause;
    private bool _loop;
    private Action? _endCallback;

    public void SetTimer(float duration, Action? endCallback, bool start, bool loop)
    {
        _duration = duration;
        _endCallback = endCallback;
        if (start)
        {
            Start(loop);
        }
        else
        {
            _remaingTime = 0f;
        }
    }

    public void Start(bool loop)
    {
        _loop = loop;
        _remaingTime = _duration;
    }

    public void Stop()
    {
        _remaingTime = 0f;
        _loop = false;
    }

    public void Pause() => _pause = true;

    public void Continue() => _pause = false;

    public void Update()
    {
        if (_remaingTime <= 0f || _pause)
        {
            return;
        }

        _remaingTime -= FrameTime.DeltaTime;
        if (_remaingTime > 0f)
        {
            return;
        }

        // The callback comes first, so that it may restart the countdown itself.
        _endCallback?.Invoke();
        if (_loop)
        {
            _remaingTime = _duration;
        }
    }
}
