using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Rings when the nearest of many deadlines has come. Deadlines mostly move away before they are reached, so a later one
/// leaves the timer alone and is looked at when it fires.
/// </summary>
internal sealed class Alarm : IDisposable
{
    private static readonly TimeSpan ShortestWait = TimeSpan.FromMilliseconds(1);

    private readonly Lock _lock = new();
    private readonly TimeProvider _clock;
    private readonly ITimer _timer;
    private readonly Action _ring;
    private MonotonicTime? _set;

    public Alarm(TimeProvider clock, Action ring)
    {
        _clock = clock;
        _ring = ring;
        _timer = clock.CreateTimer(_ => Fire(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public void Set(MonotonicTime deadline)
    {
        lock (_lock)
        {
            if (_set is not { } set || deadline < set)
            {
                _set = deadline;
                var wait = deadline - MonotonicTime.Read(_clock);
                _timer.Change(wait < ShortestWait ? ShortestWait : wait, Timeout.InfiniteTimeSpan);
            }
        }
    }

    public void Dispose() => _timer.Dispose();

    private void Fire()
    {
        lock (_lock)
        {
            _set = null;
        }

        _ring();
    }
}
