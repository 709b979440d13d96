using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The arena's season and the one before it. Both are empty until the server has told them.</summary>
public sealed class ArenaModel : IModel
{
    public const int BaseTeamSlots = 6;

    private static readonly string[] LeagueKeys = ["lead", "copper", "bronze", "silver", "gold", "crystal", "challenger"];

    /// <summary>The places of the defence team.</summary>
    public int TotalTeamSlots => BaseTeamSlots + (ApplicationFacade.GetModel<PlayerModel>().ArenaData.Remote?.DefensiveSlots ?? 0);

    public ArenaSeasonData SeasonData { get; set; } = new();

    public ArenaSeasonData PreviousSeasonData { get; set; } = new();

    /// <summary>Such as "Gold II"; empty for no standing.</summary>
    public static string GetStandingLoc(ArenaStanding standing) => standing is < ArenaStanding.Wood1 or > ArenaStanding.Champion ? "" : Localization.Format(
        $"global_arena_rank_{(standing == ArenaStanding.Champion ? "champ" : LeagueKeys[(int)standing / 3])}", new string('I', ((int)standing % 3) + 1));

    public static int GetArenaTeamPower(List<ArenaDragonData> team) => GetDefensePower(
        team.Sum(static dragon => (float)(DragonDatabase.Get().GetDragonById(dragon.Id)?.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank) ?? 0)), team.Count);

    public static int GetArenaTeamPower(IReadOnlyCollection<PlayerDragonData?> team) => GetDefensePower(DragonUtils.GetPowerRatingFromTeam(team), team.Count);

    /// <summary>Dragons beyond the first six add less than their power.</summary>
    private static int GetDefensePower(float sum, int teamSize) =>
        (int)Math.Round(sum / (double)OrvaneConfig.GetDefenseTeamPowerMultiplier(Math.Max(0, teamSize - BaseTeamSlots)));

    public static int GetProtectionUpsellCost() =>
        OrvaneConfig.GetRuneCostForCurrentProtectionUpsell(ApplicationFacade.GetModel<PlayerModel>().ArenaData.Private?.ProtectionPurchaseCount ?? 0);

    public ArenaSeasonState GetSeasonState()
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        var claimedEnd = ApplicationFacade.GetModel<PlayerModel>().ArenaData.Private?.ClaimedSeasonEnd;
        if (PreviousSeasonData.SeasonEnd == 0 || now >= SeasonData.SeasonEnd)
        {
            return ArenaSeasonState.Invalid;
        }

        if (now >= SeasonData.SeasonDownTime)
        {
            return claimedEnd == SeasonData.SeasonEnd ? ArenaSeasonState.DownTime : ArenaSeasonState.Unclaimed;
        }

        return claimedEnd != PreviousSeasonData.SeasonEnd ? ArenaSeasonState.Unclaimed
            : now >= SeasonData.GetGameDowntime(OrvaneConfig.LoadedConfig?.ArenaConfig) ? ArenaSeasonState.Pending
            : now >= SeasonData.SeasonStart ? ArenaSeasonState.Active
            : ArenaSeasonState.Invalid;
    }

    public void Clear()
    {
    }
}
