/*
 * Holds the extra room for eggs and roster, and looks it up by storage name.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Room that the player has bought or got on top.</summary>
public sealed class CapacityStateData
{
    [SfcParameter("ees")] public int ExtraEggStorage { get; set; }
    [SfcParameter("ers")] public int ExtraRosterStorage { get; set; }
    [SfcParameter("extraVipRosterStorage")] public int ExtraVipRosterStorage { get; set; }

    /// <summary>
    /// Names match exactly, so "egg" works but "Egg" gives 0, as null does; the VIP roster room
    /// must be read from its property.
    /// </summary>
    public int GetExtraStorage(string storageType) => storageType switch
    {
        "egg" => ExtraEggStorage,
        "roster" => ExtraRosterStorage,
        _ => 0,
    };
}
