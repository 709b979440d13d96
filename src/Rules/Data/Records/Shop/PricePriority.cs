namespace Kelvar.Data;

/// <summary>One way to pay for a draw. The first that the player can use is taken.</summary>
[Record]
public partial class PricePriority
{
    [Field(1)] public partial Price? Price { get; set; }
    [Field(2)] public partial bool HasPurchaseLimit { get; set; }
    [Field(3)] public partial int PurchaseLimit { get; set; }
    [Field(4)] public partial bool HasCooldown { get; set; }

    /// <summary>In hours.</summary>
    [Field(5)] public partial double Cooldown { get; set; }
    [Field(6)] public partial bool VisibleOnUnavailable { get; set; }
}
