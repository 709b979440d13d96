using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>A letter that is only read.</summary>
public sealed class NoActionMailItemModel(InGameMessage message) : PirroMailboxItemModelBase(message, MailboxItemType.NoAction);

/// <summary>A letter that leads to a page.</summary>
public sealed class GoToUrlMailItemModel(InGameMessage message) : PirroMailboxItemModelBase(message, MailboxItemType.GoToUrl, "param")
{
    public string? UrlRedirect => Content.Text("param");
}

/// <summary>A letter that leads to the shop.</summary>
public sealed class GoToStoreMailItemModel(InGameMessage message) : PirroMailboxItemModelBase(message, MailboxItemType.GoToStore);

/// <summary>A letter that leads to the draws.</summary>
public sealed class GoToSpecialOfferMailItemModel(InGameMessage message) : PirroMailboxItemModelBase(message, MailboxItemType.GoToSpecialOffer);
