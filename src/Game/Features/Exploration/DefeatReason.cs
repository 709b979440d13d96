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
        var couldChoose = string.IsNullOrEmpty(battle.Data.RawData?.TeamRestrictionId);
        if (couldChoose && team.Count < PlayerTeamData.TeamSize && BattleTeamSelection.FindBest(Owned, new TeamRestrictionSlotData(), [.. team], enemies) != null)
        {
            return Localization.Get("defeat_reason_place");
        }

        return DecisiveDeeds.TellWhatWaited(battle.TrackedDataStats)
            ?? (couldChoose ? TellMissingColor(team, enemies) : null)
            ?? DecisiveDeeds.TellWhoWon(battle.TrackedDataStats)
            ?? DescribeLeader(battle, team, enemies);
    }

    /// <summary>The one that would have done best against the enemies, as long as somebody has it who is worth a place.</summary>
    private static string? TellMissingColor(List<PlayerDragonData> team, EnemyColors? enemies)
    {
        var missing = MissingColors.Find(team).ConvertAll(static gem => BattleUtil.ElementToClassReference[gem]);
        return missing.OrderByDescending(color => enemies?.GetAdvantage(color) ?? 0)
            .Select(color => (Color: color, Exchange: FindExchange(team, color, enemies)))
            .Where(static found => found.Exchange != null)
            .Select(found => enemies?.FindRival(found.Color) is { } rival
                ? Localization.Format("defeat_reason_colour_risky", Sign(found.Color), WayToGrow.Name(found.Exchange!), Sign(rival))
                : Localization.Format("defeat_reason_colour", Sign(found.Color), WayToGrow.Name(found.Exchange!)))
            .FirstOrDefault();
    }

    /// <summary>For the one that brings the least of those that aren't alone with their colour.</summary>
    private static PlayerDragonData? FindExchange(List<PlayerDragonData> team, DragonClass color, EnemyColors? enemies)
    {
        var weakest = team
            .Where(member => team.Exists(other => other != member && other.Data!.ClassType == member.Data!.ClassType))
            .MinBy(member => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1));
        var others = team.ConvertAll(member => member == weakest ? null : member);
        var best = BattleTeamSelection.FindBest(Owned.Where(dragon => dragon.Data!.ClassType == color || dragon == weakest), new TeamRestrictionSlotData(), others, enemies);
        return best == weakest ? null : best;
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
