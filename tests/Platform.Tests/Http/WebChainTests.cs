/*
 * Sends web requests through the client's full chain while a Detour stands before the server, to
 * script answers, keep silent or record what arrives. A test usually logs in, sets an answer for a
 * command, sends a request and looks at its state, error or payload. Next call times in the
 * answers make the client hold back later requests of the same kind, which is how the tests reach
 * the queue and the cache. Recorded requests show what really left the client.
 */
using Kelvar.Platform.Tests.Auth;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using Routes = OmbrelNet.WebServices.Routes;
using HttpMethod = OmbrelNet.Framework.HttpMethod;

namespace Kelvar.Platform.Tests.Http;

/// <summary>The chain of the web services as the login builds it, with a server that does what the real one seldom does.</summary>
public sealed class WebChainTests : IDisposable
{
    private const string OwnName = "accountGamerId";

    private readonly LoginTest _test = new(withDetour: true);

    private Detour Web => _test.Detour;

    public void Dispose() => _test.Dispose();

    /// <summary>
    /// The status is judged first, then the JSON, then its content. A missing "data" or the unknown
    /// code "?" cannot be read, whereas "m" is read and then refused as a failure. Even an empty
    /// error list counts as an error, but null does not. The last case shows that a byte order mark
    /// and null fields do no harm.
    /// </summary>
    [Theory]
    [InlineData(404, "", typeof(WebServicesRequestFormatException))]
    [InlineData(408, "", typeof(WebServicesRequestException))]
    [InlineData(503, "", typeof(WebServicesRequestOverloadException))]
    [InlineData(200, "", typeof(WebServicesRequestJsonException))]
    [InlineData(200, "<html>", typeof(WebServicesRequestJsonException))]
    [InlineData(200, """{"uri":"x"}""", typeof(WebServicesRequestJsonException))]
    [InlineData(200, """{"uri":"x","data":{"failureReasonCode":"?"}}""", typeof(WebServicesRequestJsonException))]
    [InlineData(200, """{"uri":"x","data":{},"error":[]}""", typeof(WebServicesRequestInvalidResponseException))]
    [InlineData(200, """{"uri":"x","data":{"failureReasonCode":"m"}}""", typeof(HttpResponseException))]
    [InlineData(200, "\uFEFF{\"uri\":\"x\",\"data\":{\"failureReasonCode\":null},\"error\":null,\"nextCallTimeMillis\":null}", null)]
    public void Each_kind_of_answer_ends_the_request_in_its_own_way(int status, string body, Type? expected)
    {
        _test.LogIn();
        Web.Answer("deleteGuild", status, body);

        Assert.Equal(expected, _test.Send(new DeleteGuildRequest(new() { GuildId = 5 })).Error?.GetType());
    }

    [Fact]
    public void Limits_from_before_the_login_hold_a_request_back_until_their_time()
    {
        // Has to be set before the login, which fetches the limits. The name in capitals still
        // applies to accountGamerId.
        Web.AnswerWithData(
            "rateLimiterStateEntries",
            $$"""{"collectionData":[{"uri":"ACCOUNTGAMERID","requestMethod":"Get","requestServer":"OutsideServices","nextCallTimeMillis":{{In(90)}}}]}""");
        _test.LogIn();
        var (first, second) = (new GetGamerId(), new GetGamerId());
        var (delay, before) = (TimeSpan.Zero, 0);
        first.OnRateLimitedEvent += (_, args) => delay = args.Delay;
        second.OnQueuedEvent += (_, args) => before = args.NumberPreviousRequestsQueued;

        _test.Start(first.Send());
        var hasEnded = _test.Start(second.Send());
        // A request of another kind passes while the two wait, so the limit holds for its own
        // command only.
        Assert.Equal(SendingState.Done, _test.Send(new GetGamerIdChangeState()).SendingState);

        // The first request waits for the time and the second for the first, hence one request
        // before it.
        Assert.Equal((SendingState.RateLimited, SendingState.Queued, 1), (first.SendingState, second.SendingState, before));
        // The 90 seconds are counted from before the login, so part of them may be gone by now.
        Assert.InRange(delay.TotalSeconds, 1, 90);
        Assert.Empty(Web.RequestsFor(OwnName));
        // Two seconds more than the limit, after which the first request goes out and the second
        // follows it.
        _test.Client.Stage.Run(seconds: 92);
        _test.WaitUntil(hasEnded);
        Assert.Equal((SendingState.Done, SendingState.Done), (first.SendingState, second.SendingState));
    }

