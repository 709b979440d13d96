/*
 * Keeps switches, versions and ids of the environment as data only. OrvaneConfig has no property
 * for this record, so it is held apart from the game configuration. Its text and its map can be
 * null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Settings of the server environment.</summary>
[Record]
public partial class OrvaneEnvironmentConfig
{
    [Field(1)] public partial bool CheatEnabled { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? CdnTarget { get; set; }
    [Field(3), Refers(To.Nothing)] public partial OrderedDictionary<string, string>? TapjoyIndirections { get; set; }
    [Field(4)] public partial int OnlineOptionVersion { get; set; }
    [Field(5)] public partial int LeaderboardId { get; set; }
    [Field(6)] public partial int PreviousLeaderboardId { get; set; }
    [Field(7)] public partial bool AdVideoServerToServerActivated { get; set; }
}
