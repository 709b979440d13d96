using Ombrel.Brimlo;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the live events of a time, which are the same for everybody who has reached their level.</summary>
internal sealed class LiveEventsHandler : PlayerCommandHandler<BrimloEventFilterRequest, BrimloEventFilterResponse>
{
    /// <summary>The calendar has no end, and neither would an answer have.</summary>
    private static readonly long Horizon = (long)TimeSpan.FromDays(370).TotalMilliseconds;

    protected override BrimloEventFilterResponse Handle(BrimloEventFilterRequest request, Player player)
    {
        var (from, to) = (Math.Max(request.DateStart, player.Now - Horizon), Math.Min(request.DateEnd, player.Now + Horizon));
        var events = from > to ? [] : player.Content.Calendar.Between(from, to).Where(live => live.Entry.MinLevel <= player.PlayerLevel && !player.Quests.EarlyAccess.KeepsBack(live));
        return new() { Events = [.. events.Select(Schedules.ToScheduled)] };
    }
}
