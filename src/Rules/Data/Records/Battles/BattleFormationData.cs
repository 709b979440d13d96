namespace Kelvar.Data;

/// <summary>One way to place a wave's dragons on the field.</summary>
[Record]
public partial class BattleFormationData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<BattlePosition>? Positions { get; set; }

    /// <summary>Begins with "reg" for regular waves and "boss" for boss waves.</summary>
    [Field(3), Refers(To.Nothing)] public partial string? Name { get; set; }

    public void SetupFields() => Positions = [];
}
