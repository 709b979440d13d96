using Kelvar.Core;
using Social;

namespace Kelvar;

/// <summary>What happens to mail and news.</summary>
public sealed class MessageCenterEventBus : SocialEventBus
{
    /// <summary>Payload: how many mails and news wait.</summary>
    public readonly BusEvent<int> NotificationsChanged = new();

    public readonly BusEvent RefreshNotifications = new();
    public readonly BusEvent ConsumeAllMail = new();
    public readonly BusEvent UpdateFacebookMail = new();
    public readonly BusEvent UpdateSupportMail = new();

    /// <summary>A fetch has ended, well or not.</summary>
    public readonly BusEvent MessageCenterUpdated = new();
}
