/*
 * Puts an in-memory RewardsDatabase into DatabaseManager.Content, so that a test decides which
 * rewards the game can look up. Add makes the named entity with its RewardTypeData, and the other
 * methods build on it by attaching the component that their reward type needs. DatabaseManager is
 * reached statically and is flushed at both ends of an instance's life, so two instances must not
 * overlap.
 */
using Kelvar.Data;

namespace Kelvar.Game.Tests.Player;

/// <summary>A small set of rewards that the game finds as its content. Guids and names are the same.</summary>
internal sealed class RewardContent : IDisposable
{
    private readonly RewardsDatabase _rewards = new();

    public RewardContent()
    {
        DatabaseManager.FlushAll();
        DatabaseManager.Content.Add(_rewards);
    }

    public void Dispose() => DatabaseManager.FlushAll();

    public Entity Add(string name, RewardType type, int amount = 1)
    {
        // Lowest and highest amount are the same, which leaves no chance in what is given.
        var entity = _rewards.CreateEntity(name);
        entity.Name = name;
        var head = entity.AddComponent<RewardTypeData>()!;
        (head.RewardType, head.Amount) = (type, new Amount { MinAmount = amount, MaxAmount = amount });
        return entity;
    }

    /// <summary>
    /// The reward is named after its type, for example "Coin".
    /// </summary>
    public void AddResource(ResourceType type, int amount = 1) =>
        Add(type.ToString(), RewardType.Resource, amount).AddComponent<ResourceRewardData>()!.ResourceType = type;

    public void AddTrust(string name, string dragonId, int amount) =>
        Add(name, RewardType.Trust, amount).AddComponent<TrustRewardData>()!.DragonId = dragonId;

    public Entity AddList(string name, params string[] members)
    {
        var list = Add(name, RewardType.List);
        list.AddComponent<ListRewardData>()!.RewardGuids = [.. members];
        return list;
    }

    public void AddWeighted(string name, int amount, params (string Reward, double Weight)[] options)
    {
        var weights = Add(name, RewardType.Weighted, amount).AddComponent<WeightedRewardData>()!.RewardGuids = [];
        foreach (var (reward, weight) in options)
        {
            weights.Add(reward, weight);
        }
    }
}
