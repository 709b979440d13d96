using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The card of the best thing in a draft box.</summary>
public sealed class DraftBoxTopReward : Component
{
    private readonly RewardCardSet _cards = new();

    /// <summary>The card of the first thing that a reward gives, if that has one.</summary>
    public static CardUiBase? ShowCard(string? rewardId, RectTransform anchor, RewardCardSet cards)
    {
        var rewards = RewardsDatabase.Get();
        var (first, amount) = rewards.FlattenRewards(rewards.GetEntityByName(rewardId)?.Guid).FirstOrDefault();
        return first == null ? null : cards.ShowCard(first, (int)amount, anchor);
    }

    public void SetImage(string rewardId)
    {
        _cards.Release();
        ShowCard(rewardId, Transform, _cards)?.SetTopCardGlowActive(true);
    }

    protected override void OnDestroyed() => _cards.Release();
}
