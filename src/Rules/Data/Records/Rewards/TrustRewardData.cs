namespace Kelvar.Data;

/// <summary>Gives trust points for a dragon.</summary>
[Record]
public partial class TrustRewardData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>The id of the kind, not its guid.</summary>
    [Field(2), Refers(To.Dragon)] public partial string? DragonId { get; set; }
}
