/*
 * Gathers the player's state in one record, with each property tied to a short key of the message.
 * Parts not marked optional start as empty objects or collections, so a new instance can be read
 * without null checks. The optional ones are nullable and stay null until they are set, so check
 * them first. A property can be renamed freely, but its key has to match what the server sends.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>All that the server keeps of a player, as the game gets it at its start.</summary>
public sealed class PlayerGameData : ISfcCompleteRecord
{
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    [SfcParameter("egg")] public List<PlayerEggData> Eggs { get; set; } = [];
    [SfcParameter("breed")] public PlayerBreedingData Breeding { get; set; } = new();
    [SfcParameter("hatchery")] public HatcheryStateData Hatchery { get; set; } = new();
    [SfcParameter("tem")] public TeamStateData TeamState { get; set; } = new();
    /// <summary>
    /// BattleEnergyResourceData derives from ResourceData, so the list can also hold entries that
    /// carry a growth timestamp.
    /// </summary>
    [SfcParameter("res")] public List<ResourceData> Resources { get; set; } = [];

    /// <summary>The buildings that produce something.</summary>
    [SfcParameter("bld")] public List<ResourceBuildingServerData> Generators { get; set; } = [];

    [SfcParameter("bdb")] public BuildingsStateData BuildingState { get; set; } = new();
    /// <summary>
    /// The milliseconds sit two levels down, in Map.Offset.
    /// </summary>
    [SfcParameter("to", optional: true)] public TimeOffsetData? TimeOffset { get; set; }
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("cap")] public CapacityStateData CapacityState { get; set; } = new();

    /// <summary>Every kind of dragon that the player has ever owned.</summary>
    [SfcParameter("odrg")] public List<string> OwnedDragons { get; set; } = [];

    [SfcParameter("acc")] public AccountData AccountData { get; set; } = new();
    /// <summary>
    /// A list of id and points, unlike the trust in RewardPayload, which is a dictionary by dragon
    /// id.
    /// </summary>
    [SfcParameter("trust")] public List<TrustPointsData> TrustPoints { get; set; } = [];
    [SfcParameter("pgd", optional: true)] public PlayerGuildData? GuildData { get; set; }
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
    /// <summary>
    /// Independent of the remote part below: either can be null while the other is set.
    /// </summary>
    [SfcParameter("arenaPrivate", optional: true)] public ArenaData.PrivateData? ArenaPrivateData { get; set; }
    [SfcParameter("arenaRemote", optional: true)] public ArenaData.RemoteData? ArenaRemoteData { get; set; }

    /// <summary>By the name of the feature.</summary>
    [SfcParameter("features", optional: true)] public Dictionary<string, bool>? FeatureAvailability { get; set; }

    /// <summary>The rewards of the book of dragons that are claimed, by family.</summary>
    [SfcParameter("cdrg")] public Dictionary<string, List<int>> BookState { get; set; } = [];

    /// <summary>
    /// Holds the same kind of dictionary, under the same key, as AlphaRuleSeenResponse returns.
    /// </summary>
    [SfcParameter("misc", optional: true)] public MiscellaneousData? MiscellaneousData { get; set; }
    /// <summary>
    /// The quest requests for getting and migrating return this same type, but there it starts as
    /// an empty object instead of null.
    /// </summary>
    [SfcParameter("tieredQuests", optional: true)] public TieredQuestStateData? TieredQuestStateData { get; set; }
    [SfcParameter("drafts", optional: true)] public DraftsStateData? DraftsStateData { get; set; }
    [SfcParameter("rewardVideos", optional: true)] public RewardVideosStateData? RewardVideosStateData { get; set; }
    [SfcParameter("systPrompts", optional: true)] public SystemPromptTrackingDataStorage? SystemPromptTrackingDatas { get; set; }
}
