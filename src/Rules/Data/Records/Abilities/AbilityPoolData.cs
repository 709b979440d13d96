namespace Kelvar.Data;

/// <summary>Abilities from which a multi-hit draws.</summary>
[Record]
public partial class AbilityPoolData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial string? PoolID { get; set; }
    [Field(3)] public partial List<string>? ContainedDragonAbilityIDs { get; set; }
}
