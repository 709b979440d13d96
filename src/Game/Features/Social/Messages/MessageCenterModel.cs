using Kelvar.Engine;

namespace Kelvar;

/// <summary>Joins mail, news and interstitials, and knows which of their pictures are missing.</summary>
public sealed class MessageCenterModel(MailboxModel mailboxModel, NewsModel newsModel, InterstitialModel interstitialModel) : IDisposable
{
    public MailboxModel MailboxModel { get; } = mailboxModel;

    public NewsModel NewsModel { get; } = newsModel;

    public InterstitialModel InterstitialModel { get; } = interstitialModel;

    /// <summary>Whether the message centre or the interstitials are on screen.</summary>
    public bool MessageCenterDisplayed { get; set; }

    /// <summary>Makes the next opening begin with the news.</summary>
    public bool OpenNewsOverride { get; set; }

    private IEnumerable<IIllustrated> Illustrated =>
    [
        .. MailboxModel.Mails,
        .. NewsModel.NewsItems.Select(static item => item.NewsEvent),
        .. InterstitialModel.AllInterstitialItems.Select(static item => item.InterstitialEvent),
    ];

    public int GetNotificationsCount() => NewsModel.NotificationCount + MailboxModel.NotificationCount;

    public void RefreshNotifications()
    {
        NewsModel.RefreshNotifications();
        MailboxModel.RefreshNotifications();
    }

    /// <summary>The mailbox comes first when it alone has something new, or something that has waited longer.</summary>
    public bool OpenNewsOnFirstOpen()
    {
        (var wanted, OpenNewsOverride) = (OpenNewsOverride, false);
        return wanted
            || MailboxModel.GetFirstUnseenMail() is not { } mail
            || (NewsModel.GetFirstUnseenNews() is { } news && mail.DateSent > news.NewsEvent.Actual.UtcBeginAt.ToUnixTimeMilliseconds());
    }

    /// <summary>Files are known by their name alone, so of several with the same name only the first is asked for.</summary>
    public MixedFormatImagePaths GetImagesToDownload()
    {
        var images = new MixedFormatImagePaths();
        foreach (var message in Illustrated.Where(static message => message is { DownloadedSprite: null, ImagePath.Length: > 0 })
                     .DistinctBy(static message => Path.GetFileName(message.ImagePath)))
        {
            images.Add(message.ImagePath, isPartialPath: message is MailboxItemModelBase);
        }

        return images;
    }

    public void UpdateDownloadedImage(string asset, Sprite? sprite)
    {
        foreach (var message in Illustrated.Where(message => Path.GetFileNameWithoutExtension(message.ImagePath) == Path.GetFileNameWithoutExtension(asset)))
        {
            message.DownloadedSprite = sprite;
        }
    }

    public void Dispose()
    {
    }
}
