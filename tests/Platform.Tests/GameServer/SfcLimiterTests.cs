using Microsoft.Extensions.Time.Testing;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.GameServer;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class SfcLimiterTests
{
    private readonly FakeTimeProvider _clock = new(new DateTimeOffset(2024, 1, 1, 0, 0, 0, TimeSpan.Zero));
    private readonly SfcLimiterList _queue = new();
    private readonly DisabledServices _disabled = new();
    private readonly SfcLimiter _limiter;
    private long _lastId;

    public SfcLimiterTests()
    {
        var behavior = new NetworkBehaviorInformation(new EmptyConfiguration());
        _limiter = new SfcLimiter(_disabled, behavior, new NetworkTimeProvider(_clock), _queue, _clock);
    }

    [Fact]
    public void One_request_of_a_command_goes_at_a_time_and_the_oldest_first()
    {
        _limiter.Initialize([]);
        var first = NewRequest();
        _limiter.SetExpectation(first.Request, true);
        Assert.Equal(LimitState.Queued, StateOf("c.vg"));
        Assert.Equal(LimitState.None, StateOf("c.or"));
        PendingRequest[] waiting = [NewRequest(), NewRequest()];
        Array.ForEach(waiting, _limiter.AddToQueue);
        Assert.Empty(Release());

        _limiter.SetNextCallTime(first, 0);

        Assert.Equal([waiting[0]], Release());
        _limiter.Cancel(waiting[0].Request);
        Assert.Equal([waiting[1]], Release());
    }

    [Fact]
    public void A_command_waits_for_the_time_that_the_server_names()
    {
        _limiter.Initialize([new SfcLimitCommand("c.vg", In(seconds: 5))]);
        Assert.Equal(new SfcLimit(LimitState.RateLimited, TimeSpan.FromSeconds(5), 0), _limiter.GetLimit("c.vg"));

        _clock.Advance(TimeSpan.FromSeconds(5));

        Assert.Equal(LimitState.None, StateOf("c.vg"));
    }

    [Theory]
    [InlineData(100, LimitState.None)]
    [InlineData(101, LimitState.RateLimited)]
    public void A_very_long_wait_holds_all_commands_back(int seconds, LimitState others)
    {
        _limiter.Initialize([]);
        _limiter.SetNextCallTime(NewRequest(), In(seconds));

        Assert.Equal(others, StateOf("c.or"));
    }

    [Fact]
    public void Without_a_table_nothing_waits()
    {
        _disabled.Set(["OMBRELNETRATELIMITHANDLING"]);
        _limiter.Initialize([new SfcLimitCommand("c.vg", In(seconds: 5))]);

        Assert.Equal(LimitState.None, StateOf("c.vg"));
    }

    private long In(int seconds) => _clock.GetUtcNow().AddSeconds(seconds).ToUnixTimeMilliseconds();

    private LimitState StateOf(string command) => _limiter.GetLimit(command).State;

    private PendingRequest NewRequest() => new(new AchievementGetRequest { SequenceId = ++_lastId });

    private List<PendingRequest> Release()
    {
        var released = new List<PendingRequest>();
        _limiter.Update(pending =>
        {
            _limiter.SetExpectation(pending.Request, true);
            released.Add(pending);
        });
        return released;
    }

    private sealed class EmptyConfiguration : IConfigurationLoader
    {
        public System.Text.Json.Nodes.JsonObject RawConfiguration { get; } = [];
    }
}
