using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the cards of a pool are copied from, and where they wait.</summary>
public sealed class PoolInfo<TCard>(Transform attachTo, TCard template) where TCard : Component
{
    private static readonly Vector2 Middle = new(0.5f);

    public Transform Anchor { get; } = new GameObject($"POOL-{typeof(TCard).FullName}", attachTo).Transform;

    public TCard Create() => template.Instantiate(Anchor, active: false);

    /// <summary>Takes a card out of sight, and out of the place that its last user gave it.</summary>
    public void Park(TCard card)
    {
        card.GameObject.Active = false;
        var place = card.GameObject.Transform;
        place.SetParent(Anchor);
        (place.AnchorMin, place.AnchorMax) = (Middle, Middle);
        (place.LocalPosition, place.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }
}
