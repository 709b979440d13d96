using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player can change about a battle that he has just lost, when it was more than a matter of strength.</summary>
internal static class DefeatReason
{
    /// <summary>Dragons are ready more often, also those of somebody who doesn't think of it.</summary>
    private const int TurnsForAnAbility = 4;

    /// <returns>One sentence, or null when there is nothing in particular.</returns>
    public static string? Find(BattleModel battle)
    {
        var team = battle.PlayerTeam.OfType<PlayerDragonData>().ToList();
        if (team.Count == 0)
        {
            return null;
        }

        var couldChoose = string.IsNullOrEmpty(battle.Data.RawData?.TeamRestrictionId);
        if (couldChoose && team.Count < PlayerTeamData.TeamSize && WasAnybodyLeft([.. team]))
        {
            return Localization.Get("defeat_reason_place");
        }

        if (HasHardlyCast(battle))
        {
            return Localization.Get("defeat_reason_abilities");
        }

        return couldChoose && MissingColors.Find(team) is [var missing, ..]
            ? Localization.Format("defeat_reason_colour", Sign(BattleUtil.ElementToClassReference[missing]))
            : DescribeLeader(battle, team);
    }

    private static bool WasAnybodyLeft(List<PlayerDragonData?> team) =>
        BattleTeamSelection.FindBest(ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons, new TeamRestrictionSlotData(), team, leader: null) != null;

    private static bool HasHardlyCast(BattleModel battle) =>
        battle.TrackedDataStats is { } statistics && statistics.BattleTurnInfos.Count > TurnsForAnAbility * (statistics.PlayerCasts + 1);

    private static string? DescribeLeader(BattleModel battle, List<PlayerDragonData> team)
    {
        var strongest = team.MaxBy(static dragon => dragon.GetPowerRating())!.Data!.ClassType;
        return DragonDatabase.Get().GetDragonById(battle.Data.RawData?.Bosses?.FirstOrDefault()?.EnemyGuid) is { } leader
            && BattleUtil.DragonClassWeaknesses[strongest] == leader.ClassType && BattleUtil.DragonClassWeaknesses[leader.ClassType] != strongest
            ? Localization.Format("defeat_reason_leader", Sign(strongest), Sign(BattleUtil.DragonClassWeaknesses[leader.ClassType]))
            : null;
    }

    private static string Sign(DragonClass color) => $"<sprite={(int)FontUtil.GetFontIconFromClass(color)}>";
}
