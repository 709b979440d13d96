using Kelvar.Core;
using Social;

namespace Kelvar;

/// <summary>The screens of mail, news and interstitials.</summary>
public sealed class MessageCenterViewEventBus : SocialEventBus
{
    public readonly BusEvent ShowMessageCenterView = new();
    public readonly BusEvent ShowInterstitials = new();
    public readonly BusEvent<NewsItemModel> ShowNewsPopup = new();
    public readonly BusEvent<MailboxItemModelBase> ShowMailPopup = new();

    /// <summary>The screen was left.</summary>
    public readonly BusEvent HideMessageCenter = new();

    /// <summary>Payload: whether the badges have changed too.</summary>
    public readonly BusEvent<bool> RefreshMessageCenter = new();
}
