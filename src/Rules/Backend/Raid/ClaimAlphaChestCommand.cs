/*
 * Brings the outcome of ClaimAlphaChestRequest, whose own answer has no fields. Only the chest
 * level isn't optional, so an error may come without resources or rewards.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What was in the raid chest.</summary>
[SfcServerEvent("n.guild.chest_claim_success")]
public sealed class ClaimAlphaChestCommand : SfcServerEvent
{
    [SfcParameter("resources", optional: true)] public List<ResourceData>? UpdatedResource { get; set; }
    [SfcParameter("rewards", optional: true)] public RewardPayload? Rewards { get; set; }
    [SfcParameter("error", optional: true)] public BackendError? Error { get; set; }
    [SfcParameter("updatedChestLevel")] public long UpdatedChestLevel { get; set; }
    [SfcParameter("trust", optional: true)] public List<TrustPointsData>? Trust { get; set; }

    /// <summary>
    /// Passes the whole command on, so a listener has to look at Error and at missing values
    /// itself.
    /// </summary>
    public static BusEvent<ClaimAlphaChestCommand> AlphaChestClaimed { get; } = new();
}
