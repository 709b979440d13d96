using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A battle energy, which grows by itself.</summary>
public sealed class BattleEnergyResourceData : ResourceData
{
    /// <summary>Since when the next unit is growing.</summary>
    [SfcParameter("ts")] public long Timestamp { get; set; }
}
