using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An egg in a slot of the hatchery.</summary>
public sealed class PlayerSlotRewardData
{
    [SfcParameter("reward")] public string Reward { get; set; } = "";
    [SfcParameter("end_time", optional: true)] public long EndTime { get; set; }
}
