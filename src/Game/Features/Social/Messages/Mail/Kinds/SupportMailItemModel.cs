using Social;

namespace Kelvar;

/// <summary>Tells that the support desk has answered, and leads there.</summary>
public sealed class SupportMailItemModel : MailboxItemModelBase
{
    public SupportMailItemModel()
    {
        (Type, MailId, Status) = (MailboxItemType.Support, "Support", MessageStatus.Unread);
        (Title, Message) = (Localization.Get(MessageCenterLocalizationKey.SupportMailTitle), Localization.Get(MessageCenterLocalizationKey.SupportMailDescription));
    }
}
