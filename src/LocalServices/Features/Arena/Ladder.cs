namespace Kelvar.LocalServices.Features;

/// <summary>Where everybody stands in one season, without a look into any account. The neighbours' trophies follow from their strength.</summary>
public sealed class Ladder(ServiceWorld world, Season season)
{
    /// <summary>The trophies of the real players who have entered the season.</summary>
    public IReadOnlyDictionary<long, int> Players => Table.Players;

    /// <summary>Real players and neighbours.</summary>
    public IEnumerable<(long Id, int Trophies)> Everybody
    {
        get
        {
            var table = Table;
            return table.Players.Select(entry => (entry.Key, entry.Value))
                .Concat(world.Neighbours.All.Select(neighbour => (neighbour.Id, TrophiesOf(neighbour, table))));
        }
    }

    private LadderTable Table => world.Shared.Read<LadderTable>(season.Number);

    public int TrophiesOf(Neighbour neighbour) => TrophiesOf(neighbour, Table);

    public List<ArenaLeaderboardEntryData> GetTop() =>
    [
        .. Everybody.OrderByDescending(entry => entry.Trophies).ThenBy(entry => entry.Id).Take(ArenaSetup.Current.LeaderboardLength)
            .Select((entry, place) => new ArenaLeaderboardEntryData { Id = entry.Id, Score = entry.Trophies, Rank = place + 1 }),
    ];

    public void Enter(long playerId, int trophies) => world.Shared.Open<LadderTable>(season.Number).Players[playerId] = trophies;

    /// <summary>Keeps what a neighbour has won from a real player, or lost to one.</summary>
    public void Shift(long neighbourId, int trophies)
    {
        var shifts = world.Shared.Open<LadderTable>(season.Number).Shifts;
        shifts[neighbourId] = shifts.GetValueOrDefault(neighbourId) + trophies;
    }

    private int TrophiesOf(Neighbour neighbour, LadderTable table)
    {
        var crowd = ArenaSetup.Current.Neighbours;
        var step = neighbour.Strength * (crowd.Trophies.Count - 1);
        var usual = (int)double.Lerp(crowd.Trophies[(int)step], crowd.Trophies[(int)Math.Ceiling(step)], step % 1);
        var day = Math.Clamp(world.Now, season.Start, season.DownTime) / TimeSpan.MillisecondsPerDay;
        var sway = neighbour.Dice("trophies", day).Next(-crowd.DailySway, crowd.DailySway + 1);
        return Math.Max(usual + (neighbour.Place < crowd.Legends ? crowd.LegendsLead : 0) + sway + table.Shifts.GetValueOrDefault(neighbour.Id), 0);
    }

    private sealed class LadderTable
    {
        public Dictionary<long, int> Players { get; set; } = [];

        public Dictionary<long, int> Shifts { get; set; } = [];
    }
}
