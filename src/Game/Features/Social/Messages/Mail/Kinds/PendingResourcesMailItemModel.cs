/*
 * Turns the stored map of a waiting reward into a mail. PendingResourceMailData reads the loosely
 * typed values once and gives each missing or unreadable one a fallback, so the mail's constructor
 * can copy them without further checks. The constructor then builds the texts, for which the
 * reason must already be set, and judges validity by the reward type alone.
 */
using Kelvar.Data;
using OmbrelNet.GameServer;
using Social;

namespace Kelvar;

/// <summary>What the server has stored of a reward that waits.</summary>
public sealed class PendingResourceMailData(GameServerMap data) : PendingAcknowledgementMailData(data)
{
    /// <summary>
    /// A value that is missing or no number becomes Invalid, which later turns IsContentValid off.
    /// </summary>
    public RewardType RewardType { get; } = (RewardType?)data.Number("rew_type") ?? RewardType.Invalid;

    public ResourceType ResourceType { get; } = (ResourceType?)data.Number("res_type") ?? ResourceType.Invalid;

    public string? DragonGuid { get; } = data.Text("drg_guid");

    public long RewardAmount { get; } = data.Number("rew_amnt") ?? 0;

    /// <summary>
    /// Overflow has no text in ReasonKey, so a missing reason adds nothing to the title.
    /// </summary>
    public RewardSource Reason { get; } = (RewardSource?)data.Number("reason") ?? RewardSource.Overflow;
}

/// <summary>A reward that waits for the player, mostly because there was no room for it.</summary>
public sealed class PendingResourcesMailItemModel : MailboxItemModelBase
{
    public PendingResourcesMailItemModel(string mailId, PendingResourceMailData data)
    {
        Type = MailboxItemType.PendingResources;
        MailId = mailId;
        Status = MessageStatus.Unread;
        DateSent = data.SentDate;
        ExpirationTime = data.ExpirationDate;
        RewardType = data.RewardType;
        ResourceType = data.ResourceType;
        DragonGuid = data.DragonGuid;
        RewardAmount = data.RewardAmount;
        ReasonForReward = data.Reason;
        // The reason is joined on only when the fallback title is used. Without a stored title, a
        // reward from Shop gets the pending title followed directly by the purchase text; with a
        // stored title key, that text stands alone. ReasonKey reads ReasonForReward, so this has
        // to stay below its assignment.
        Title = MailContent.Localize(data.Title, MessageCenterLocalizationKey.PendingResourcesMailTitle)
            + (string.IsNullOrEmpty(data.Title) && ReasonKey is { } reason ? Localization.Get(reason) : "");
        Message = MailContent.Localize(data.Message, MessageCenterLocalizationKey.PendingResourcesMailDescription);
        IsContentValid = RewardType != RewardType.Invalid;
    }

    public RewardType RewardType { get; }

    public ResourceType ResourceType { get; }

    public string? DragonGuid { get; }

    public long RewardAmount { get; }

    public RewardSource ReasonForReward { get; }

    private string? ReasonKey => ReasonForReward switch
    {
        RewardSource.RealMoney or RewardSource.Shop => "global_messagecenter_overflow_purchase",
        RewardSource.Gift => "global_messagecenter_overflow_gift",
        RewardSource.Node => "global_messagecenter_overflow_node_reward",
        RewardSource.HallrimChest => "global_messagecenter_overflow_hallrim_chest",
        RewardSource.Battle => "global_messagecenter_overflow_battle",
        RewardSource.Mission => "global_messagecenter_overflow_mission",
        _ => null,
    };

    public override bool MailGivesResources() => true;
}
