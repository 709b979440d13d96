using Microsoft.Extensions.Time.Testing;

namespace Kelvar.Tests;

/// <summary>The clock of a test's machine. Whoever sets it changes the date and the hour; what has been measured before and what waits goes on.</summary>
public sealed class TestClock : FakeTimeProvider
{
    private TimeSpan _setBy;
    private TimeSpan _slept;

    /// <summary>A sleep looks the same on systems that don't count its time, such as Linux.</summary>
    /// <param name="change">Backward when it is negative.</param>
    public void Set(TimeSpan change) => _setBy += change;

    /// <summary>As on systems that count the time which the machine sleeps through, except for what waits.</summary>
    public void Sleep(TimeSpan time) => _slept += time;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + _setBy + _slept;

    public override long GetTimestamp() => base.GetTimestamp() - _setBy.Ticks;
}
