/*
 * Holds waiting rewards as amounts by resource type and by dragon key.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Rewards that still wait to be given.</summary>
public sealed class PendingRewardPayload
{
    [SfcParameter("res")] public Dictionary<ResourceType, int> Resources { get; set; } = [];
    [SfcParameter("drg")] public Dictionary<string, int> Dragons { get; set; } = [];

    /// <summary>
    /// Counts entries, not amounts: a resource listed with 0 still gives true.
    /// </summary>
    public bool HasRewards => Resources.Count > 0 || Dragons.Count > 0;
}
