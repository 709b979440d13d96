using System.Collections;
using Ombrel.Brimlo;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Brimlo.Pirro1;

/// <summary>Asks the game server for live events. Its routines add those that can be read to a list, and never fail.</summary>
[Service(typeof(ActiveEventFetcher))]
[method: Inject]
public sealed class ActiveEventFetcher(IGameServer gameServer, IBrimloTimeProvider timeProvider)
{
    /// <param name="failed">Runs when no answer came, which the list alone doesn't tell.</param>
    public IEnumerator GetActiveEvents(List<BrimloEvent> events, Action? failed = null)
    {
        var now = timeProvider.GetCurrentTime();
        return GetActiveEventsForDateRange(now, now, events, failed);
    }

    public IEnumerator GetActiveEventsForDateRange(DateTimeOffset utcFrom, DateTimeOffset utcTo, List<BrimloEvent> events, Action? failed = null)
    {
        var sending = gameServer.SendWithIErrorAsync(
            new BrimloEventFilterRequest { DateStart = utcFrom.ToUnixTimeMilliseconds(), DateEnd = utcTo.ToUnixTimeMilliseconds() });
        while (!sending.IsCompleted)
        {
            yield return null;
        }

        if (sending.Result is ({ } answer, null))
        {
            events.AddRange(answer.Events.Select(scheduled => BrimloHelper.FromScheduledEvent(scheduled, timeProvider)).OfType<BrimloEvent>());
        }
        else
        {
            failed?.Invoke();
        }
    }
}
