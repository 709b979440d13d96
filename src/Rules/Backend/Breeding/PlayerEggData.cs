/*
 * Carries one waiting egg as keyed values; the id and the incubator may be missing and are then
 * null, while the other values are not marked optional.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An egg that waits to be hatched.</summary>
public sealed class PlayerEggData
{
    [SfcParameter("id", optional: true)] public string? Id { get; set; }
    [SfcParameter("uid")] public string Uid { get; set; } = "";
    [SfcParameter("iid", optional: true)] public string? IncubatorId { get; set; }
    [SfcParameter("spc")] public string Species { get; set; } = "";
    [SfcParameter("rar")] public EggRarity Rarity { get; set; }
    [SfcParameter("it")] public long IncubateTime { get; set; }
}
