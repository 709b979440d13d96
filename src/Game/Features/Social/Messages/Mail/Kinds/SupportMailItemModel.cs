using Social;

namespace Kelvar;

/// <summary>Tells that the support desk has answered, and leads there.</summary>
public sealed class SupportMailItemModel : MailboxItemModelBase
{
    public SupportMailItemModel()
    {
        Type = MailboxItemType.Support;
        MailId = "Support";
        Status = MessageStatus.Unread;
        (Title, Message) = (Localization.Get(MessageCenterLocalizationKey.SupportMailTitle), Localization.Get(MessageCenterLocalizationKey.SupportMailDescription));
    }
}
