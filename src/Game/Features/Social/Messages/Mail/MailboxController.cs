/*
 * Links the mailbox model, the event buses and the game's IMailbox. Bus events and consumed mails
 * arrive here, change the model or go to the game, and mostly end in Update, which renews the
 * badges and then the view. A pressed mail takes another path, to its popup or straight to its
 * action.
 */
using Kelvar.Core;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Leads a pressed mail to its popup or its action, and takes those out of the list that are done with.</summary>
public sealed class MailboxController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly MailboxModel _model;
    private readonly MessageCenterEventBus _events;
    private readonly MessageCenterViewEventBus _viewEvents;
    private readonly IMailbox _mailbox;

    public MailboxController(MailboxModel model, MessageCenterEventBus events, MessageCenterViewEventBus viewEvents, IMailbox mailboxImplementation)
    {
        _model = model;
        _events = events;
        _viewEvents = viewEvents;
        _mailbox = mailboxImplementation;
        model.OnMailUpdated += OnMailRead;
        _connections.Connect(events.ConsumeAllMail, ConsumeAllMail);
        _connections.Connect(events.UpdateFacebookMail, () => Update(model.UpdateFacebookMail));
        _connections.Connect(events.UpdateSupportMail, () => Update(model.UpdateSupportMail));
        _mailbox.RemoveInvalidMails += RemoveInvalidMails;
        // Called last, when the handlers above are already in place.
        _mailbox.OnMailCreated();
    }

    public void TriggerMailboxItemAction(MailboxItemModelBase mail, bool inPopup)
    {
        // From the list, only a short mail that needs no popup acts at once. A
        // PendingAcknowledgementMailItemModel therefore opens its popup from there, and its action
        // runs only with inPopup set.
        if (inPopup || (mail.IsShort && !mail.NeedToOpenMailPopup()))
        {
            _mailbox.TriggerMailboxItemAction(mail);
        }
        else
        {
            _viewEvents.ShowMailPopup.Invoke(mail);
        }
    }

    public void RemoveInvalidMails(bool refreshNotifications)
    {
        _model.Mails.RemoveAll(static mail => !mail.IsValid());
        if (refreshNotifications)
        {
            _events.RefreshNotifications.Invoke();
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        _mailbox.OnMailDisposed();
    }

    private void ConsumeAllMail()
    {
        // The marks have to be set first, because the game claims the mails that are marked as
        // consumed.
        _model.Mails.FindAll(static mail => mail.CanBeClaimed()).ForEach(static mail => mail.Status = MessageStatus.Consumed);
        _mailbox.ConsumeAllMail();
        // False, because Update itself refreshes the notifications afterwards; true would do it
        // twice.
        Update(() => RemoveInvalidMails(refreshNotifications: false));
    }

    private void ConsumeMail(MailboxItemModelBase mail)
    {
        _mailbox.ConsumeMail(mail);
        Update(() => RemoveInvalidMails(refreshNotifications: false));
    }

    private void Update(Action change)
    {
        change();
        _events.RefreshNotifications.Invoke();
        _viewEvents.RefreshMessageCenter.Invoke(true);
    }

    private void OnMailRead()
    {
        foreach (var mail in _model.Mails)
        {
            // Removing a handler that isn't there does nothing, so this leaves one subscription
            // per mail however often the model updates. Without it, a mail that stays in the list
            // would be consumed several times over.
            mail.OnConsumeMailEvent -= ConsumeMail;
            mail.OnConsumeMailEvent += ConsumeMail;
        }
    }
}
