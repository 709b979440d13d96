using Ombrel.Brimlo;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the live events of a time, which are the same for everybody.</summary>
internal sealed class LiveEventsHandler : CommandHandler<BrimloEventFilterRequest, BrimloEventFilterResponse>
{
    /// <summary>The calendar has no end, and neither would an answer have.</summary>
    private static readonly long Horizon = (long)TimeSpan.FromDays(370).TotalMilliseconds;

    protected override BrimloEventFilterResponse Handle(BrimloEventFilterRequest request, Session session)
    {
        var now = session.World.Now;
        var (from, to) = (Math.Max(request.DateStart, now - Horizon), Math.Min(request.DateEnd, now + Horizon));
        return new() { Events = from > to ? [] : [.. session.World.Content.Game.Calendar.Between(from, to).Select(Schedules.ToScheduled)] };
    }
}
