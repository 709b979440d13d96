using Ombrel.LiveOps.Serialization;

namespace Ombrel.Brimlo;

/// <summary>
/// Something that the live-operations team has scheduled. Each kind is a class with a <see cref="TemplateTypeAttribute"/>, whose
/// members with a wire name are filled from the schedule's payload.
/// </summary>
[SerializableTemplate]
public abstract class BrimloEvent
{
    public string Name { get; set; } = "";

    /// <summary>The time as it was scheduled.</summary>
    public TimeTable Global { get; set; }

    /// <summary>The time that holds for this player.</summary>
    public TimeTable Actual { get; set; }

    public DateTimeOffset? Acquired { get; set; }

    public TimeSpan? SpinUp { get; set; }

    public TimeSpan? Decay { get; set; }

    public string TrackingId { get; set; } = "";

    public long Revision { get; set; }

    /// <summary>The name of the campaign or experiment.</summary>
    public string? TemporalName { get; set; }

    public abstract string GetDescription();

    public void SetTrackingInfo(IScheduleTrackingInfo info)
    {
        TrackingId = info.TrackingId;
        Revision = info.Revision;
        TemporalName = info.TemporalName;
    }

    public void SetTimeTables(IScheduleTimeDetail detail, IBrimloTimeProvider timeProvider)
    {
        Global = new TimeTable(detail.Start, detail.End, timeProvider);
        Actual = detail is { AdjustedStart: 0, AdjustedEnd: 0 } ? Global : new TimeTable(detail.AdjustedStart, detail.AdjustedEnd, timeProvider);
        Acquired = detail.Acquired is { } acquired ? DateTimeOffset.FromUnixTimeMilliseconds(acquired) : Acquired;
        SpinUp = detail.SpinUp is { } spinUp ? TimeSpan.FromMilliseconds(spinUp) : SpinUp;
        Decay = detail.Decay is { } decay ? TimeSpan.FromMilliseconds(decay) : Decay;
    }

    /// <summary>A stretch of time that includes its begin, but not its end. It asks the clock anew for each answer.</summary>
    public readonly struct TimeTable(long start, long end, IBrimloTimeProvider timeProvider)
    {
        public static readonly long MaxValidTimestamp = DateTimeOffset.MaxValue.ToUnixTimeMilliseconds();

        public DateTimeOffset UtcBeginAt { get; } = DateTimeOffset.FromUnixTimeMilliseconds(start);

        public DateTimeOffset UtcEndAt { get; } = DateTimeOffset.FromUnixTimeMilliseconds(Math.Min(end, MaxValidTimestamp));

        /// <summary>Zero when there is no end.</summary>
        public TimeSpan Duration { get; } = TimeSpan.FromMilliseconds(checked(end - start));

        public bool IsActive() => Covers(Elapsed());

        /// <summary>Negative before the begin.</summary>
        public TimeSpan Elapsed() => timeProvider.GetCurrentTime() - UtcBeginAt;

        /// <summary>Zero while it runs, negative once it is over.</summary>
        public TimeSpan BeginIn() => Elapsed() is var elapsed && Covers(elapsed) ? TimeSpan.Zero : -elapsed;

        /// <summary>None when there is no end, zero once it is over.</summary>
        public TimeSpan? EndIn() => Duration == TimeSpan.Zero ? null : TimeSpan.FromTicks(Math.Max(0, (Duration - Elapsed()).Ticks));

        private bool Covers(TimeSpan elapsed) => elapsed >= TimeSpan.Zero && (Duration == TimeSpan.Zero || elapsed < Duration);
    }
}
