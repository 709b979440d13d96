namespace Kelvar.Data;

/// <summary>What a set of rewards gives: resources, dragons by guid, and trust by the id of the dragon.</summary>
public sealed class RewardTotals
{
    public OrderedDictionary<ResourceType, int> Resources { get; } = [];

    public OrderedDictionary<string, int> Dragons { get; } = [];

    public OrderedDictionary<string, int> Trusts { get; } = [];

    internal void Add(Entity reward, int amount)
    {
        switch (reward.GetComponent<RewardTypeData>()?.RewardType)
        {
            case RewardType.Resource when reward.GetComponent<ResourceRewardData>() is { } resource:
                Add(Resources, resource.ResourceType, amount);
                break;
            case RewardType.Dragon when reward.GetComponent<DragonRewardData>()?.DragonGuid is { } dragon:
                Add(Dragons, dragon, amount);
                break;
            case RewardType.Sheep when reward.GetComponent<SheepRewardData>()?.SheepGuid is { } sheep:
                Add(Dragons, sheep, amount);
                break;
            case RewardType.Trust when reward.GetComponent<TrustRewardData>()?.DragonId is { } trusted:
                Add(Trusts, trusted, amount);
                break;
        }
    }

    private static void Add<TKey>(OrderedDictionary<TKey, int> totals, TKey key, int amount) where TKey : notnull =>
        totals[key] = (totals.TryGetValue(key, out var before) ? before : 0) + amount;
}

/// <summary>One reward that stands for a whole container, and how much the container gives.</summary>
/// <param name="IsAllScaleReward">The container draws among scales.</param>
public readonly record struct ContainerPreview(Entity? Reward, int MinAmount, int MaxAmount, bool IsAllScaleReward);
