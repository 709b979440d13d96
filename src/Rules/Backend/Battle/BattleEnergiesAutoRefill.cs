/*
 * Tells the server which energies to look at, but not how much they have grown, so the amounts
 * come from the server as battle energy records.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the battle energies that have grown meanwhile.</summary>
[SfcRequest("n.battle.energy.refill")]
public sealed class BattleEnergiesAutoRefillRequest : BackendRequest<BattleEnergiesAutoRefillResponse>, IRepeatable
{
    [SfcParameter("etc")] public List<int> EnergiesToCheck { get; set; } = [];
}

[SfcResponse("n.battle.energy.refill")]
public sealed class BattleEnergiesAutoRefillResponse : BackendResponse
{
    [SfcParameter("res")] public List<BattleEnergyResourceData> UpdatedResources { get; set; } = [];
}
