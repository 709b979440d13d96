/*
 * Finds the earliest next change among the raids of guilds with a player, and is woken when a
 * guild is founded or joined.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>Keeps the raids going in each guild that has a player.</summary>
internal sealed class RaidClock : IDueWork, IGuildListener
{
    /// <summary>
    /// The cast makes Min return null when no guild qualifies, instead of throwing.
    /// </summary>
    public long? CatchUp(ServiceWorld world) => world.Guilds.All
        .Where(guild => !guild.MemberIds.All(Neighbourhood.IsNeighbour)).ToList()
        .Min(guild => (long?)GuildRaids.Of(world, guild).NextChange);

    public void OnGuildChanged(GuildChange change, ServiceWorld world)
    {
        if (change.Kind is GuildChangeKind.Founded or GuildChangeKind.Joined)
        {
            world.Due.WakeAt<RaidClock>(change.Time);
        }
    }
}
