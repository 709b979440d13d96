using Ombrel.Brimlo;

namespace Kelvar;

/// <summary>When an event runs that no server has scheduled: it lasts for a while from its begin on.</summary>
public sealed class BrimloScheduledTimeDetail(DateTimeOffset begin, TimeSpan duration) : IScheduleTimeDetail
{
    public long Start { get; } = begin.ToUnixTimeMilliseconds();

    public long End { get; } = (begin + duration).ToUnixTimeMilliseconds();

    public long AdjustedStart => Start;

    public long AdjustedEnd => End;

    public long? Acquired => null;

    public long? SpinUp => null;

    public long? Decay => null;
}