    [Fact]
    public void A_request_that_is_held_back_gets_the_cached_answer_with_what_the_player_has_done_since()
    {
        _test.LogIn();
        // The next call time makes the later requests for the guild information wait, and a
        // request that has to wait is answered from the cache.
        Web.AnswerWithData("accountGuildInfo", """{"guildInvitations":[{"guildId":3}]}""", nextCall: In(90));
        _test.Send(new GetAccountGuildInfoRequest());
        var found = new OmbrelNet.WebServices.CreateGuildRequest(new() { GuildAlias = "Embers" });

        Web.AnswerWithData("createGuild", """{"failureReasonCode":"a"}""");
        // A refused creation must leave the cached answer as it was.
        Assert.True(_test.Send(found).IsError);
        Assert.Null(AskCache().GuildInfo);

        Web.AnswerWithData("createGuild", """{"guildId":7}""");
        Assert.True(_test.Send(found).Continue);
        // The server has sent only the id. The name comes from the body of the request, and who
        // creates a guild is its master.
        Assert.Equal((7, "Embers", true), (AskCache().GuildId, AskCache().GuildInfo!.GuildAlias, AskCache().GuildInfo!.IsGuildMaster));

        Web.Answer("quitGuild", 200, """{"uri":"quitGuild","error":["no"]}""");
        _test.Send(new QuitGuildRequest());
        // The answer carried an error, so the player is still in guild 7.
        Assert.Equal(7, AskCache().GuildId);

        Web.AnswerWithData("quitGuild", "null");
        Assert.True(_test.Send(new QuitGuildRequest()).Continue);
        // Leaving clears the guild but keeps the invitation, which goes only when it is declined.
        Assert.Equal((null, 1), (AskCache().GuildId, AskCache().GuildInvitations.Count));

        Web.AnswerWithData("declineGuildInvite", "null");
        Assert.True(_test.Send(new DeclineGuildInviteRequest(new() { GuildId = 3, AccountIdSender = 77 })).Continue);
        Assert.Empty(AskCache().GuildInvitations);
        // A single request has reached the server, so what changed in between was worked out by
        // the client.
        Assert.Single(Web.RequestsFor("accountGuildInfo"));

        // Checks the state each time, so that a fresh answer from the server cannot pass for a
        // cached one.
        AccountGuildInfoResponse AskCache()
        {
            var request = _test.Send(new GetAccountGuildInfoRequest());
            Assert.Equal(SendingState.Cached, request.SendingState);
            return request.Payload!.Data!;
        }
    }

    [Fact]
    public void Scores_of_several_answers_add_up_in_the_cache()
    {
        const string Command = "leaderboardScoresByAccountIds";
        _test.LogIn();
        // The server names account 1 only, although 1 and 2 are asked for. This answer sets no
        // next call time, so the question for account 3 can still go out.
        Web.AnswerWithData(Command, Scores(1, 10));
        Ask(1, 2);
        Web.AnswerWithData(Command, Scores(3, 30), nextCall: In(90));
        Ask(3);

        var cached = _test.Send(new GetLeaderboardScoresByAccountIdsRequest(Body(3, 2, 1)));
        var unknown = new GetLeaderboardScoresByAccountIdsRequest(Body(2, 4));
        // Started without waiting for its end, since a request that the cache cannot serve stays
        // held back.
        _test.Start(unknown.Send());
        _test.WaitUntil(() => unknown.SendingState == SendingState.RateLimited);

        // The entries follow the order of the question, not that of the answers. Account 2 was
        // asked for before and had no score, so it is known as 0; account 4 was never asked for,
        // so the other request gets no cached answer at all.
        Assert.Equal([(3, 30), (2, 0), (1, 10)], cached.Payload!.Data!.Entries.Select(entry => (entry.AccountId, entry.LeaderboardScores.Single().Score)));
        Assert.Null(unknown.Payload);

        void Ask(params long[] accounts) => _test.Send(new GetLeaderboardScoresByAccountIdsRequest(Body(accounts)));

        static LeaderboardScoresByAccountIdsBody Body(params long[] accounts) => new() { AccountIds = [.. accounts], LeaderboardIds = [7] };

        static string Scores(int account, int score) =>
            $$"""{"collectionData":[{"collectionWebResourceId":{{account}},"leaderBoardScores":[{"leaderboardId":7,"leaderboardScore":{{score}}}]}]}""";
    }

