using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The dragons of an offer, spread like a hand of cards.</summary>
public sealed partial class ShopBannerCardFanUI : Component
{
    /// <summary>From one card to the next.</summary>
    [Authored] private float _gap = 160;

    [Authored] private float _degrees = 11;
    [Authored] private float _droop = 24;

    /// <summary>The places of the cards, from left to right.</summary>
    [Authored] public RectTransform[] Cards { get; set; } = [];

    public void SetupRewards(Dictionary<Entity, double> rewards, RewardCardSet cards)
    {
        var middle = (Math.Min(rewards.Count, Cards.Length) - 1) / 2f;
        foreach (var (place, (slot, (reward, amount))) in Cards.Zip(rewards).Index())
        {
            var step = place - middle;
            (slot.AnchoredPosition, slot.LocalRotation) = (new(step * _gap, -step * step * _droop), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(-step * _degrees)));
            (cards.ShowCard(reward, (int)amount, slot) as DragonCardUI)?.ShopMfx.Show();
        }
    }
}
