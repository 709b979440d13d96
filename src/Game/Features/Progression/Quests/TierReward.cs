using Kelvar.Data;

namespace Kelvar;

/// <summary>The one reward that stands for all that a quest battle gives.</summary>
/// <param name="IsAllScaleReward">Scales of any kind are drawn.</param>
public sealed record TierReward(RewardTypeData RewardTypeData, Entity RewardEntity, int MinAmount = 0, int MaxAmount = 0, bool IsAllScaleReward = false);
