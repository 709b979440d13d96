/*
 * Keeps a deadline for each open attack in a shared document and acts on those that have passed.
 * SetDeadline writes or removes an entry and wakes this work in time; CatchUp forfeits what is
 * due, announces a new season and returns when it must run next.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Ends the attacks that have gone silent or outlasted their season, and tells everybody when a new season has begun.</summary>
internal sealed class ArenaClock : IDueWork
{
    /// <summary>
    /// Null until the first CatchUp, which therefore only remembers the season and announces
    /// nothing.
    /// </summary>
    private Season? _season;

    /// <param name="deadline">None when the attack is over.</param>
    public static void SetDeadline(Player player, long? deadline)
    {
        var deadlines = player.World.Shared.Open<OpenDuels>().Deadlines;
        deadlines.Remove(player.Account.Id);
        if (deadline is { } time)
        {
            deadlines[player.Account.Id] = time;
            // Without this the work could sleep past a deadline that is earlier than its next
            // planned run.
            player.World.Due.WakeAt<ArenaClock>(time);
        }
    }

    public long? CatchUp(ServiceWorld world)
    {
        // A deadline equal to now is already due. The list is a copy, because Forfeit removes
        // entries while the loop runs.
        foreach (var (accountId, deadline) in world.Shared.Read<OpenDuels>().Deadlines.Where(duel => duel.Value <= world.Now).ToList())
        {
            world.ChangePlayer(accountId, player => Forfeit(player, deadline));
        }

        var season = Season.At(world.Now);
        foreach (var accountId in _season == null || _season == season ? [] : world.Online.AccountIds)
        {
            world.Online.Push(accountId, new LeaderBoardUpdated());
        }

        _season = season;
        // Read again after the forfeits. The season's end keeps the sequence from being empty:
        // deadlines 500 and 900 with an end at 700 give 500.
        return world.Shared.Read<OpenDuels>().Deadlines.Values.Append(season.End).Min();
    }

    private static void Forfeit(Player player, long deadline)
    {
        var seat = player.Arena;
        // Done even if no battle is left to abandon, or the entry would stay due at each run.
        SetDeadline(player, null);
        if (seat.Duels.Abandon())
        {
            // A deadline at the season's down time means that the season ended the attack; any
            // other counts as inactivity.
            player.Tell(new LoseArenaBattleCommmand
            {
                Private = seat.Own,
                Remote = seat.Shared,
                UpdatedResources = player.Game.Resources,
                Inactivity = deadline != seat.Season.DownTime,
            });
        }
    }

    private sealed class OpenDuels
    {
        /// <summary>By attacker.</summary>
        public Dictionary<long, long> Deadlines { get; set; } = [];
    }
}
