/*
 * Drives the timing rules of GameSyncModel with a server clock that the tests set by hand. A test
 * installs a refresh for Arena and calls SyncAt with milliseconds counted from Start, which moves
 * the clock, runs a frame and starts a refresh if both the model and the Arena entry agree.
 * SyncReceived and SyncFailed play the server's answer, and _refreshes counts what was started.
 */
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Core;

public sealed class GameSyncTests : IDisposable
{
    private const long Start = 1_700_000_000_000;

    private readonly Frames _frames = new();
    private readonly ServerClock _clock = new();
    private readonly GameSyncModel _model = new() { IsActive = true };
    private int _refreshes;

    public GameSyncTests()
    {
        ApplicationFacade.RegisterModel<ApplicationModel>();
        ApplicationFacade.RegisterModel(new TimeModel(_clock));
        // Comes last because it runs a frame, for which the time model should already be
        // registered.
        SetTime(0);
    }

    private GameSyncData Arena => _model.GameSyncData[GameSyncType.Arena];

    public void Dispose()
    {
        ApplicationFacade.ClearAll();
        _frames.Dispose();
    }

    [Fact]
    public void A_refresh_is_due_one_period_after_the_last_answer_and_not_while_one_runs()
    {
        Arena.IsActive = true;
        Arena.Install(() => _refreshes++);

        SyncAt(0);
        SyncAt(1000);
        Assert.Equal(1, _refreshes);

        // The answer comes at 1,000, so 181,000 is exactly one period of 180,000 later and still
        // too early. One millisecond more makes the refresh due.
        _model.SyncReceived(GameSyncType.Arena);
        SyncAt(181_000);
        Assert.Equal(1, _refreshes);
        SyncAt(181_001);
        Assert.Equal(2, _refreshes);

        SyncAt(361_000);
        Assert.Equal(2, _refreshes);
        SyncAt(361_001); // the answer never came
        Assert.Equal(3, _refreshes);
    }

    [Fact]
    public void A_forced_refresh_and_a_shorter_period_come_sooner()
    {
        Arena.IsActive = true;
        Arena.Install(() => _refreshes++);
        // CanSync takes no type, so all types are answered at 0 before it is expected to say no.
        foreach (var type in _model.GameSyncData.Keys)
        {
            _model.SyncReceived(type);
        }

        Assert.False(_model.CanSync(Start + 1000));
        _model.UpdateSyncRefreshRate(GameSyncType.Arena, 25_000);
        SyncAt(25_001);
        Assert.Equal(1, _refreshes);
        _model.SyncReceived(GameSyncType.Arena);

        _model.ForceSync(GameSyncType.Arena);
        SyncAt(25_002);
        Assert.Equal(2, _refreshes);
    }

    [Fact]
    public void A_refresh_that_is_called_for_while_another_is_on_its_way_follows_it()
    {
        Arena.IsActive = true;
        Arena.Install(() => _refreshes++);
        SyncAt(0);
        _model.ForceSync(GameSyncType.Arena);
        SyncAt(1000);
        Assert.Equal(1, _refreshes);

        // The forced request has waited for this answer. It then runs at 1,001 without a new
        // period, and only once, as 1,002 shows.
        _model.SyncReceived(GameSyncType.Arena);
        SyncAt(1001);
        Assert.Equal(2, _refreshes);
        _model.SyncReceived(GameSyncType.Arena);
        SyncAt(1002);
        Assert.Equal(2, _refreshes);
    }

    [Fact]
    public void A_refresh_that_fails_again_and_again_is_tried_soon_but_more_and_more_seldom()
    {
        Arena.IsActive = true;
        Arena.Install(() =>
        {
            _refreshes++;
            _model.SyncFailed(GameSyncType.Arena);
        });

        List<int> counts = [];
        for (var second = 0; second <= 600; second++)
        {
            SyncAt(second * 1000);
            if (second is 10 or 60 or 600)
            {
                counts.Add(_refreshes);
            }
        }

        // These are totals: two tries within 10 seconds, two more by 60 and four more by 600. A
        // plain period of 180 seconds would give only 1, 1 and 4.
        Assert.Equal([2, 4, 8], counts);
    }

    [Fact]
    public void Nothing_is_refreshed_without_a_way_or_a_reason()
    {
        Arena.IsActive = true;
        Assert.False(Arena.SyncRequired(Start));

        // Now there is a callback, but its condition refuses.
        Arena.Install(() => _refreshes++, () => false);
        Assert.False(Arena.SyncRequired(Start));
    }

    /// <summary>Does what the controller does in a frame at that server time.</summary>
    private void SyncAt(long milliseconds)
    {
        SetTime(milliseconds);
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        if (_model.CanSync(now) && Arena.SyncRequired(now))
        {
            Arena.DoSync(now);
        }
    }

    private void SetTime(long milliseconds)
    {
        // The clock is set before the frame runs, so that the frame already sees the new time.
        _clock.Current = DateTimeOffset.FromUnixTimeMilliseconds(Start + milliseconds);
        _frames.Run();
    }

    private sealed class ServerClock : INetworkTime
    {
        public DateTimeOffset? Current { get; set; }

        public DateTimeOffset GetCurrentOrDefault() => Current ?? DateTimeOffset.UnixEpoch;
    }
}
