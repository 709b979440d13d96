using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What an action gave the player.</summary>
public sealed class RewardPayload
{
    /// <summary>By the number of the <see cref="ResourceType"/>.</summary>
    [SfcParameter("res")] public Dictionary<int, int> RawResourcesGiven { get; set; } = [];

    /// <summary>What the player had no room for.</summary>
    [SfcParameter("rof")] public Dictionary<int, int> RawResourceOverflow { get; set; } = [];
    [SfcParameter("drg")] public List<PlayerDragonData> PlayerDragonsGiven { get; set; } = [];

    /// <summary>By the id of the kind of dragon.</summary>
    [SfcParameter("trust")] public Dictionary<string, int> RawTrustsGiven { get; set; } = [];
    [SfcParameter("tof")] public Dictionary<string, int> RawTrustsOverflow { get; set; } = [];
}
