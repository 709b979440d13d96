/*
 * Shows the chest of an interstitial's offer: the offer's reward is looked up, and only a chest
 * passes its AdditionalData on as the chest's id.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The chest that the offer of an interstitial is.</summary>
public sealed partial class ChestComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private ChestMfx _chestMfx;

    public void Show(InterstitialElementInfo info)
    {
        var reward = RewardsDatabase.Get().GetEntity(info.OptionalOffer?.Offer.Rewards)?.GetComponent<RewardTypeData>();
        ShowChest(reward is { IsChest: true } ? reward.AdditionalData : null);
    }

    public void ShowChest(string? chestId)
    {
        Show();
        _chestMfx.SetButtonActive(false);
        // Comes after Show, so that the result of ShowChest has the last word on whether the block
        // stays visible.
        GameObject.Active = _chestMfx.ShowChest(chestId);
    }

    public override void ResetState() => _chestMfx.ClearChest();
}
