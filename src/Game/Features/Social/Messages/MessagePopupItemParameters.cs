namespace Kelvar;

/// <summary>The one mail or piece of news that a popup shows. The flag of the callbacks says that it was pressed in the popup.</summary>
public sealed record MessagePopupItemParameters
{
    public required IMessageItemPanel MessageItemPanelImplementation { get; init; }

    public MailboxItemModelBase? MailboxItemModel { get; init; }

    public NewsItemModel? NewsItemModel { get; init; }

    public Action<MailboxItemModelBase, bool>? OnMailboxItemPressed { get; init; }

    public Action<NewsItemModel, bool>? OnNewsItemPressed { get; init; }
}
