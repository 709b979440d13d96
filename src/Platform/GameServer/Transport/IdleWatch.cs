using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Measures how long a connection has been silent and tells its handler.</summary>
internal sealed class IdleWatch(TimeProvider clock)
{
    private MonotonicTime _lastActivity;
    private ConnectionIdleHandler? _handler;

    public ConnectionIdleHandler? Handler
    {
        get => _handler;
        set
        {
            _handler = value;
            Touch();
        }
    }

    public TimeSpan TimeLeft => _lastActivity + _handler!.Delay - MonotonicTime.Read(clock);

    public void Touch() => _lastActivity = MonotonicTime.Read(clock);

    public bool AppliesTo(SocketEvent events) => _handler != null && _handler.Filter?.Invoke(events) != false;

    /// <summary>Tells the handler when the silence has lasted long enough.</summary>
    public void Check()
    {
        if (_handler != null && TimeLeft <= TimeSpan.Zero)
        {
            Touch();
            _handler.Invoke();
        }
    }
}
