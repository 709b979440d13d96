namespace Kelvar.LocalServices.Features;

/// <summary>Pins new missions in the place of claimed ones while their players are there. The others get them when they come back.</summary>
internal sealed class MissionRenewal : IDueWork, IPlayerUpkeep
{
    public static void Plan(Player player)
    {
        if (NextFor(player.State) is { } due)
        {
            player.World.Due.WakeAt<MissionRenewal>(due);
        }
    }

    /// <summary>A game that has only lost its connection does not ask for the missions again, and may have missed the last news of them.</summary>
    public void Apply(Player player)
    {
        Plan(player);
        player.Missions.Announce();
    }

    public long? CatchUp(ServiceWorld world)
    {
        var waiting = world.Online.AccountIds.Select(id => (Id: id, Due: NextFor(world.Accounts.Find(id)?.Player))).ToList();
        foreach (var (id, _) in waiting.Where(account => account.Due <= world.Now))
        {
            world.ChangePlayer(id, player =>
            {
                player.Missions.Renew();
                player.Missions.Announce();
            });
        }

        return waiting.Select(account => account.Due).Where(due => due > world.Now).Min();
    }

    private static long? NextFor(SavedPlayer? player) =>
        player?.Missions.CurrentPlayerMissions.Select(mission => mission?.MissionClaimTime).Where(time => time > 0).Min() + MissionBoard.RenewalPause;
}
