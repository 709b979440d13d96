using Social;

namespace Kelvar;

/// <summary>Offers to link the account. It never counts as new.</summary>
public sealed class FacebookMailItemModel : MailboxItemModelBase
{
    public FacebookMailItemModel()
    {
        (Type, MailId, Status) = (MailboxItemType.Facebook, "Facebook", MessageStatus.Read);
        (Title, Message) = (Localization.Get(MessageCenterLocalizationKey.FacebookMailTitle), Localization.Get(MessageCenterLocalizationKey.FacebookMailDescription));
    }
}
