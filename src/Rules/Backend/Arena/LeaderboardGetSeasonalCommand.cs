using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A season of the arena and its leaders.</summary>
[SfcServerEvent("n.arena.leaderboard_get_season_success")]
public sealed class LeaderboardGetSeasonalCommand : SfcServerEvent
{
    [SfcParameter("season")] public ArenaSeasonData SeasonData { get; set; } = new();

    /// <summary>0 for the current one.</summary>
    [SfcParameter("seasonId")] public long SeasonId { get; set; }

    [SfcParameter("shop", optional: true)] public ShopStateData? Shop { get; set; }

    public static BusEvent<LeaderboardGetSeasonalCommand> SeasonalLeaderboardReceived { get; } = new();
}
