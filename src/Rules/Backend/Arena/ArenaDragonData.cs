/*
 * Describes a dragon for teams and battle records. ArenaRules.CreateBattle makes an enemy from Id,
 * Level and AbilityRank only; ArenaRules.Describe leaves DamageReceived at 0.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A dragon of an arena team.</summary>
public sealed class ArenaDragonData
{
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("lvl")] public int Level { get; set; }
    [SfcParameter("tier")] public int Tier { get; set; }
    [SfcParameter("abi")] public int AbilityRank { get; set; }
    [SfcParameter("dmg")] public int DamageReceived { get; set; }
}
