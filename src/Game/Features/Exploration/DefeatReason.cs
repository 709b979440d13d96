using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Why the player has just lost a battle, and what he can do about it.</summary>
internal static class DefeatReason
{
    private static IReadOnlyList<PlayerDragonData> Owned => ApplicationFacade.GetModel<PlayerModel>().Dragons.TrainableDragons;

    /// <returns>What he could have done better comes before what the enemies did. Null when there is nothing in particular.</returns>
    public static string? Find(BattleModel battle)
    {
        var team = battle.PlayerTeam.OfType<PlayerDragonData>().ToList();
        if (team.Count == 0)
        {
            return null;
        }

        var enemies = EnemyColors.Of(battle);
        var restriction = BattleDatabase.Get().GetTeamRestrictionDataByName(battle.Data.RawData?.TeamRestrictionId);
        var couldChoose = restriction == null;
        if (Enumerable.Range(0, PlayerTeamData.TeamSize).Any(place =>
            battle.PlayerTeam.ElementAtOrDefault(place) == null && BattleTeamSelection.FindBest(Owned, restriction.GetSlot(place), [.. team], enemies) != null))
        {
            return Localization.Get("defeat_reason_place");
        }

        return DecisiveDeeds.TellWhatWaited(battle.TrackedDataStats)
            ?? (couldChoose ? TellMissingColor(team, enemies) : null)
            ?? DecisiveDeeds.TellWhoWon(battle.TrackedDataStats)
            ?? DescribeLeader(battle, team, enemies);
    }

    /// <summary>A colour that nobody has who would do clearly better than one of the team isn't missed.</summary>
    private static string? TellMissingColor(List<PlayerDragonData> team, EnemyColors? enemies)
    {
        if (Exchange.Find([.. team], restriction: null, enemies)?.Better is not { } better || team.Exists(member => member.Data!.ClassType == better.Data!.ClassType))
        {
            return null;
        }

        var (color, name) = (better.Data!.ClassType, WayToGrow.Name(better));
        return enemies?.FindRival(color) is { } rival
            ? Localization.Format("defeat_reason_colour_risky", Sign(color), name, Sign(rival))
            : Localization.Format("defeat_reason_colour", Sign(color), name);
    }

    /// <summary>The colour that beats him is only advised when it does well against those before him, too.</summary>
    private static string? DescribeLeader(BattleModel battle, List<PlayerDragonData> team, EnemyColors? enemies)
    {
        var strongest = team.MaxBy(static dragon => dragon.GetPowerRating())!.Data!.ClassType;
        return DragonDatabase.Get().GetDragonById(battle.Data.RawData?.Bosses?.FirstOrDefault()?.EnemyGuid) is { } leader
            && enemies?.GetAdvantage(BattleUtil.DragonClassWeaknesses[leader.ClassType]) > 0
            && BattleUtil.DragonClassWeaknesses[strongest] == leader.ClassType && BattleUtil.DragonClassWeaknesses[leader.ClassType] != strongest
            ? Localization.Format("defeat_reason_leader", Sign(strongest), Sign(BattleUtil.DragonClassWeaknesses[leader.ClassType]))
            : null;
    }

    private static string Sign(DragonClass color) => $"<sprite={(int)FontUtil.GetFontIconFromClass(color)}>";
}
