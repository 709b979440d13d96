using Social;

namespace Kelvar;

/// <summary>Offers to link the account. It never counts as new.</summary>
public sealed class FacebookMailItemModel : MailboxItemModelBase
{
    public FacebookMailItemModel()
    {
        Type = MailboxItemType.Facebook;
        MailId = "Facebook";
        Status = MessageStatus.Read;
        (Title, Message) = (Localization.Get(MessageCenterLocalizationKey.FacebookMailTitle), Localization.Get(MessageCenterLocalizationKey.FacebookMailDescription));
    }
}
