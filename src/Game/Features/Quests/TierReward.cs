using Kelvar.Data;

namespace Kelvar;

/// <summary>The one reward that stands for all that a quest battle gives.</summary>
/// <param name="IsAllScaleReward">Scales of any kind are drawn.</param>
public sealed record TierReward(RewardTypeData RewardTypeData, Entity RewardEntity, int MinAmount = 0, int MaxAmount = 0, bool IsAllScaleReward = false)
{
    /// <summary>The dragon that is given, or whose trust is.</summary>
    public DragonData? Dragon => RewardEntity.GetComponent<TrustRewardData>() is { } trust
        ? DragonDatabase.Get().GetDragonById(trust.DragonId)
        : DragonDatabase.Get().GetDragonByEntityGuid(RewardEntity.GetComponent<DragonRewardData>()?.DragonGuid);

    public void ShowOn(RewardIconUI icon)
    {
        icon.GameObject.Active = true;
        if (RewardTypeData.IsChest)
        {
            icon.SetupChest(RewardTypeData.AdditionalData, RewardEntity.Guid!);
        }
        else if (RewardUtil.GetRandomSheepSetup(RewardEntity) is var (rarity, amount))
        {
            icon.SetupRandomSheep(rarity, amount);
        }
        else if (IsAllScaleReward)
        {
            icon.SetupRandomScale(RewardEntity.GetComponent<ResourceRewardData>()!.ResourceType);
            icon.SetupText(Numbers.Write(MaxAmount));
        }
        else
        {
            icon.SetupUI(new RewardIconUI.Payload(RewardEntity, MinAmount, MaxAmount) { ShowMaxedPower = true, ShowMaxedTier = true, Inspectable = true });
        }
    }
}
