using Social;

namespace Kelvar;

/// <summary>A piece of news, and whether the player has read it.</summary>
public sealed class NewsItemModel(NewsEventV2 newsEvent)
{
    /// <summary>After that it is no news any more, however long its event runs.</summary>
    public const int DaysBeforeExpiredNews = 30;

    public NewsEventV2 NewsEvent { get; } = newsEvent;

    public NewsBrimloObjectV2 News { get; } = newsEvent.News ?? throw new ArgumentException($"The news \"{newsEvent.Name}\" has no content.", nameof(newsEvent));

    public MessageStatus Status { get; set; }

    public bool IsValid() => Status != MessageStatus.Consumed
        && NewsEvent.Actual.IsActive()
        && NewsEvent.Actual.Elapsed().Days < DaysBeforeExpiredNews
        && ScheduledMessages.IsForPlayer(News.ExcludesCoppa, News.MinLevel, News.MaxLevelOverride);

    public void MarkAsSeen()
    {
        if (Status != MessageStatus.Read)
        {
            Status = MessageStatus.Read;
            SocialManager.Instance.GetEventBus<MessageCenterEventBus>().RefreshNotifications.Invoke();
        }
    }
}

/// <summary>Pinned news first, then by their begin.</summary>
public sealed class NewsItemModelComparer : IComparer<NewsItemModel>
{
    public int Compare(NewsItemModel? x, NewsItemModel? y) =>
        Rank(x!).CompareTo(Rank(y!)) is var order and not 0 ? order : string.CompareOrdinal(x!.NewsEvent.TrackingId, y!.NewsEvent.TrackingId);

    private static (bool, DateTimeOffset) Rank(NewsItemModel item) => (!item.News.IsPinned, item.NewsEvent.Actual.UtcBeginAt);
}
