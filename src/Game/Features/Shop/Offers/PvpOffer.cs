using Kelvar.Engine;

namespace Zodireru.Shop;

/// <summary>Something that is sold for medals, as it is written down before the game's content has it.</summary>
public sealed partial class PvpOffer
{
    /// <summary>The name of the reward, by which the offer is known too.</summary>
    [Authored] public string RewardId { get; set; }

    [Authored] public Price Price { get; set; } = new();

    /// <summary>0 for none.</summary>
    [Authored] public int PurchaseLimit { get; set; }

    [Authored] public bool Exclusive { get; set; }
}