    [Fact]
    public void The_last_cookie_goes_back_until_the_next_login()
    {
        _test.LogIn();
        foreach (var cookie in new[] { "server=3", "" })
        {
            // Each round replaces the script, adds its cookie to the answer and lets the real
            // server do the rest.
            Web.Script(OwnName, context =>
            {
                context.Response.Headers.SetCookie = cookie;
                return Web.PassOnAsync(context);
            });
            _test.Send(new GetGamerId());
        }

        _test.Send(new GetGamerId());
        _test.Client.Get<IGameServer>().Disconnect();
        _test.LogIn();
        _test.Send(new GetGamerId());

        // The first request has no cookie yet and the second returns the one just set. The empty
        // cookie in the second answer does not displace it, so the third sends it again, and the
        // new login starts without one.
        Assert.Equal([null, "server=3", "server=3", null], Web.RequestsFor(OwnName).Select(request => request.Headers.GetValueOrDefault("Cookie")));
    }

    [Fact]
    public void A_request_without_an_answer_ends_by_its_owner_by_the_clock_or_with_the_session()
    {
        _test.LogIn();
        Web.KeepSilent(OwnName);

        var cancelled = SendUntil(static request => request.Cancel());
        // A cancelled request is not a failed one, so it has no error.
        Assert.Equal((true, null), (cancelled.IsCancelled, cancelled.Error));
        Assert.IsType<TaskTimeoutException>(SendUntil(_ => _test.Client.Stage.Run(seconds: 16)).Error);
        // Comes last because it ends the session that the other two need.
        Assert.IsType<WebServicesRequestNotConnectedException>(SendUntil(_ => _test.Client.Get<IGameServer>().Disconnect()).Error);

        Request SendUntil(Action<Request> end)
        {
            var (request, count) = (new GetGamerId(), Web.RequestsFor(OwnName).Length);
            var hasEnded = _test.Start(request.Send());
            // Waits until the request has arrived, so that it is ended under way and not while
            // still in the client. The count from before is needed because earlier rounds have
            // left their requests in the record.
            _test.WaitUntil(() => Web.RequestsFor(OwnName).Length > count);
            end(request);
            _test.WaitUntil(hasEnded);
            return request;
        }
    }

    [Fact]
    public void What_a_command_holds_cannot_change_where_it_goes()
    {
        _test.LogIn();
        Web.AnswerWithData("find", "{}");

        _test.Send(new Find(new() { Guild = "../a b?" }));

        // The guild fills the path, where its slash, space and question mark are escaped, and is
        // left out of the query. The other properties follow sorted by name: the list is joined by
        // commas, null is written as a word, and a space becomes a plus.
        Assert.Equal("/outsideservices/command/..%2Fa%20b%3F/find?all=True&ids=1%2C2&none=null&text=x+y%26z", Web.Requests.Last().Address);
    }

    /// <summary>
    /// Uses the real clock, in Unix milliseconds as the answers carry them.
    /// </summary>
    private static long In(int seconds) => TimeProvider.System.GetUtcNow().AddSeconds(seconds).ToUnixTimeMilliseconds();

    /// <summary>
    /// The part in braces is replaced by the property of that name in the body.
    /// </summary>
    private sealed class Find(FindBody body) : Request<FindBody, GetGamerIdBody>(Routes.OutsideServices, HttpMethod.Get, "{guild}/find", body);

    private sealed class FindBody
    {
        public string Text { get; set; } = "x y&z";

        public string? Guild { get; set; }

        public bool All { get; set; } = true;

        public int[] Ids { get; set; } = [1, 2];

        public string? None { get; set; }
    }
}
