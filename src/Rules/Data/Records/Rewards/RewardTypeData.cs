namespace Kelvar.Data;

/// <summary>The head of a reward: its kind and its amount.</summary>
[Record]
public partial class RewardTypeData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial RewardType RewardType { get; set; }
    [Field(3), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
    [Field(4)] public partial Amount? Amount { get; set; }

    /// <summary>Given as one closed chest.</summary>
    [Field(5)] public partial bool IsChest { get; set; }

    /// <summary>The look of the chest.</summary>
    [Field(6), Refers(To.Chest)] public partial string? AdditionalData { get; set; }

    public void SetupFields() => Amount = new Amount { AmountType = AmountType.Value, MinAmount = 1, MaxAmount = 1 };
}
