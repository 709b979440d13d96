using Kelvar.Data;
using Ombrel.Brimlo;
using OmbrelNet.Framework;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Reads the live events that come with the mail.</summary>
internal static class ScheduledMessages
{
    /// <summary>None for one that is damaged or of another kind.</summary>
    public static T? Read<T>(ScheduledEvent scheduled)
        where T : BrimloEvent => BrimloHelper.FromScheduledEvent(scheduled, ApplicationFacade.GetService<IBrimloTimeProvider>()!) as T;

    /// <summary>Drops the items whose events are no longer sent, and adds one for each new event that is valid. The others stay as they are.</summary>
    public static void Merge<TItem, TEvent>(List<TItem> items, List<ScheduledEvent> events, Func<TItem, TEvent> eventOf, Func<TEvent, TItem> create)
        where TEvent : BrimloEvent, ISelfValidating
    {
        var fresh = events.ToList();
        items.RemoveAll(item => fresh.RemoveAll(live => live.Name == eventOf(item).TrackingId) == 0);
        items.AddRange(fresh.Select(Read<TEvent>).OfType<TEvent>().Where(static live => live.IsValid(live.TemporalName)).Select(create));
    }

    /// <summary>Whether the player is old enough, and of a level, to be shown something.</summary>
    public static bool IsForPlayer(bool excludesCoppa, int minLevel, int maxLevel) => (!excludesCoppa || SocialUtil.AreAgeGatesOff)
        && SocialUtil.ValidateOnlineOptionCompare(ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel(), minLevel, maxLevel);
}
