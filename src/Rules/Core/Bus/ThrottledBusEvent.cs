using Kelvar.Engine;

namespace Kelvar.Core;

/// <summary>A bus event that drops invocations coming sooner than a delay, in real seconds, after the last accepted one.</summary>
public sealed class ThrottledBusEvent(float throttleDelay) : BusEvent
{
    private Throttle _throttle = new(throttleDelay);

    public override void Invoke()
    {
        if (_throttle.Accepts())
        {
            base.Invoke();
        }
    }
}

/// <summary>A <see cref="ThrottledBusEvent"/> with a payload; that of a dropped invocation is lost.</summary>
public sealed class ThrottledBusEvent<T0>(float throttleDelay) : BusEvent<T0>
{
    private Throttle _throttle = new(throttleDelay);

    public override void Invoke(T0 payload0)
    {
        if (_throttle.Accepts())
        {
            base.Invoke(payload0);
        }
    }
}

internal struct Throttle(float throttleDelay)
{
    private readonly float _throttleDelay = throttleDelay;
    private float _lastInvoke;

    public bool Accepts()
    {
        if ((float)FrameTime.RealtimeSinceStartup < _lastInvoke + _throttleDelay)
        {
            return false;
        }

        _lastInvoke = (float)FrameTime.RealtimeSinceStartup;
        return true;
    }
}
