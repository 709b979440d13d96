/*
 * Opens the message popup on sample content. Mail and News each build a set of parameters, the
 * first around a SampleMail whose type, status and expiry are chosen by the page, the second
 * around a news event with a picture and a button. Page turns such a function into a PopupPage
 * that shows the handler and then gives it the parameters.
 */
using Kelvar.Engine;
using static Kelvar.Desktop.Gallery.SampleText;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popup of a mail or a piece of news, with each set of buttons.</summary>
internal static class MessagePages
{
    private const long Day = TimeModel.DaysToMsLong;

    public static readonly GalleryPage[] All =
    [
        Page("mail-reward", () => Mail(MailboxItemType.GiveRunes, expires: true)),
        Page("mail-claiming", () => Mail(MailboxItemType.GiveReward, expires: true, MessageStatus.Claiming)),
        Page("mail-link", () => Mail(MailboxItemType.GoToUrl, expires: false)),
        Page("news", News),
    ];

    private static MessagePopupItemParameters Mail(MailboxItemType type, bool expires, MessageStatus status = MessageStatus.Unread)
    {
        // Read once, so both times below rest on the same moment: sent three days ago and, if it
        // expires, 12 hours left.
        var now = FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds();
        var mail = new SampleMail
        {
            Type = type,
            Status = status,
            Title = Say("From the harbour master", "Vom Hafenmeister"),
            Message = Say(
                "The storm has kept our boats ashore for two days. Thank you for your patience, and may the wind be with you!",
                "Der Sturm hat unsere Boote zwei Tage lang an Land gehalten. Danke für deine Geduld, und allzeit guten Wind!"),
            DateSent = now - (3 * Day),
            ExpirationTime = expires ? now + (Day / 2) : MailboxItemModelBase.Never,
        };
        // One object fills both roles, so the panel and the mailbox model agree on type and
        // status.
        return new() { MessageItemPanelImplementation = mail, MailboxItemModel = mail };
    }

    /// <summary>
    /// The panel still gets a mail, here one with nothing set, and the content is in NewsItemModel.
    /// </summary>
    private static MessagePopupItemParameters News() => new()
    {
        MessageItemPanelImplementation = new SampleMail(),
        NewsItemModel = new(new NewsEventV2
        {
            News = new()
            {
                TitleLocalizationFallback = Key("The lodge is open", "Die Hütte ist offen"),
                DescriptionLocalizationFallback = Key("There is work for every dragon, great or small.", "Es gibt Arbeit für jeden Drachen, ob groß oder klein."),
                PopupButtonAction = NewsButtonActionType.GoToQuest,
            },
            DownloadedSprite = Sprites.Get("home/buildings/quest_lodge"),
            Actual = SampleInterstitial.FromNow(),
        }),
    };

    private static PopupPage Page(string name, Func<MessagePopupItemParameters> message) => new(name, navigation =>
    {
        navigation.ShowPopup<MessagePopupHandler>(out var popup);
        popup.OnCreatedParameters = message();
    });
}
