/*
 * Stands in for a mail in popup tests and writes into Story, in order, when it is consumed and
 * when its popup reports a press.
 */
using Kelvar.Navigation;

namespace Kelvar.Game.Tests.Ui;

/// <summary>A mail that tells what its popup has done with it.</summary>
internal sealed class TestMail : MailboxItemModelBase
{
    public TestMail() => OnConsumeMailEvent += _ => Story.Add("deleted");

    public List<string> Story { get; } = [];

    public override bool MailGivesResources() => Type == MailboxItemType.GiveRunes;

    public void Show(KelvarNavigationManager navigation)
    {
        navigation.ShowPopup<MessagePopupHandler>(out var popup);
        // The handler exists only once ShowPopup has handed it out, so its parameters follow right
        // after.
        popup.OnCreatedParameters = new() { MessageItemPanelImplementation = new MessageCenterPanelsImplementation(), MailboxItemModel = this, OnMailboxItemPressed = (_, _) => Story.Add("pressed") };
    }
}
