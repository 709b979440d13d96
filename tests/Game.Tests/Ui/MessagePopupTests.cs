/*
 * Shows mails of different kinds in the message popup and checks its buttons, its texts and its
 * countdown. A test opens a TestMail through the navigation manager, lets the popup settle, and
 * then reads the labels of the current popup or taps one of its buttons. What a button did is read
 * from the mail's story, and whether the popup is still the current one from the model.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class MessagePopupTests : IDisposable
{
    private readonly TestNavigation _game = new();
    private readonly TestInterstitials _world;

    public MessagePopupTests() => _world = new(_game);

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>
    /// Collected anew at each use, so Texts follows the countdown. A popup has to be open, or there
    /// is nothing to search.
    /// </summary>
    private List<Label> Labels => [.. _game.Model.CurrentPopup!.GetComponentsInChildren<Label>()];

    private IEnumerable<string> Texts => Labels.Select(label => label.Text);

    public void Dispose()
    {
        // The world was built on the game, so it goes first.
        _world.Dispose();
        _game.Dispose();
    }

    [Theory]
    [InlineData(MailboxItemType.NoAction, "Delete", "deleted", false)]
    [InlineData(MailboxItemType.GoToUrl, "Delete", "deleted", false)]
    [InlineData(MailboxItemType.GoToUrl, "Take me there", "pressed", true)]
    [InlineData(MailboxItemType.GoToStore, "Take me there", "pressed", false)]
    [InlineData(MailboxItemType.PendingAcknowledgement, "Delete", "pressed", true)]
    [InlineData(MailboxItemType.GiveRunes, "Collect", "pressed", false)]
    [InlineData(MailboxItemType.GiveRunes, "On its way", "", true, MessageStatus.Claiming)]
    public void The_buttons_of_a_mail_do_what_its_kind_calls_for(
        MailboxItemType type, string button, string story, bool staysOpen, MessageStatus status = MessageStatus.Unread)
    {
        var mail = new TestMail { Type = type, Status = status };
        Open(mail);

        // Buttons are tapped by object name but known here by their text, so the button around the
        // label is renamed first. Single also makes the test fail if two labels bear the same
        // text.
        Labels.Single(label => label.Text == button).GetComponentInParent<Button>()!.GameObject.Name = "wanted";
        _game.Stage.Tap("wanted");
        _game.Settle();

        Assert.Equal((story, staysOpen), (string.Join(' ', mail.Story), _game.Model.CurrentPopup != null));
    }

    [Fact]
    public void A_mail_counts_down_to_its_end_and_leaves_nothing_to_the_next()
    {
        // Three days back gives "3d ago". The end lies 5000 ms ahead, so the six seconds run below
        // pass it and turn the time left into "Over".
        Open(new TestMail { Type = MailboxItemType.GiveRunes, DateSent = Now - (3 * TimeModel.DaysToMsLong), ExpirationTime = Now + 5000 });
        Assert.Contains("3d ago", Texts);
        Assert.Contains(Texts, text => text.EndsWith(" left", StringComparison.Ordinal));

        _game.Stage.Run(seconds: 6);
        Assert.Contains("Over", Texts);

        _game.Manager.BackOut();
        _game.Settle();
        Open(new TestMail { Type = MailboxItemType.GoToUrl, Title = "Title", Message = "Message" });
        // The complete list is compared, so an age or a countdown left over from the mail before
        // would show up as one text too many.
        Assert.Equal(["Delete", "Message", "Take me there", "Title"], Texts.Order());
    }

    [Fact]
    public void No_letter_is_older_than_the_player_is_here()
    {
        // The account is 30 hours old and the mail 72. The age shown is limited to that of the
        // account, and 30 hours hold one whole day, hence "1d ago".
        ApplicationFacade.GetModel<AccountModel>().UpdateData(new() { CreationTime = FrameTime.Provider.GetUtcNow().AddHours(-30).ToUnixTimeMilliseconds() });
        Open(new TestMail { Type = MailboxItemType.GiveRunes, DateSent = Now - (3 * TimeModel.DaysToMsLong) });
        Assert.Contains("1d ago", Texts);
    }

    private void Open(TestMail mail)
    {
        mail.Show(_game.Manager);
        _game.Settle();
    }
}
