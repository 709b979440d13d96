namespace Kelvar;

/// <summary>Which other dragons of its kind are given up when one is trained. The game warns by the choice that the server makes.</summary>
public static class TrainingCopies
{
    /// <summary>
    /// Those that are missed least, and none that is breeding. Fewer than asked for when there aren't enough. A place in a team is filled
    /// again sooner than another dragon has earned as many stars.
    /// </summary>
    public static List<PlayerDragonData> Choose(
        PlayerDragonData dragon, int count, IEnumerable<PlayerDragonData> roster, List<PlayerTeamData> teams, List<PlayerTeamData.Member> defenders) =>
    [
        .. roster.Where(other => other.Id == dragon.Id && other.Uid != dragon.Uid && string.IsNullOrEmpty(other.BreedSpot))
            .OrderBy(copy => defenders.Exists(member => member.Uid == copy.Uid))
            .ThenBy(copy => copy.Tier)
            .ThenBy(copy => teams.Exists(team => team.ContainsDragon(copy.Uid)))
            .ThenBy(copy => (copy.Level, copy.AbilityRank))
            .ThenBy(copy => copy.Uid, StringComparer.Ordinal)
            .Take(count),
    ];
}
