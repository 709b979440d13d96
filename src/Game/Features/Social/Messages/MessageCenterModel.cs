namespace Kelvar;

/// <summary>Joins mail, news and interstitials.</summary>
public sealed class MessageCenterModel(MailboxModel mailboxModel, NewsModel newsModel, InterstitialModel interstitialModel) : IDisposable
{
    public MailboxModel MailboxModel { get; } = mailboxModel;

    public NewsModel NewsModel { get; } = newsModel;

    public InterstitialModel InterstitialModel { get; } = interstitialModel;

    /// <summary>Whether the message centre or the interstitials are on screen.</summary>
    public bool MessageCenterDisplayed { get; set; }

    /// <summary>Makes the next opening begin with the news.</summary>
    public bool OpenNewsOverride { get; set; }

    public IEnumerable<IIllustrated> Illustrated =>
    [
        .. MailboxModel.Mails,
        .. NewsModel.NewsItems.Select(static item => item.NewsEvent),
        .. InterstitialModel.AllInterstitialItems.Select(static item => item.InterstitialEvent),
    ];

    /// <summary>What has come that the player hasn't looked at. Gifts that he has left there are none of it.</summary>
    public int UnreadCount => MailboxModel.UnreadCount + NewsModel.NotificationCount;

    public int GetNotificationsCount() => NewsModel.NotificationCount + MailboxModel.NotificationCount;

    public void RefreshNotifications()
    {
        NewsModel.RefreshNotifications();
        MailboxModel.RefreshNotifications();
    }

    /// <summary>The mailbox comes first when it alone has something new, or something that has waited longer, or where there are no news at all.</summary>
    public bool OpenNewsOnFirstOpen()
    {
        (var wanted, OpenNewsOverride) = (OpenNewsOverride, false);
        if (!wanted && NewsModel.NewsItems.Count == 0 && MailboxModel.NotificationCount > 0)
        {
            return false;
        }

        return wanted
            || MailboxModel.GetFirstUnseenMail() is not { } mail
            || (NewsModel.GetFirstUnseenNews() is { } news && mail.DateSent > news.NewsEvent.Actual.UtcBeginAt.ToUnixTimeMilliseconds());
    }

    public void Dispose()
    {
    }
}
