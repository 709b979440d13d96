using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The arena's season and the one before it. Both are empty until the server has told them.</summary>
public sealed class ArenaModel : IModel
{
    public const int BaseTeamSlots = 6;

    /// <summary>The places of the defence team.</summary>
    public int TotalTeamSlots => BaseTeamSlots + (ApplicationFacade.GetModel<PlayerModel>().ArenaData.Remote?.DefensiveSlots ?? 0);

    public ArenaSeasonData SeasonData { get; set; } = new();

    public ArenaSeasonData PreviousSeasonData { get; set; } = new();

    /// <summary>Dragons beyond the first six add less than their power.</summary>
    public static int GetArenaTeamPower(IReadOnlyCollection<PlayerDragonData?> team) =>
        (int)Math.Round(DragonUtils.GetPowerRatingFromTeam(team) / (double)OrvaneConfig.GetDefenseTeamPowerMultiplier(Math.Max(team.Count - BaseTeamSlots, 0)));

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
