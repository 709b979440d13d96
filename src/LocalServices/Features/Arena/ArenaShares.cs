/*
 * Puts arena state into players: the regular upkeep, the defence of a neighbour, and a made-up
 * season for a prepared player. The last is the involved one. ArenaShare.Apply sets the standing,
 * lets WriteLog fight the listed battles against neighbours, has LeadUpTo adjust the trophies in
 * the rows, and then sets the standing once more.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Gives every player both halves of the arena.</summary>
internal sealed class ArenaUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Arena.KeepUp();
}

/// <summary>A neighbour's defence, as his profile shows it.</summary>
internal sealed class NeighbourDefence : INeighbourShare
{
    /// <summary>
    /// The number of defenders follows from the trophies he has now, not from a season's high
    /// score.
    /// </summary>
    public void Apply(Neighbour neighbour, Player player) => player.Arena.DefendWithBest(player.Arena.SlotsAt(player.Arena.Trophies));
}

/// <summary>A prepared player's season so far. The battles of his log are played against the neighbours around him.</summary>
internal sealed class ArenaShare() : PlayerShare<ArenaShare.Career>("arena")
{
    protected override void Apply(Career career, Player player)
    {
        var seat = player.Arena;
        seat.Shared.HighScoreSeason = career.Best;
        seat.SetTrophies(career.Trophies);
        seat.DefendWithBest(career.Defenders);
        WriteLog(career, player);
        // Needs the finished log, because it reckons backwards from the trophies that the career
        // ends with.
        LeadUpTo(career.Trophies, seat.Shared.BattleHistory);
        // Set a second time, so that nothing the battles did to trophies or high score remains.
        // The high score goes first, since SetTrophies only ever raises it: a Best below Trophies
        // ends up equal to Trophies. SetTrophies also drops defenders whose places aren't open at
        // that score.
        seat.Shared.HighScoreSeason = career.Best;
        seat.SetTrophies(career.Trophies);
        (seat.Own.CurrentWinStreak, seat.Own.WinStreakTimestamp) = (career.Streak, player.Now - TimeSpan.MillisecondsPerDay);
        seat.Own.ClaimedSeasonRewards =
            [.. from step in player.Content.Arena.GetStandings() where step.TrophyCount <= career.ClaimedUpTo && !string.IsNullOrEmpty(step.RewardGuid) select step.TrophyCount];
        player.Wallet[ResourceType.Medal] = career.Medals;
        player.Energies.Fill(ResourceType.ArenaReroll);
        player.State.Arena.RestsUntil = player.Now + (ArenaSetup.Current.Neighbours.HoursBetweenAttacks * TimeSpan.MillisecondsPerHour);
    }

    /// <summary>Each battle began with what the one before had left, and the last has left what the player has.</summary>
    private static void LeadUpTo(int trophies, IEnumerable<ArenaBattleData> log)
    {
        foreach (var row in log.OrderByDescending(static row => row.EndTimestamp))
        {
            // From 500 trophies, a last battle that brought 20 began at 480, and one before it
            // that cost 10 began at 490. Rows with the same end time keep their order in the log,
            // newest first, because the sort is stable.
            row.TotalPlayerTrophies = trophies -= row.TrophiesPlayer;
        }
    }

    private static void WriteLog(Career career, Player player)
    {
        var (world, seat) = (player.World, player.Arena);
        var ladder = new Ladder(world, seat.Season);
        var near = world.Neighbours.All.Where(neighbour => !world.Guilds.AreTogether(player.Account.Id, neighbour.Id))
            .OrderBy(neighbour => Math.Abs(ladder.TrophiesOf(neighbour) - career.Trophies));
        // Oldest first, because Log inserts at the top. Each battle gets its own neighbour, the
        // nearest in trophies first; battles beyond the number of neighbours are dropped.
        foreach (var (battle, neighbour) in career.Battles.OrderByDescending(battle => battle.MinutesAgo).Zip(near))
        {
            // A battle from before the season is moved to its start, so several may share one
            // time.
            var time = Math.Max(player.Now - (battle.MinutesAgo * TimeSpan.MillisecondsPerMinute), seat.Season.Start);
            if (battle.Defended)
            {
                NeighbourAttacks.Attack(neighbour, player, ArenaBattleType.Offensive, time, neighbour.Dice("log"));
                continue;
            }

            var opponent = Rival.Find(neighbour.Id, world)!.OfferTo(career.Trophies, time);
            var row = NeighbourAttacks.Fight(player, ArenaBattleType.Offensive, opponent, time, neighbour.Dice("log"));
            // Reckoned from the career's final trophies, not from those that LeadUpTo later writes
            // into the row.
            row.MedalsPlayer = row.PlayerWon ? seat.Rules.GetMedalsForWin(career.Trophies, opponent.OpponentTeam.Count, isRevenge: false, isCheater: false) : 0;
            seat.Log(row);
        }
    }

    public sealed class Career
    {
        public int Trophies { get; set; }

        public int Best { get; set; }

        public int Medals { get; set; }

        public int Streak { get; set; }

        /// <summary>How many of the strongest dragons defend.</summary>
        public int Defenders { get; set; }

        /// <summary>The last step of the road whose reward was taken.</summary>
        public int ClaimedUpTo { get; set; }

        public List<PastBattle> Battles { get; set; } = [];
    }

    public sealed class PastBattle
    {
        public int MinutesAgo { get; set; }

        public bool Defended { get; set; }
    }
}
