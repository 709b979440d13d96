/*
 * Copies a live event into an unread mail that can be claimed, with its texts localized and its
 * times turned into Unix milliseconds.
 */
using Social;

namespace Kelvar;

/// <summary>The gift of a live event.</summary>
public sealed class ResourceEventMailItemModel : MailboxItemModelBase
{
    public ResourceEventMailItemModel(ResourceMailEvent live)
    {
        Type = MailboxItemType.ResourceEvent;
        MailId = live.TrackingId;
        Asset = live.CdnImagePath;
        Status = MessageStatus.Unread;
        Title = Localization.Get(live.TitleLocalizationId);
        Message = Localization.Get(live.DescriptionLocalizationId);
        RewardNameId = live.RewardId;
        DateSent = live.Actual.UtcBeginAt.ToUnixTimeMilliseconds();
        // When EndIn gives null, the event's own end date is passed over and Never is stored
        // instead.
        ExpirationTime = live.Actual.EndIn() == null ? Never : live.Actual.UtcEndAt.ToUnixTimeMilliseconds();
    }

    public string RewardNameId { get; }

    public override bool CanBeClaimed() => true;
}
