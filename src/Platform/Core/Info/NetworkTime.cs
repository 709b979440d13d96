using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Goes on from the last time that the server told, by a clock that nobody can set: changing the machine's date changes
/// nothing.
/// </summary>
public sealed class NetworkTime(TimeProvider clock) : INetworkTime, INetworkTimeUpdater
{
    // One object, so that readers on other threads never see half an update.
    private volatile Reading? _last;

    public DateTimeOffset? Current => _last is { } last ? last.ServerTime + (MonotonicTime.Read(clock) - last.TakenAt) : null;

    public DateTimeOffset GetCurrentOrDefault() => Current ?? clock.GetUtcNow();

    public void Update(DateTimeOffset? time) =>
        _last = time is { } serverTime ? new Reading(serverTime, MonotonicTime.Read(clock)) : null;

    private sealed record Reading(DateTimeOffset ServerTime, MonotonicTime TakenAt);
}
