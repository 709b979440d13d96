using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Somebody as the arena shows him to others: a player, a neighbour or a bot.</summary>
/// <param name="Id">0 for a bot.</param>
public sealed record Rival(long Id, int Trophies, int HighScore, List<ArenaDragonData> Defence)
{
    public bool IsProtected { get; init; }

    public string? BotId { get; init; }

    /// <summary>The words of a bot's made-up name; 0 for everybody else, who goes by his own.</summary>
    public (int Adjective, int Noun) Name { get; init; }

    /// <summary>None where there is no such player.</summary>
    public static Rival? Find(long id, ServiceWorld world) =>
        world.Accounts.Find(id) is { Player: not null } account ? Of(new Player(account, world)) : null;

    public static Rival Of(Player player)
    {
        if (player.World.Neighbours.Find(player.Account.Id) is not { } neighbour)
        {
            var arena = player.Arena;
            return new(player.Account.Id, arena.Trophies, arena.Shared.HighScoreSeason, arena.Defence) { IsProtected = arena.IsProtectedAt(player.Now) };
        }

        var trophies = player.Arena.Trophies;
        return new(neighbour.Id, trophies, trophies, [.. player.Game.Dragons.Take(player.Arena.SlotsAt(trophies)).Select(ArenaRules.Describe)])
        {
            IsProtected = neighbour.Dice("protection", player.Now / TimeSpan.MillisecondsPerDay).NextDouble() < ArenaSetup.Current.Neighbours.ProtectedShare,
        };
    }

    /// <summary>A bot has the challenger's trophies, and dragons as far grown as his best five. A stronger one has more of both.</summary>
    public static Rival Bot(BotArenaTeamData bot, Player challenger, bool isStronger = false)
    {
        var lead = isStronger ? ArenaSetup.Current.StrongerBots : new();
        var best = challenger.Arena.Strongest.Take(PlayerTeamData.TeamSize).ToList();
        var (level, rank) = ((int)Math.Ceiling((int)best.Average(dragon => dragon.Level) * lead.Growth), (int)best.Average(dragon => dragon.AbilityRank));
        var team =
            from id in bot.DragonInfo ?? []
            let kind = challenger.Content.Dragons.GetDragonById(id)!
            let reached = Math.Min(level, kind.MaxLevel)
            select new ArenaDragonData
            {
                Id = id,
                Level = reached,
                Tier = challenger.Content.GetTierForLevel(kind, reached),
                AbilityRank = Math.Max(rank, 1),
            };
        var trophies = challenger.Arena.Trophies + lead.Trophies;
        return new(0, trophies, trophies, [.. team]) { BotId = bot.Id, Name = DrawName(challenger.Random) };
    }

    /// <summary>Of a dragon on average, since a defence may have more of them than an attack.</summary>
    public static double PowerOf(IEnumerable<ArenaDragonData> team, GameContent content) =>
        team.Average(dragon => content.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));

    /// <summary>What a challenger is told of him, with the trophies at stake.</summary>
    public ArenaMatchmakingData OfferTo(int challengerTrophies, long time, double trophyMultiplier = 1) => new()
    {
        OpponentId = Id,
        BotId = BotId,
        OpponentTeam = Defence,
        OpponentAdjective = Name.Adjective,
        OpponentNoun = Name.Noun,
        OpponentTrophies = Trophies,
        OpponentHighScore = HighScore,
        TrophiesWin = (int)Math.Round(ArenaSetup.Current.Win.At(Trophies - challengerTrophies) * trophyMultiplier),
        TrophiesLost = -ArenaSetup.Current.Loss.At(challengerTrophies - Trophies),
        Timestamp = time,
    };

    private static (int, int) DrawName(Random dice) =>
        (dice.Next(ArenaSetup.Current.Neighbours.Adjectives) + 1, dice.Next(ArenaSetup.Current.Neighbours.Nouns) + 1);
}
