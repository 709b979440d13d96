/*
 * Keeps the list of news and the number of unread ones. UpdateNewsFromServer merges in the
 * scheduled events and sorts, then UpdateNewsStatus applies the stored statuses, drops what is no
 * longer valid and counts.
 */
using Ombrel.Brimlo;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>The news that are for the player, in the order of showing.</summary>
public sealed class NewsModel : IDisposable
{
    private readonly NewsItemModelComparer _comparer = new();

    public List<NewsItemModel> NewsItems { get; } = [];

    /// <summary>
    /// A stored count, which stays as it was after a status changes until RefreshNotifications
    /// runs.
    /// </summary>
    public int NotificationCount { get; private set; }

    private IEnumerable<NewsItemModel> Unread => NewsItems.Where(static item => item.Status == MessageStatus.Unread);

    public void UpdateNewsFromServer(List<ScheduledEvent> events)
    {
        ScheduledMessages.Merge(NewsItems, events, static item => item.NewsEvent, static live => new NewsItemModel(live));
        NewsItems.Sort(_comparer);
    }

    public void UpdateNewsStatus(GameServerMap statusMap)
    {
        NewsItems.ForEach(item => item.Status = statusMap.StatusOfNews(item.NewsEvent.TrackingId, item.Status));
        // Removal comes before the count, so news that are dropped while unread don't show up in
        // the badge.
        RemoveInvalidNews();
        RefreshNotifications();
    }

    public void RemoveInvalidNews() => NewsItems.RemoveAll(static item => !item.IsValid());

    public void RefreshNotifications() => NotificationCount = Unread.Count();

    /// <summary>The newest.</summary>
    public NewsItemModel? GetFirstUnseenNews() => Unread.MaxBy(static item => item.NewsEvent.Actual.UtcBeginAt);

    public void Dispose() => NewsItems.Clear();
}
