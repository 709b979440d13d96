/*
 * Holds the cheat messages of the arena: changing the standing, refilling the shop, asking for the
 * unavailability and choosing an opponent. A request type names its response type as a generic
 * argument, and where the two form a pair they carry the same message name. The request for the
 * unavailability is typed with the plain BackendResponse, so it has no answer fields of its own.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Changes the player's standing in the arena. What is left out stays as it is.</summary>
[SfcRequest("n.cheat.set_arena_data")]
public sealed class CheatSetArenaDataRequest : BackendRequest<CheatSetArenaDataResponse>
{
    /// <summary>
    /// The three resets and the overwrite flag are plain bools, so false is what leaves things
    /// alone; the nullable values below use null for that.
    /// </summary>
    [SfcParameter("resetClaimedRewards")] public bool ResetClaimedRewards { get; set; }
    [SfcParameter("resetHighestScoreSeason")] public bool ResetHighestScoreSeason { get; set; }
    [SfcParameter("resetDefenseSlots")] public bool ResetDefenseSlots { get; set; }
    [SfcParameter("battleHistory", optional: true)] public List<ArenaBattleData>? BattleHistory { get; set; }
    [SfcParameter("protectionTimestamp", optional: true)] public long? ProtectionTimestamp { get; set; }
    [SfcParameter("protectionUpsellSeenTimestamp", optional: true)] public long? ProtectionUpsellSeenTimestamp { get; set; }
    /// <summary>
    /// Null and 0 differ in these nullable numbers: a TrophyCount of 0 asks for no trophies, null
    /// leaves the count untouched.
    /// </summary>
    [SfcParameter("arenaStanding", optional: true)] public int? ArenaStanding { get; set; }
    [SfcParameter("currentWinStreak", optional: true)] public int? CurrentWinStreak { get; set; }
    [SfcParameter("trophyCount", optional: true)] public int? TrophyCount { get; set; }
    /// <summary>
    /// The request has no field for a team, so this flag is the whole instruction.
    /// </summary>
    [SfcParameter("overwriteDefenseTeam")] public bool OverwriteDefenseTeam { get; set; }
}

[SfcResponse("n.cheat.set_arena_data")]
public sealed class CheatSetArenaDataResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData ArenaPrivateData { get; set; } = new();
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData ArenaRemoteData { get; set; } = new();
    /// <summary>
    /// Null when the answer leaves it out, so check before looping; the two arena parts above start
    /// as empty objects instead.
    /// </summary>
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResource { get; set; }
}

/// <summary>Fills the shop of the arena again.</summary>
[SfcRequest("n.cheat.pvp.shop.restock")]
public sealed class CheatRestockPvpShopRequest : BackendRequest<CheatRestockPvpShopResponse>;

[SfcResponse("n.cheat.pvp.shop.restock")]
public sealed class CheatRestockPvpShopResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
}

/// <summary>Asks until when the player cannot be attacked. A push tells.</summary>
[SfcRequest("n.cheat.arena_unavailability")]
public sealed class CheatGetArenaUnavailabilityRequest : BackendRequest<BackendResponse>;

/// <summary>Chooses the next opponent.</summary>
[SfcRequest("n.cheat.arena_matchmaking")]
public sealed class CheatArenaMatchmakingRequest : BackendRequest<CheatArenaMatchmakingResponse>
{
    [SfcParameter("accountId", optional: true)] public long? AccountId { get; set; }
    [SfcParameter("activeBattle", optional: true)] public bool? ActiveBattle { get; set; }
}

[SfcResponse("n.cheat.arena_matchmaking")]
public sealed class CheatArenaMatchmakingResponse : BackendResponse
{
    /// <summary>
    /// May be null, although the same key is not optional in CheatSetArenaDataResponse.
    /// </summary>
    [SfcParameter("arenaPrivate", optional: true)] public ArenaData.PrivateData? PrivateArenaData { get; set; }
}
