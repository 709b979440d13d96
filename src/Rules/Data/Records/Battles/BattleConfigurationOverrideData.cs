namespace Kelvar.Data;

/// <summary>A hand-made line-up that can replace the random one of a wave.</summary>
[Record]
public partial class BattleConfigurationOverrideData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }

    /// <summary>Names the formation.</summary>
    [Field(3), Refers(To.Formation)] public partial string? FormationID { get; set; }

    /// <summary>For each place a number from 1: the regular enemies first, then the bosses.</summary>
    [Field(4)] public partial List<int>? EnemyIndices { get; set; }
    [Field(5)] public partial double Weight { get; set; }

    public void SetupFields() => EnemyIndices = [];
}
