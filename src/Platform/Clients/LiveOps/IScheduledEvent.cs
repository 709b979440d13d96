using OmbrelNet.GameServer;

namespace Ombrel.Brimlo;

/// <summary>One occurrence of a live event, as the schedule describes it.</summary>
public interface IScheduledEvent : IScheduleEventPayload, IScheduleTimeDetail, IScheduleTrackingInfo;

/// <summary>What happens.</summary>
public interface IScheduleEventPayload
{
    string Name { get; }

    /// <summary>Names the class of the event.</summary>
    Guid Type { get; }

    GameServerMap? Data { get; }
}

/// <summary>When it happens, in Unix milliseconds.</summary>
public interface IScheduleTimeDetail
{
    long Start { get; }

    long End { get; }

    long AdjustedStart { get; }

    long AdjustedEnd { get; }

    long? Acquired { get; }

    long? SpinUp { get; }

    long? Decay { get; }
}

/// <summary>Which campaign it belongs to.</summary>
public interface IScheduleTrackingInfo
{
    string TrackingId { get; }

    long Revision { get; }

    string? TemporalName { get; }
}
