/*
 * Ties the shape of a wave, given by boss flag, enemy count and sizes, to the ids of its line-ups.
 */
namespace Kelvar.Data;

/// <summary>The hand-made line-ups for all waves of one shape.</summary>
[Record]
public partial class BattleConfigurationOverrideSetData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial bool IsBoss { get; set; }
    [Field(3)] public partial int NbEnemies { get; set; }
    [Field(4)] public partial WaveSize WaveSize { get; set; }
    [Field(5)] public partial BossWaveType BossWaveType { get; set; }
    [Field(6), Refers(To.LineUp)] public partial List<string>? OverrideIds { get; set; }

    /// <summary>
    /// Replaces the list, so calling this after filling it loses the ids.
    /// </summary>
    public void SetupFields() => OverrideIds = [];
}
