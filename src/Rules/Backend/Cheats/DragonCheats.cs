/*
 * Holds the cheat messages for eggs, dragons, the breeding boost and trust. Requests say what to
 * change, and their answers bring back the resulting state in the same data types that the normal
 * breeding messages use, such as PlayerDragonData and PlayerBreedSpotData. Changing one of those
 * types therefore affects both groups.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Gives an egg.</summary>
[SfcRequest("n.cheat.add_egg")]
public sealed class CheatAddEggRequest : BackendRequest<CheatAddEggResponse>
{
    /// <summary>
    /// The three filters are optional and independent here, so a request may name an egg, a region,
    /// a rarity, or leave them null.
    /// </summary>
    [SfcParameter("id", optional: true)] public string? EggId { get; set; }
    [SfcParameter("rid", optional: true)] public string? RegionId { get; set; }
    /// <summary>
    /// A string, while PlayerEggData has an EggRarity under the same key.
    /// </summary>
    [SfcParameter("rar", optional: true)] public string? Rarity { get; set; }
}

[SfcResponse("n.cheat.add_egg")]
public sealed class CheatAddEggResponse : BackendResponse
{
    [SfcParameter("egg")] public PlayerEggData EggData { get; set; } = new();
}

/// <summary>Replaces the dragons of the player.</summary>
[SfcRequest("n.cheat.set_dragons")]
public sealed class CheatSetDragonsRequest : BackendRequest<CheatSetDragonsResponse>
{
    /// <summary>
    /// Null unless the caller sets it, yet not marked optional; an empty list is a different value
    /// from null.
    /// </summary>
    [SfcParameter("drg")] public List<PlayerDragonData>? Dragons { get; set; }
}

[SfcResponse("n.cheat.set_dragons")]
public sealed class CheatSetDragonsResponse : BackendResponse
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
}

/// <summary>Gives dragons. The answer lists all that the player owns now.</summary>
[SfcRequest("n.cheat.add_dragon")]
public sealed class CheatAddDragonRequest : BackendRequest<CheatAddDragonResponse>
{
    /// <summary>
    /// The key differs from the answer's, and so does the element type: short descriptions go out,
    /// full dragon data comes back.
    /// </summary>
    [SfcParameter("dragons")] public List<CheatDragon>? Dragons { get; set; }

    /// <summary>
    /// Describes a dragon to be given by id, tier, level and ability rank; numbers that a caller
    /// does not set stay 0, and no range is checked here.
    /// </summary>
    public sealed class CheatDragon
    {
        [SfcParameter("id")] public string Id { get; set; } = "";
        [SfcParameter("tir")] public int Tier { get; set; }
        [SfcParameter("lvl")] public int Level { get; set; }
        [SfcParameter("ark")] public int AbilityRank { get; set; }
    }
}

[SfcResponse("n.cheat.add_dragon")]
public sealed class CheatAddDragonResponse : BackendResponse
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
}

/// <summary>Takes all dragons away but those of the first team.</summary>
[SfcRequest("n.cheat.clear_dragons")]
public sealed class CheatClearDragonsRequest : BackendRequest<CheatClearDragonsResponse>;

[SfcResponse("n.cheat.clear_dragons")]
public sealed class CheatClearDragonsResponse : BackendResponse
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    /// <summary>
    /// The spots come back along with the remaining dragons, so both can be refreshed from one
    /// answer.
    /// </summary>
    [SfcParameter("brs")] public List<PlayerBreedSpotData> BreedSpots { get; set; } = [];
}

/// <summary>Raises the boost of the breeding by a step, or ends it.</summary>
[SfcRequest("n.cheat.set_breeding_boost")]
public sealed class CheatSetBreedingBoostRequest : BackendRequest<CheatSetBreedingBoostResponse>
{
    /// <summary>
    /// False, the default, asks for one more step; true ends the boost.
    /// </summary>
    [SfcParameter("bbres")] public bool ResetBreedingBoost { get; set; }
}

[SfcResponse("n.cheat.set_breeding_boost")]
public sealed class CheatSetBreedingBoostResponse : BackendResponse
{
    /// <summary>
    /// The step and the start time use the keys of PlayerBreedingData, but its two seen flags are
    /// not part of this answer.
    /// </summary>
    [SfcParameter("bbp")] public int BreedBoostIncrement { get; set; }
    [SfcParameter("bbts")] public long BreedBoostTimestamp { get; set; }
}

/// <summary>Adds to the trust of a kind of dragon.</summary>
[SfcRequest("n.cheat.give_trust")]
public sealed class CheatGiveTrustRequest : BackendRequest<CheatGiveTrustResponse>
{
    [SfcParameter("id")] public string DragonId { get; set; } = "";
    /// <summary>
    /// An amount to add to what is there, not a new total.
    /// </summary>
    [SfcParameter("amt")] public int Amount { get; set; }
}

[SfcResponse("n.cheat.give_trust")]
public sealed class CheatGiveTrustResponse : BackendResponse
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    [SfcParameter("trs")] public List<TrustPointsData> Trust { get; set; } = [];
}
