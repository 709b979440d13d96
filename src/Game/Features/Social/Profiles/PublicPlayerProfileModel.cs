/*
 * Holds a fetched profile as a snapshot stamped with the server's time, by which NeedsRefresh
 * judges its age.
 */
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a player shows of themselves, as it was when it was fetched.</summary>
public sealed class PublicPlayerProfileModel(long accountId, GetPublicProfileResponse profile) : GameInfoBase
{
    public const long RefreshRate = 2 * TimeSpan.MillisecondsPerMinute;

    public long LastGetTimestamp { get; } = Now;

    public long AccountId { get; } = accountId;

    public List<PlayerDragonData> Dragons { get; } = profile.Dragon;

    public List<PlayerTeamData> Teams { get; } = profile.Teams ?? [];

    public long Xp { get; } = profile.Xp;

    public int ArenaTrophies { get; } = profile.Trophies;

    /// <summary>
    /// Worked out once here, so later changes to the team don't alter it.
    /// </summary>
    public int DefensivePower { get; } = ArenaModel.GetArenaTeamPower(profile.DefensiveTeam);

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>
    /// Exactly 120,000 ms after fetching it is still fresh; at 120,001 ms it needs a refresh.
    /// </summary>
    public bool NeedsRefresh() => LastGetTimestamp + RefreshRate < Now;
}
