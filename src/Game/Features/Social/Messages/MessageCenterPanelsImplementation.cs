/*
 * Fills in what the message panels leave to the game: reward cards, expiry texts, server time,
 * account age and the colours of news. DisplayRewards chooses a card by the kind of mail, and goes
 * through DisplayNamedReward where the mail only carries the name of a reward. Expiry times are
 * server timestamps in milliseconds, or MailboxItemModelBase.Never.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's rewards, times and colours for the panels of mail and news.</summary>
public sealed class MessageCenterPanelsImplementation : IMessageItemPanel
{
    private static readonly TimeSpan LongestToldStay = TimeSpan.FromDays(30);

    public bool DisplayRewards(MailRewardSlot rewardSlot, MailboxItemModelBase mail) => !(mail switch
    {
        GiveRunesMailItemModel runes => rewardSlot.DisplayResourceCard(ResourceType.Rune, runes.RewardAmount),
        GiveResourceMailItemModel gift => rewardSlot.DisplayResourceCard(gift.ResourceType, gift.Amount),
        GiveDragonMailItemModel gift => rewardSlot.DisplayDragonCard(gift.DragonId, gift.Amount),
        GiveTrustMailItemModel gift => rewardSlot.DisplayTrustCard(gift.DragonId, gift.Amount),
        GiveRewardMailItemModel gift => DisplayNamedReward(rewardSlot, gift.RewardNameId),
        ResourceEventMailItemModel gift => DisplayNamedReward(rewardSlot, gift.RewardNameId),
        PendingResourcesMailItemModel { RewardType: RewardType.Resource } kept => rewardSlot.DisplayResourceCard(kept.ResourceType, kept.RewardAmount),
        PendingResourcesMailItemModel { RewardType: RewardType.Dragon } kept => rewardSlot.DisplayDragonCard(kept.DragonGuid, kept.RewardAmount),
        PendingResourcesMailItemModel { RewardType: RewardType.Trust } kept => rewardSlot.DisplayTrustCard(kept.DragonGuid, kept.RewardAmount),
        _ => mail is not (PendingResourcesMailItemModel or PendingAcknowledgementMailItemModel),
    });

    public void UpdateExpirationText(long expirationTime, TextComponentBlock text) => text.Show(expirationTime - GetServerTime() is var left and >= 0
        ? Localization.Format(MessageCenterLocalizationKey.ExpireIn, TimeModel.GetFormattedMillisecondsTime(left))
        : Localization.Get(MessageCenterLocalizationKey.Expired));

    /// <summary>
    /// A null stay compares as false and so becomes Never, just as a stay of 31 days does. Exactly
    /// 30 days still counts and adds 2,592,000,000 ms to the server time.
    /// </summary>
    public long GetExpirationTime(TimeSpan? timeLeft) =>
        timeLeft <= LongestToldStay ? GetServerTime() + (long)timeLeft.Value.TotalMilliseconds : MailboxItemModelBase.Never;

    public long GetServerTime() => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public int GetAccountAgeInDays() => ApplicationFacade.GetModel<AccountModel>().GetAccountAgeInDays();

    public void SetNewsBgColor(Graphic image, bool isPinned) => image.Color = Swatches.MessageCenter.GetNewsBgPalette(isPinned);

    public void SetNewsTitleColor(NewsType newsType, Graphic graphic) => graphic.Color = Swatches.MessageCenter.GetNewsTypePalette(newsType);

    /// <summary>
    /// Shows a chest, or a resource if the name stands for exactly one reward. An unknown name,
    /// several rewards or a single one that is no resource give false, which leads to the gift
    /// picture.
    /// </summary>
    private static bool DisplayNamedReward(MailRewardSlot slot, string name)
    {
        var rewards = RewardsDatabase.Get();
        if (rewards.GetEntityByNameWithComponent<RewardTypeData>(name) is not { } reward)
        {
            return false;
        }

        return RewardsDatabase.GetRewardTypeData(reward) is { IsChest: true } chest
            ? slot.DisplayChest(chest.AdditionalData, reward.Guid!)
            : rewards.GetRewardsForName(name) is [var only] && RewardsDatabase.GetResourceReward(only) is { } resource
                && slot.DisplayResourceCard(resource.ResourceType, rewards.ExtractAmount(RewardsDatabase.GetRewardTypeData(only)!));
    }
}
