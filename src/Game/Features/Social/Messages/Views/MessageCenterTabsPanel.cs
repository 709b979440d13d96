/*
 * Hands each count to the badge of its tab and remembers nothing, so MessageCenterView calls it
 * again after changes.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The counts on the message centre's tabs.</summary>
public sealed partial class MessageCenterTabsPanel : Component
{
    [Authored] private ListTab _newsTab;
    [Authored] private ListTab _mailTab;

    public void UpdateNotifications(int newsNotifCount, int mailNotifCount)
    {
        _newsTab.Badge.ShowCounts(newsNotifCount);
        _mailTab.Badge.ShowCounts(mailNotifCount);
    }
}
