namespace Kelvar;

/// <summary>What the screen of the message centre is opened with. The flag of the two callbacks says that the press was in a popup.</summary>
public sealed record MessageParameters(
    IMessageItemPanel MessageItemPanelImplementation,
    MessageCenterModel MessageCenterModel,
    Action<MailboxItemModelBase, bool> OnMailboxItemPressed,
    Action<NewsItemModel, bool> OnNewsItemPressed,
    Action LoadPictures);
