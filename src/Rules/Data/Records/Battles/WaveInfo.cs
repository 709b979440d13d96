namespace Kelvar.Data;

/// <summary>One wave of a battle.</summary>
[Record]
public partial class WaveInfo
{
    [Field(1)] public partial int PowerRating { get; set; }

    /// <summary>Bosses included. The last wave of a battle is the boss wave.</summary>
    [Field(2)] public partial int EnemyCount { get; set; }

    /// <summary>Names the one line-up of this wave; empty draws one.</summary>
    [Field(3), Refers(To.LineUp)] public partial string? ConfigurationOverrideId { get; set; }
}
