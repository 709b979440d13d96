using Microsoft.Extensions.Time.Testing;

namespace Kelvar.Tests;

/// <summary>The clock of a test's machine. Whoever sets it changes the date and the hour; what has been measured before and what waits goes on.</summary>
public sealed class TestClock : FakeTimeProvider
{
    private TimeSpan _setBy;

    /// <param name="change">Backward when it is negative.</param>
    public void Set(TimeSpan change) => _setBy += change;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + _setBy;

    public override long GetTimestamp() => base.GetTimestamp() - _setBy.Ticks;
}
