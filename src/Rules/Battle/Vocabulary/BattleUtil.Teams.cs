using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>Who may join a team, and the teams that the player has saved.</content>
public static partial class BattleUtil
{
    private const int NumberOfTeams = 5;

    /// <summary>Whether a dragon may not join the team: it or its kind is there already, it is too young, or it is busy breeding.</summary>
    /// <param name="canBeSameMetaName">Whether two forms of one character may fight side by side.</param>
    public static bool IsDragonLockedFromTeam(
        DragonDatabase dragons, PlayerDragonData dragonData, List<PlayerDragonData?> dragonTeam, bool canBeBaby, bool canBeSameMetaName)
    {
        var members = dragonTeam.OfType<PlayerDragonData>().ToList();
        return members.Exists(member => member.Id == dragonData.Id || member.Uid == dragonData.Uid)
            || (!canBeBaby && dragonData.Tier < 1)
            || !string.IsNullOrEmpty(dragonData.BreedSpot)
            || (!canBeSameMetaName && members.Exists(member => IsSameCharacter(dragons, dragonData, member)));
    }

    /// <summary>Whether the team has a free place and one of the dragons may take it.</summary>
    public static bool IsAnyDragonAvailableForTeam(
        DragonDatabase dragons,
        IReadOnlyList<PlayerDragonData> availableDragons,
        List<PlayerDragonData?> dragonTeam,
        int teamSize,
        bool canBeSameMetaName) =>
        dragonTeam.Count(static member => member is not null) < teamSize
        && availableDragons.Any(dragon => !IsDragonLockedFromTeam(dragons, dragon, dragonTeam, canBeBaby: true, canBeSameMetaName));

    /// <summary>The saved teams with a dragon, or nobody, in each place.</summary>
    /// <param name="findDragon">Finds a dragon of the player by its uid; null when the player no longer has it.</param>
    public static List<List<PlayerDragonData?>> GetBattleTeamsFromPlayerTeamData(
        IReadOnlyList<PlayerTeamData> playerTeams, Func<string, PlayerDragonData?> findDragon)
    {
        var teams = new List<List<PlayerDragonData?>>(NumberOfTeams);
        for (var index = 0; index < NumberOfTeams; index++)
        {
            var places = new PlayerDragonData?[PlayerTeamData.TeamSize];
            foreach (var member in index < playerTeams.Count ? playerTeams[index].Dragons : [])
            {
                if (member.Position >= 0 && member.Position < places.Length)
                {
                    places[member.Position] = findDragon(member.Uid);
                }
            }

            teams.Add([.. places]);
        }

        return teams;
    }

    private static bool IsSameCharacter(DragonDatabase dragons, PlayerDragonData one, PlayerDragonData other) =>
        dragons.GetDragonById(one.Id) is { } kind
        && dragons.GetDragonById(other.Id) is { } otherKind
        && !DragonUtils.IsDifferentDragonMetaName(kind, otherKind);
}
