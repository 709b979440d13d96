using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What comes with an early access: its first resources, and the trust of one dragon.</summary>
public sealed partial class EarlyAccessReward : Component
{
    private readonly RewardCardSet _cards = new();

    [Authored] private ShopBannerResourceLayout _resources;
    [Authored] private RectTransform _dragonCardAnchor;

    /// <summary>How many of the dragon's hearts the price includes.</summary>
    public int Hearts { get; private set; }

    /// <param name="rewardId">The name of the reward.</param>
    public void SetupRewards(string? rewardId)
    {
        Clear();
        var guid = RewardsDatabase.Get().GetEntityByName(rewardId)?.Guid;
        _resources.SetupRewards(RewardUtil.GetResourceRewards(guid), _cards);
        foreach (var (trust, amount) in RewardUtil.GetCardRewards(guid).Where(reward => reward.Key.GetComponent<TrustRewardData>() != null).Take(1))
        {
            Hearts = (int)amount;
            _cards.ShowCard(trust, Hearts, _dragonCardAnchor);
        }
    }

    public void Clear()
    {
        Hearts = 0;
        _cards.Release();
    }
}
