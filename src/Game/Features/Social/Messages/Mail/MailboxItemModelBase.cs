using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>What every mail has. Times are Unix milliseconds.</summary>
public class MailboxItemModelBase : IIllustrated
{
    /// <summary>Stands for a date that the mail doesn't have.</summary>
    public const long Never = long.MaxValue;

    /// <summary>The list shows no more of a message than this.</summary>
    public const int TrimMessage = 80;

    /// <summary>The player is done with the mail.</summary>
    public event Action<MailboxItemModelBase>? OnConsumeMailEvent;

    public string MailId { get; init; } = "";

    public MailboxItemType Type { get; init; }

    public string Title { get; init; } = "";

    public string Message { get; init; } = "";

    /// <summary>The path of its picture on the content server, if it has one.</summary>
    public string Asset { get; init; } = "";

    public Sprite? DownloadedSprite { get; set; }

    public long DateSent { get; init; } = Never;

    public long ExpirationTime { get; init; } = Never;

    public MessageStatus Status { get; set; }

    public bool IsShort => Message.Length < TrimMessage;

    string IIllustrated.ImagePath => Asset;

    protected bool IsContentValid { get; init; } = true;

    /// <summary>Whether it counts until it is claimed, and is claimed with all the others.</summary>
    public virtual bool MailGivesResources() => false;

    /// <summary>Whether its action is to take what it brings.</summary>
    public virtual bool CanBeClaimed() => MailGivesResources();

    public virtual bool NeedToOpenMailPopup() => false;

    public bool IsValid() => Status != MessageStatus.Consumed && ExpirationTime >= SocialUtil.Now && IsContentValid;

    public void MarkMailAsSeen()
    {
        if (Status is not (MessageStatus.Read or MessageStatus.Consumed))
        {
            Status = MessageStatus.Read;
            SocialManager.Instance.GetEventBus<MessageCenterEventBus>().RefreshNotifications.Invoke();
        }
    }

    public void DeleteMessage()
    {
        Status = MessageStatus.Consumed;
        OnConsumeMailEvent?.Invoke(this);
    }
}
