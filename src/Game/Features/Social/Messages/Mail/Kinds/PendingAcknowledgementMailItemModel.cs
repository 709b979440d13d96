using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>What the server has stored of a note to the player. Its texts are keys.</summary>
public class PendingAcknowledgementMailData(GameServerMap data)
{
    public long ExpirationDate { get; } = data.Number("end_date") ?? 0;

    public long SentDate { get; } = data.Number("sent_date") ?? 0;

    public string? Title { get; } = data.Text("title");

    public string? Message { get; } = data.Text("msg");
}

/// <summary>A note of the game's rules that only wants to be read.</summary>
public sealed class PendingAcknowledgementMailItemModel : MailboxItemModelBase
{
    public PendingAcknowledgementMailItemModel(string mailId, PendingAcknowledgementMailData data)
    {
        Type = MailboxItemType.PendingAcknowledgement;
        MailId = mailId;
        Status = MessageStatus.Unread;
        DateSent = data.SentDate;
        ExpirationTime = data.ExpirationDate;
        Title = MailContent.Localize(data.Title, MessageCenterLocalizationKey.DeepLinkMailClaimTitle);
        Message = MailContent.Localize(data.Message, MessageCenterLocalizationKey.DeepLinkMailClaimDescription);
    }

    /// <summary>Its action throws it away, which a tap on the list shall not.</summary>
    public override bool NeedToOpenMailPopup() => true;
}
