namespace Ombrel.Brimlo;

/// <content>When an event runs.</content>
public abstract partial class BrimloEvent
{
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
