using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;

namespace Kelvar;

/// <summary>A letter of the server. It counts as consumed until its stored status is known.</summary>
public abstract class PirroMailboxItemModelBase : MailboxItemModelBase
{
    /// <param name="message">The letter.</param>
    /// <param name="type">Its kind.</param>
    /// <param name="requiredTexts">Keys without which it is invalid.</param>
    protected PirroMailboxItemModelBase(InGameMessage message, MailboxItemType type, params string[] requiredTexts)
    {
        var content = Content = message.Content ?? new();
        Type = type;
        PirroMailId = message.MsgId;
        DateSent = message.DatePosted;
        ExpirationTime = message.DateExpires;
        (MailId, Asset) = (content.Text("mailid") ?? $"{message.MsgId}", content.Text("img") ?? "");
        (Title, Message) = (content.Text("title") ?? "", content.Text("message") ?? "");
        ExcludeCoppa = (bool.TryParse(content.Text("cop"), out var excludes) && excludes) || content.Number("cop") > 0;
        IsContentValid = requiredTexts.Concat(["title", "message"]).All(key => content.Text(key) != null) && (!ExcludeCoppa || SocialUtil.AreAgeGatesOff);
    }

    /// <summary>The server's id of the message.</summary>
    public long PirroMailId { get; }

    public bool ExcludeCoppa { get; }

    protected Map Content { get; }

    /// <summary>A letter that brings nothing is there to be read.</summary>
    public override bool NeedToOpenMailPopup() => !MailGivesResources();
}
