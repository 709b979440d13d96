using Kelvar.Engine;

namespace Kelvar;

/// <summary>What every mail has. Times are Unix milliseconds.</summary>
public class MailboxItemModelBase
{
    /// <summary>Stands for a date that the mail doesn't have.</summary>
    public const long Never = long.MaxValue;

    /// <summary>The player is done with the mail.</summary>
    public event Action<MailboxItemModelBase>? OnConsumeMailEvent;

    public string MailId { get; init; } = "";

    public MailboxItemType Type { get; init; }

    public string Title { get; init; } = "";

    public string Message { get; init; } = "";

    /// <summary>None until the picture has arrived, and for a mail without one.</summary>
    public Sprite? DownloadedSprite { get; set; }

    public long DateSent { get; init; } = Never;

    public long ExpirationTime { get; init; } = Never;

    public MessageStatus Status { get; set; }

    public virtual bool MailGivesResources() => false;

    public void DeleteMessage()
    {
        Status = MessageStatus.Consumed;
        OnConsumeMailEvent?.Invoke(this);
    }
}
