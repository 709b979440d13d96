using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the cards of a pool are copied from, and where they wait.</summary>
public sealed class PoolInfo<TCard>(Transform attachTo, TCard template) where TCard : CardUiBase
{
    public Transform Anchor { get; } = new GameObject($"POOL-{typeof(TCard).FullName}", attachTo).Transform;

    public TCard Create() => template.Instantiate(Anchor, active: false);

    /// <summary>Takes a card out of sight, and out of the place that its last user gave it.</summary>
    public void Park(TCard card)
    {
        card.ResetCard();
        card.GameObject.Active = false;
        card.PlaceUnder(Anchor);
    }
}
