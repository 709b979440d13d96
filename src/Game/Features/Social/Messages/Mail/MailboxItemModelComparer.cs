namespace Kelvar;

/// <summary>The mails that the game makes come first, kind by kind, and within a kind the newest.</summary>
public sealed class MailboxItemModelComparer : IComparer<MailboxItemModelBase>
{
    public int Compare(MailboxItemModelBase? x, MailboxItemModelBase? y) =>
        Rank(y!).CompareTo(Rank(x!)) is var order and not 0 ? order : string.CompareOrdinal(x!.MailId, y!.MailId);

    private static (MailboxItemType, long) Rank(MailboxItemModelBase mail) => (mail.Type >= MailboxItemType.PendingResources ? mail.Type : 0, mail.DateSent);
}
