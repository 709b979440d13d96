using Ombrel.Brimlo;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>What the mailbox leaves to the game: the kinds of mail, their order and their actions. What can't be read makes no mail.</summary>
public interface IMailbox
{
    /// <summary>For the game to call after a claim. The flag asks for the badges to be counted anew.</summary>
    Action<bool>? RemoveInvalidMails { get; set; }

    void TriggerMailboxItemAction(MailboxItemModelBase mail);

    /// <summary>Claims the mails that were marked as consumed for it.</summary>
    void ConsumeAllMail();

    void ConsumeMail(MailboxItemModelBase mail);

    void SortMail(List<MailboxItemModelBase> mails);

    void CreateFacebookMail(List<MailboxItemModelBase> mails);

    void CreatePirroMail(List<MailboxItemModelBase> mails, InGameMessage message);

    void CreatePendingResourceMail(List<MailboxItemModelBase> mails, string mailId, GameServerMap data);

    void CreatePendingAcknowledgementMail(List<MailboxItemModelBase> mails, string mailId, GameServerMap data);

    void CreateResourceMail(List<MailboxItemModelBase> mails, ScheduledEvent scheduledEvent);

    void CreateSupportMail(List<MailboxItemModelBase> mails);

    void OnMailCreated();

    void OnMailDisposed();
}
