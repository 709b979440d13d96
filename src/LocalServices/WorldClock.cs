using Kelvar.LocalServices.Storage;

namespace Kelvar.LocalServices;

/// <summary>
/// The machine's clock, except that it never goes back. All that a player waits for is reckoned from a moment that has been: when somebody
/// sets the machine's clock back, this one goes on from the latest time that it has told, until the machine's has caught up.
/// </summary>
public sealed class WorldClock : TimeProvider
{
    private readonly TimeProvider _machine;
    private readonly SharedState _shared;
    private readonly Lock _lock = new();
    private DateTimeOffset _latest;
    private TimeSpan _lead;

    public WorldClock(TimeProvider machine, SharedState shared)
    {
        (_machine, _shared) = (machine, shared);
        var memory = shared.Read<ClockMemory>();
        (_latest, _lead) = (memory.Latest, memory.Lead);
    }

    public override long TimestampFrequency => _machine.TimestampFrequency;

    public override TimeZoneInfo LocalTimeZone => _machine.LocalTimeZone;

    public override DateTimeOffset GetUtcNow()
    {
        lock (_lock)
        {
            var now = _machine.GetUtcNow();
            if (now >= _latest)
            {
                // Else every clock that is set back and put right again would drive the world further ahead.
                _lead = TimeSpan.Zero;
                return _latest = now;
            }

            now += _lead;
            if (now < _latest)
            {
                _lead += _latest - now;
                now = _latest;
            }

            return _latest = now;
        }
    }

    /// <summary>Makes the clock tell no time before this one.</summary>
    public void GoOnFrom(DateTimeOffset time)
    {
        lock (_lock)
        {
            _latest = time > _latest ? time : _latest;
        }
    }

    public override long GetTimestamp() => _machine.GetTimestamp();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        _machine.CreateTimer(callback, state, dueTime, period);

    /// <summary>Keeps the time for the next start, as a part of the running work.</summary>
    public void Remember()
    {
        var memory = _shared.Open<ClockMemory>();
        (memory.Latest, memory.Lead) = (GetUtcNow(), _lead);
    }
}

/// <summary>What is kept of the world's clock while the services are off. A world without it goes by the machine's.</summary>
public sealed class ClockMemory
{
    public DateTimeOffset Latest { get; set; }

    /// <summary>How far the world's clock is ahead of the machine's.</summary>
    public TimeSpan Lead { get; set; }
}

/// <summary>Somebody may pull the plug at any moment, so the time is kept every minute.</summary>
internal sealed class ClockKeeper : IDueWork
{
    public long? CatchUp(ServiceWorld world)
    {
        world.Clock.Remember();
        return world.Now + TimeSpan.MillisecondsPerMinute;
    }
}
