/*
 * Checks how the trophy leaderboard follows the player's own score and when its rows are fetched.
 * Two tests feed small lists from Make to a model and change the score directly; the other two
 * watch the lists of a running game through TamperingWeb, which can answer in the server's place.
 * The constructor runs before each test and returns only when the game has arrived and its list is
 * filled, so the tests can read Trophies at once.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using OmbrelNet.WebServices;
using Social;
using Social.Leaderboard;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Arena;

public sealed class LeaderboardTests : IDisposable
{
    /// <summary>
    /// The player's account id. Where a case starts without it, the model itself has to add a row
    /// with this key.
    /// </summary>
    private const long Me = 1;

    private readonly Tourist _tourist = new("veteran");
    private readonly TamperingWeb _web = new();

    public LeaderboardTests()
    {
        // Attached before the player arrives, so that the requests of the login already pass
        // through it.
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        _tourist.Until(() => Trophies?.TopScores.Count > 0 && Trophies.PlayerScore.Score > 0);
    }

    private static LeaderboardProvider Provider => SocialManager.Instance.GetManager<LeaderboardProvider>();

    /// <summary>
    /// Null until the provider has a list under this id, which the wait in the constructor allows
    /// for.
    /// </summary>
    private static LeaderboardModel? Trophies => Provider.Leaderboards.GetValueOrDefault(LeaderboardProvider.AllTimeTrophiesLeaderboardId);

    public void Dispose()
    {
        _tourist.Dispose();
        _web.Dispose();
    }

    /// <summary>Accounts with their scores, the player being 1. Behind "^" and "v" stand the ranks that somebody has won or lost.</summary>
    [Fact]
    public void A_match_moves_the_player_on_the_list_before_the_server_does()
    {
        (string Before, int Change, string After, bool IsRanked)[] cases =
        [
            ("2:300 3:200 1:100", 100, "2:300 1:200^1 3:200v1", true),
            ("2:300 3:200 1:100", 99, "2:300 3:200 1:199", true),
            ("2:300 3:200 1:100", 500, "1:600^2 2:300v1 3:200v1", true),
            ("1:300 2:200 3:100", -100, "2:200^1 1:200v1 3:100", true),
            ("1:300 2:200 3:100", -250, "2:200^1 3:100^1 1:50v2", true),
            ("1:300 2:200", -301, "2:200^1", true),
            ("1:300 2:200", 0, "1:300 2:200", false),
            ("2:300 3:200", 200, "2:300 1:200^1 3:200v1", true),
            ("2:300 3:200", -1, "2:300 3:200", false),
        ];
        // On equal scores the player goes first: 100 + 100 draws level with account 3 and passes
        // it, while 100 + 99 moves nobody. 300 - 301 is below zero, so the player leaves the list,
        // and that still counts as a change. Null is expected for a change of 0 and for a player
        // who was not listed and stays so.
        foreach (var (before, change, after, isRanked) in cases)
        {
            var model = Make([.. before.Split(' ').Select(row => row.Split(':')).Select(row => (long.Parse(row[0]), long.Parse(row[1])))]);
            Assert.Equal(isRanked, model.UpdatePlayerScore(change) != null);
            // The case stands on both sides so that a failure tells which one it was.
            Assert.Equal($"{before} {change}: {after}", $"{before} {change}: {Show(model)}");
            // Show does not print ranks, so they are checked here: 1, 2, 3 and so on without a
            // gap.
            Assert.Equal(Enumerable.Range(1, model.TopScores.Count), model.TopScores.Values.Select(row => row.Rank));
        }
    }

    [Fact]
    public void On_a_full_list_the_last_makes_room_for_who_is_as_good()
    {
        // The ids begin at 10, so the player is not among them and starts at 0. The last of the
        // 500 rows is account 509 with 501 points.
        var model = Make([.. Enumerable.Range(0, LeaderboardProvider.TopLeaderboardAccountCount).Select(place => (place + 10L, 1000L - place))]);
        // 500 points are one short of the last row, but they are kept: one more makes 501, which
        // ties with account 509 and pushes it out.
        Assert.Null(model.UpdatePlayerScore(500));
        var entered = model.UpdatePlayerScore(1)!;
        Assert.Equal((501, 500, 500), (entered.Score, entered.Rank, model.TopScores.Count));
        Assert.DoesNotContain(509, model.TopScores.Keys);
    }

    [Fact]
    public void The_list_is_fetched_at_the_login_follows_a_duel_and_is_still_there_after_a_restart()
    {
        // The keys are copied, because the list is compared with them after the restart.
        var (ranks, score) = (Trophies!.TopScores.Keys.ToList(), Trophies.PlayerScore.Score);
        Assert.Equal(ArenaModel.Trophies, score);
        Assert.Equal(Trophies.TopScores.Values.OrderByDescending(row => row.Score), Trophies.TopScores.Values);
        // The event carries the amounts from before the battle. With 30 fewer than the player has
        // now, the list must add the difference of 30.
        ApplicationFacade.GetEventBus<ArenaEventBus>().ArenaBattleEnded.Invoke(
            new Dictionary<ResourceType, int> { [ResourceType.Trophy] = ArenaModel.Trophies - 30 }, new Dictionary<string, int>());
        Assert.Equal(score + 30, Trophies.PlayerScore.Score);

        // It is still fresh, and nobody is asked.
        _web.Answer = static command => command.Contains("eaderboard") ? throw new InvalidOperationException("It was asked for again.") : null;
        _tourist.Restart();
        Assert.Equal(ranks, Trophies!.TopScores.Keys);
    }

    [Fact]
    public void A_refresh_that_has_failed_is_tried_again_when_the_next_is_due()
    {
        var asked = 0;
        // The first request gets the text "null", an empty result; a null from the lambda leaves
        // later ones to the usual server. The counter is interlocked because answers may be given
        // on another thread.
        _web.Answer = command => command == "topAccountsLeaderboard" && Interlocked.Increment(ref asked) == 1 ? "null" : null;
        // The empty model must be in place before the controller is made, as its timestamp of 0 is
        // what makes a refresh due.
        var model = Provider.Leaderboards[LeaderboardController.ACTIVE_LEADERBOARD] = new LeaderboardModel(LeaderboardController.ACTIVE_LEADERBOARD, 120);
        using var controller = new LeaderboardController(SocialManager.Instance);
        _tourist.Until(() => asked == 1);
        _tourist.Settle();
        Assert.Equal((1, 0), (asked, model.LastRefreshTimestamp));

        // Exactly the model's refresh interval. Two requests in all show that the failure was not
        // retried any earlier.
        _tourist.Leap(TimeSpan.FromSeconds(120));
        _tourist.Until(() => model.LastRefreshTimestamp > 0);
        Assert.Equal(2, asked);
    }

    /// <summary>
    /// The order of the rows gives their ranks. If the player has no row, Find returns a default
    /// tuple and the score becomes 0.
    /// </summary>
    private static LeaderboardModel Make(List<(long Id, long Score)> rows)
    {
        var model = new LeaderboardModel(7, 120);
        model.UpdateScores([.. rows.Select((row, place) => new TopAccountLeaderboardScore { AccountId = row.Id, LeaderboardScore = row.Score, LeaderboardRank = place + 1 })]);
        model.PlayerScore.Score = rows.Find(row => row.Id == Me).Score;
        return model;
    }

    /// <summary>
    /// A loss is stored as a negative number and shown without its sign: a Differential of -2
    /// becomes "1:50v2".
    /// </summary>
    private static string Show(LeaderboardModel model) => string.Join(' ', model.TopScores.Select(row => $"{row.Key}:{row.Value.Score}" + row.Value.Differential switch
    {
        0 => "",
        > 0 and var won => $"^{won}",
        var lost => $"v{-lost}",
    }));
}
