using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Tells the analytics which messages were seen, pressed and claimed. Whoever hears of it gives the lists back to their pool.</summary>
internal static class MessageAnalytics
{
    private static AnalyticsEventBus Events => ApplicationFacade.GetEventBus<AnalyticsEventBus>();

    public static void SendViewEvent(NotifType type, IEnumerable<string> ids)
    {
        if (ids.Any())
        {
            Events.NotificationsViews.Invoke(type, ListPool.GetCopy(ids));
        }
    }

    public static void SendClickEvent(NotifType type, string id) => Events.NotificationsClicks.Invoke(type, id);

    public static void SendClaimEvent(IEnumerable<string> mailIds, bool isClaimAll) =>
        Events.NotificationsClaim.Invoke(NotifType.quillet_mail, ListPool.GetCopy(mailIds), isClaimAll);
}
