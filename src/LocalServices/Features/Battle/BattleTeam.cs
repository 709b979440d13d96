using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Finds the dragons that a player sends into a battle, and refuses a team that the team screen would not have let go.</summary>
internal static class BattleTeam
{
    /// <summary>A guest is made from the restriction: its uid is the client's invention, and nobody owns it.</summary>
    public static List<PlayerDragonData?> Gather(Player player, PlayerTeamData members, TeamRestrictionData? restriction)
    {
        var team = new List<PlayerDragonData?>();
        for (var place = 0; place < PlayerTeamData.TeamSize; place++)
        {
            var slot = restriction.GetSlot(place);
            var uid = members.Dragons.Find(member => member.Position == place)?.Uid;
            var dragon = slot.CreateGuest(player.Content) ?? (string.IsNullOrEmpty(uid) ? null : player.FindDragon(uid));
            if (dragon != null && (slot.IsDisabled() || team.Exists(other => other?.Id == dragon.Id) || !(dragon.IsGuest || player.CanFight(dragon))))
            {
                throw new CommandException($"The dragon {dragon.Id} can't fight in place {place}.", CommandException.ServerError);
            }

            team.Add(dragon);
        }

        return team.Exists(dragon => dragon != null) && restriction.IsMetBy(team, player.Content.Dragons)
            ? team
            : throw new CommandException("This team is not what the battle asks for.", CommandException.ServerError);
    }
}
