using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Rewards as cards, in rows that are as even as can be.</summary>
public sealed partial class ShopCardListComponentBlock : ComponentBlockBase
{
    private const int MostInRow = 4;

    private readonly RewardCardSet _cards = new();

    [Authored] private RectTransform _rowTemplate;
    [Authored] private RectTransform _slotTemplate;

    /// <summary>A chest in which nothing is left to chance is shown by what is in it.</summary>
    public void ShowRewards(IEnumerable<string> rewardGuids)
    {
        var rewards = rewardGuids.SelectMany(guid => RewardsDatabase.Get().FlattenRewards(guid)).ToList();
        List<Action<RectTransform>> cards =
        [
            .. rewards.SelectMany(reward => RewardUtil.GetCertainContents(reward.Key) is { Count: > 0 } contents
                ? contents.Select(Action<RectTransform> (held) => slot => _cards.ShowResourceCard(held.Key, held.Value * (int)reward.Value, slot))
                : [slot => _cards.ShowCard(reward.Key, (int)reward.Value, slot)]),
        ];
        foreach (var (slot, show) in MakeSlots(cards.Count).Zip(cards))
        {
            show(slot);
        }
    }

    /// <summary>Tells what there may be, not how much of it.</summary>
    public void ShowKinds(IEnumerable<string> rewardGuids)
    {
        var rewards = rewardGuids.SelectMany(guid => RewardsDatabase.Get().FlattenRewards(guid)).ToList();
        foreach (var (slot, (reward, _)) in MakeSlots(rewards.Count).Zip(rewards))
        {
            _cards.ShowKind(reward, slot);
        }
    }

    public void ShowResources(IReadOnlyDictionary<ResourceType, int> resources)
    {
        foreach (var (slot, (resource, amount)) in MakeSlots(resources.Count).Zip(resources))
        {
            _cards.ShowResourceCard(resource, amount, slot);
        }
    }

    /// <summary>What is still needed isn't called the player's, although he has one of the kind.</summary>
    public void ShowDragonCopy(string? dragonId, int amount) => _cards.ShowDragonCard(DragonDatabase.Get().GetDragonById(dragonId), amount, MakeSlots(1)[0])?.OwnedBanner.Hide();

    public void ShowProtectionCard() => _cards.ShowProtectionCard(MakeSlots(1)[0], locked: false);

    public override void ResetState()
    {
        _cards.Release();
        Transform.DestroyChildren();
    }

    private List<RectTransform> MakeSlots(int count)
    {
        Show();
        var inRow = count < MostInRow ? MostInRow : Math.Min((count + 1) / 2, MostInRow);
        return
        [
            .. from places in Enumerable.Range(0, count).Chunk(inRow)
               let row = _rowTemplate.Instantiate(Transform)
               from place in places
               select _slotTemplate.Instantiate(row).Children[0],
        ];
    }
}
