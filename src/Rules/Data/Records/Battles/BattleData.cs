namespace Kelvar.Data;

/// <summary>A battle: its waves and the enemies they are drawn from.</summary>
[Record]
public partial class BattleData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<WaveInfo>? Waves { get; set; }
    [Field(3)] public partial List<BattleEnemy>? Enemies { get; set; }

    /// <summary>The first one is the face of the battle before it starts.</summary>
    [Field(4)] public partial List<BattleEnemy>? Bosses { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(6)] public partial BattleEnvironmentType EnvironmentType { get; set; }
    [Field(7)] public partial int PowerRating { get; set; }

    /// <summary>Names the restriction of the player's team; empty for none.</summary>
    [Field(8), Refers(To.TeamRestriction)] public partial string? TeamRestrictionId { get; set; }
    [Field(9), Refers(To.Nothing)] public partial string? Region { get; set; }
    [Field(10)] public partial List<BattlePvpEnemy>? PvpEnemies { get; set; }

    public void SetupFields()
    {
        Waves = [];
        Enemies = [];
        Bosses = [];
    }
}
