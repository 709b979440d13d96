using Ombrel.Brimlo;

namespace Kelvar;

/// <summary>What an event that no server has scheduled is known by.</summary>
public sealed class BrimloTrackingInfo : IScheduleTrackingInfo
{
    public string TrackingId { get; init; } = "";

    public long Revision { get; init; }

    public string? TemporalName { get; init; }
}
