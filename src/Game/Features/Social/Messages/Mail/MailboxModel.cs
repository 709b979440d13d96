using Ombrel.Brimlo;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The player's mails, in the order of showing.</summary>
public sealed class MailboxModel(IMailbox mailbox) : IDisposable
{
    /// <summary>The list may have got new mails.</summary>
    public event Action? OnMailUpdated;

    public List<MailboxItemModelBase> Mails { get; } = [];

    /// <summary>Those that are unread or still hold a gift.</summary>
    public int NotificationCount { get; private set; }

    public int UnreadCount => Mails.Count(static mail => mail.IsValid() && mail.Status == MessageStatus.Unread);

    /// <summary>Grows whenever mails are claimed or put away, so that a list which this has overtaken can be told.</summary>
    public int Changes { get; set; }

    /// <summary>Mails that are known already stay as they are, with their pictures.</summary>
    public void UpdateMailsFromServer(
        List<InGameMessage> messages, List<ScheduledEvent> resourceMailEvents, GameServerMap pendingResourceMailData, GameServerMap pendingAcknowledgementMailData)
    {
        UpdateMailsFromPirro(messages);
        UpdateResourcesMails(resourceMailEvents);
        UpdatePendingResourceMail(pendingResourceMailData);
        UpdatePendingAcknowledgementMail(pendingAcknowledgementMailData);
        UpdateFacebookMail();
        UpdateSupportMail();
    }

    /// <summary>They left the list when the player claimed them. One that was fetched before the claim got through has brought them back.</summary>
    public void TakeOut(List<string> claimed)
    {
        Changes++;
        Mails.RemoveAll(mail => claimed.Contains(mail.MailId));
    }

    public void UpdatePendingResourceMail(GameServerMap map) => Replace(MailboxItemType.PendingResources, map, mailbox.CreatePendingResourceMail);

    public void UpdatePendingAcknowledgementMail(GameServerMap map) =>
        Replace(MailboxItemType.PendingAcknowledgement, map, mailbox.CreatePendingAcknowledgementMail);

    public void UpdateFacebookMail() => KeepOne(
        MailboxItemType.Facebook,
        SocialManager.Services.GetFacebookService().IsValid && !SocialUtil.IsFacebookLinked && SocialUtil.AreAgeGatesOff,
        mailbox.CreateFacebookMail);

    public void UpdateSupportMail() => KeepOne(MailboxItemType.Support, ApplicationFacade.GetModel<HelpshiftModel>().SupportNotifCount > 0, mailbox.CreateSupportMail);

    /// <summary>A letter that the map doesn't name stays consumed, as it was built.</summary>
    public void UpdateMailStatus(GameServerMap statusMap)
    {
        Mails.ForEach(mail => mail.Status = statusMap.StatusOf(mail.MailId, mail.Status));
        Mails.RemoveAll(static mail => !mail.IsValid());
        RefreshNotifications();
        OnMailUpdated?.Invoke();
    }

    public MailboxItemModelBase? GetMailFromId(string mailId) => Mails.Find(mail => mail.MailId == mailId);

    public void RefreshNotifications() =>
        NotificationCount = Mails.Count(static mail => mail.IsValid() && (mail.Status == MessageStatus.Unread || mail.CanBeClaimed()));

    /// <summary>The oldest.</summary>
    public MailboxItemModelBase? GetFirstUnseenMail() => Mails.Where(static mail => mail.Status == MessageStatus.Unread).MinBy(static mail => mail.DateSent);

    public void Dispose() => Mails.Clear();

    private void UpdateMailsFromPirro(List<InGameMessage> messages)
    {
        var fresh = messages.ToList();
        Mails.RemoveAll(mail => mail is PirroMailboxItemModelBase letter && fresh.RemoveAll(message => message.MsgId == letter.PirroMailId) == 0);
        fresh.ForEach(message => mailbox.CreatePirroMail(Mails, message));
    }

    private void UpdateResourcesMails(List<ScheduledEvent> events)
    {
        var fresh = events.ToList();
        Mails.RemoveAll(mail => mail.Type == MailboxItemType.ResourceEvent
            && fresh.RemoveAll(live => string.Equals(live.Name, mail.MailId, StringComparison.OrdinalIgnoreCase)) == 0);
        fresh.ForEach(live => mailbox.CreateResourceMail(Mails, live));
    }

    private void Replace(MailboxItemType type, GameServerMap map, Action<List<MailboxItemModelBase>, string, GameServerMap> create)
    {
        Mails.RemoveAll(mail => mail.Type == type);
        foreach (var (mailId, value) in map)
        {
            if (value is GameServerMap data)
            {
                create(Mails, mailId, data);
            }
        }

        mailbox.SortMail(Mails);
    }

    private void KeepOne(MailboxItemType type, bool isWanted, Action<List<MailboxItemModelBase>> create)
    {
        if (!isWanted)
        {
            Mails.RemoveAll(mail => mail.Type == type);
        }
        else if (!Mails.Exists(mail => mail.Type == type))
        {
            create(Mails);
            mailbox.SortMail(Mails);
            OnMailUpdated?.Invoke();
        }
    }
}
