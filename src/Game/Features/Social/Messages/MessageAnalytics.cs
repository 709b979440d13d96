using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Tells the analytics which messages were seen, pressed and claimed.</summary>
internal static class MessageAnalytics
{
    private static AnalyticsEventBus Events => ApplicationFacade.GetEventBus<AnalyticsEventBus>();

    public static void SendViewEvent(NotifType type, IEnumerable<string> ids)
    {
        using var list = ListPool.GetCopy(ids);
        if (list.Count > 0)
        {
            Events.NotificationsViews.Invoke(type, list);
        }
    }

    public static void SendClickEvent(NotifType type, string id) => Events.NotificationsClicks.Invoke(type, id);

    public static void SendClaimEvent(IEnumerable<string> mailIds, bool isClaimAll)
    {
        using var list = ListPool.GetCopy(mailIds);
        Events.NotificationsClaim.Invoke(NotifType.quillet_mail, list, isClaimAll);
    }
}
