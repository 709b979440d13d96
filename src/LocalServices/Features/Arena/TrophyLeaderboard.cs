/*
 * Answers three web commands about arena trophies: which leaderboards exist, a slice of the
 * ranking, and the scores of chosen accounts. Offer registers them by name, and GetTop and
 * GetScores then serve calls from the ladder of the season at the world's current time. Nothing is
 * kept between calls. Asking for another leaderboard brings an empty list, not a refusal.
 */
using System.Globalization;
using Kelvar.LocalServices.Web;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>What the web services tell of everybody's trophies. The lists of the seasons come with the arena.</summary>
internal sealed class TrophyLeaderboard(ServiceWorld world) : IWebFeature
{
    private const long Id = 1;
    private const long RefreshRateInSeconds = 120;

    private IEnumerable<(long Id, int Trophies)> Everybody => new Ladder(world, Season.At(world.Now)).Everybody;

    public void Offer(WebCommandTable commands)
    {
        commands.Add("activeLeaderboardsList", static _ => new ActiveLeaderboardListResponse { LeaderboardIds = [Id] });
        commands.Add("topAccountsLeaderboard", GetTop);
        commands.Add("leaderboardScoresByAccountIds", GetScores);
    }

    /// <summary>
    /// A missing name reads as null, which fails to parse like text, overflow or anything below 1,
    /// so GetTop can subtract 1 without going negative.
    /// </summary>
    private static int ReadRank(WebCall call, string name) => int.TryParse(call.Parameters.GetValueOrDefault(name), CultureInfo.InvariantCulture, out var rank) && rank > 0
        ? rank
        : throw new WebRefusal($"The command needs a {name} above 0.");

    private TopAccountsLeaderboardResponse GetTop(WebCall call)
    {
        var (first, last) = (ReadRank(call, "minLeaderboardRank"), ReadRank(call, "maxLeaderboardRank"));
        var isKnown = call.Parameters.GetValueOrDefault("leaderboardId") == $"{Id}";
        // Places are numbered before the skip, so ranks stay absolute: 11 to 20 takes 20, numbers
        // them and drops 10. Equal trophies go by the lower id, which keeps pages consistent.
        return new()
        {
            RefreshRateInSeconds = RefreshRateInSeconds,
            TopLeaderboardScores =
            [
                .. (isKnown ? Everybody : []).OrderByDescending(entry => entry.Trophies).ThenBy(entry => entry.Id).Take(last)
                    .Select((entry, place) => new TopAccountLeaderboardScore { AccountId = entry.Id, LeaderboardScore = entry.Trophies, LeaderboardRank = place + 1 })
                    .Skip(first - 1),
            ],
        };
    }

    /// <summary>Who has never entered the arena has none.</summary>
    private LeaderboardScoresByAccountIdsResponse GetScores(WebCall call)
    {
        var accounts = call.ReadList("leaderboardIds").Contains($"{Id}") ? call.FindAccounts("accountIds", world.Accounts).ToDictionary(account => account.Id) : [];
        return new()
        {
            Entries =
            [
                .. from entry in Everybody
                   where accounts.ContainsKey(entry.Id)
                   let best = accounts[entry.Id].Player?.Game.ArenaRemoteData?.HighScoreSeason ?? 0
                   select new LeaderboardScoresByAccountIds
                   {
                       // The recorded best may be absent or behind, so the maximum never falls
                       // below the score: 300 recorded and 420 now gives 420.
                       AccountId = entry.Id,
                       LeaderboardScores = [new() { LeaderboardId = Id, Score = entry.Trophies, LeaderboardMaxScore = Math.Max(best, entry.Trophies) }],
                   },
            ],
        };
    }
}
