/*
 * Feeds the mailbox model's own list to the paging of the base class, and takes the handler for
 * taps from Parameters, so Initialize has to run before the rest is used.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The list of mails.</summary>
public sealed partial class MailboxPanel : MessagePanelBase
{
    [Authored] private Button _claimAllButton;

    private List<MailboxItemModelBase> Mails => Parameters.MessageCenterModel.MailboxModel.Mails;

    public override void ShowPanel()
    {
        InitializeMessages<MailboxItemModelBase, MailboxItemPanel>(Mails, InitializeMailboxItemPanel);
        InitializeNoMessage(Mails.Count > 0, MessageCenterLocalizationKey.EmptyMails);
        RefreshClaimAll();
    }

    /// <summary>
    /// One valid mail with resources is enough; an empty list hides the button.
    /// </summary>
    public void RefreshClaimAll() => _claimAllButton.GameObject.Active = Mails.Exists(static mail => mail.MailGivesResources() && mail.IsValid());

    public IEnumerable<string> GetMailIds() => Mails.Select(static mail => mail.MailId);

    /// <summary>
    /// Goes through the whole list, including mails on pages that the player hasn't loaded.
    /// </summary>
    public void MarkMailsAsSeen() => Mails.ForEach(static mail => mail.MarkMailAsSeen());

    private void InitializeMailboxItemPanel(MailboxItemPanel panel, MailboxItemModelBase mail) =>
        panel.InitializeView(mail, Parameters.MessageItemPanelImplementation, Parameters.OnMailboxItemPressed);
}
