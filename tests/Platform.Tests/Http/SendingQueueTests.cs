/*
 * Checks how SendingQueue orders, delays and cancels requests, with a clock and a connection that
 * the tests control. Send hands a request to the queue, which passes it to Wire once nothing holds
 * it back, and Wire leaves it open until Answer is called. The status and the next call time in
 * that answer decide when a following request may go out. Time moves only when a test advances the
 * clock, so pauses of minutes cost no real time.
 */
using Kelvar.Platform.Tests.GameServer;
using Microsoft.Extensions.Time.Testing;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.WebServices;
using OmbrelNet.WebServices.Implementation;
using HttpMethod = OmbrelNet.Framework.HttpMethod;
using Routes = OmbrelNet.WebServices.Routes;

namespace Kelvar.Platform.Tests.Http;

public sealed class SendingQueueTests
{
    private readonly FakeTimeProvider _clock = new();
    private readonly Wire _wire = new();
    private readonly SendingQueue _queue;
    private int _sent;

    public SendingQueueTests()
    {
        // The configured time-out is for the start only.
        _queue = new SendingQueue(new NetworkTime(_clock), behavior: null!, _clock, Routes.OutsideServices, null);
        // Wire becomes the connection behind the queue, so this has to happen before the first
        // Send.
        _queue.Extend(_wire);
    }

    [Fact]
    public async Task Requests_of_one_kind_go_in_turn_and_who_gives_up_holds_nobody_up()
    {
        var states = new List<(LimitState, int)>();
        using var cancellation = new CancellationTokenSource();
        var first = Send("a");
        var second = Send("a", (state, place) => states.Add((state, place.PreviousQueuedRequestCount)), cancellation.Token);
        var third = Send("A");
        var other = Send("b");
        // Names are compared without regard to case, so "A" waits behind "a" while "b" has a line
        // of its own. Nothing is awaited here, because a request is already sent or queued when
        // SendAsync returns.
        Assert.Equal(["a", "b"], _wire.Commands);
        Assert.Equal([(LimitState.Queued, 1)], states);

        // The second request is still queued, so Wire has never seen it and owes it no answer. The
        // two answers below go to "a" and "b" in the order of sending, and the one to "a" lets "A"
        // out as third command.
        cancellation.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => second);
        _wire.Answer(200);
        _wire.Answer(200);
        await Task.WhenAll(first, other).WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
        await _wire.WaitFor(3);
        _wire.Answer(200);
        await third.WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// A next call 30 seconds ahead holds back "a" but not "b", so two commands are out; at 200
    /// seconds "b" waits too and only one is out. A 404 brings a pause of 60 seconds by itself.
    /// After a 408 nothing waits and all three are out.
    /// </summary>
    [Theory]
    [InlineData(30, 200, 0, false)]
    [InlineData(200, 200, 0, true)]
    [InlineData(0, 404, 60, false)]
    [InlineData(0, 408, -1, false)]
    public async Task The_server_decides_when_the_next_request_may_come(int nextCall, int status, int pause, bool holdsAll)
    {
        var sending = Send("a");
        _wire.Answer(status, _clock.GetUtcNow().AddSeconds(nextCall).ToUnixTimeMilliseconds());
        await sending;
        // Stays zero when the callback is not called, as after the 408, where the expected value
        // is Max(0, Max(0, -1)) = 0.
        var remaining = TimeSpan.Zero;

        var next = Send("a", (_, place) => remaining = place.TimeRemaining!.Value);
        _ = Send("b");

        Assert.Equal(TimeSpan.FromSeconds(Math.Max(0, Math.Max(nextCall, pause))), remaining);
        Assert.Equal(holdsAll ? 1 : pause < 0 ? 3 : 2, _wire.Commands.Count);
        _clock.Advance(remaining + TimeSpan.FromSeconds(1));
        await _wire.WaitFor(3);
    }

    /// <summary>
    /// The third failure in a row starts the pause. In 500, 500, 200, 500 the success starts the
    /// count anew, so the last failure is only the first of a new row.
    /// </summary>
    [Theory]
    [InlineData(new[] { 500, 500 }, false)]
    [InlineData(new[] { 500, 502, 500 }, true)]
    [InlineData(new[] { 500, 500, 200, 500 }, false)]
    public async Task Three_failures_in_a_row_are_followed_by_a_pause_for_which_not_everybody_waits(int[] statuses, bool hasPause)
    {
        foreach (var status in statuses)
        {
            var sending = Send("a");
            _wire.Answer(status);
            await sending;
        }

        // With this flag a request that would have to wait is cancelled at once, so IsCanceled
        // shows a pause without moving the clock.
        Assert.Equal(hasPause, Send("a", flags: RequestFlags.CancelInsteadOfQueue).IsCanceled);
    }

    private Task<ResponseInstruction> Send(
        string command, RateLimitCallback? callback = null, CancellationToken cancellation = default, RequestFlags flags = RequestFlags.None)
    {
        var request = new HttpRequest<GetGamerIdBody, Payload<string>>(
            Routes.OutsideServices, HttpMethod.Get, command, null, new GetGamerIdBody(), flags);
        return _queue.SendAsync(new RequestInstruction(++_sent, request, typeof(string)) { RateLimitCallback = callback }, cancellation);
    }

    private sealed class Wire : HttpConnection
    {
        /// <summary>
        /// Unanswered requests, oldest first. Answer on an empty queue throws, so a test may only
        /// answer what has really been sent.
        /// </summary>
        private readonly Queue<TaskCompletionSource<ResponseInstruction>> _open = new();
        private readonly SemaphoreSlim _sent = new(0);
        private int _counted;

        public List<string> Commands { get; } = [];

        public override Task<ResponseInstruction> SendAsync(
            RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
        {
            var answer = new TaskCompletionSource<ResponseInstruction>();
            Commands.Add(instruction.Request.Command!);
            _open.Enqueue(answer);
            // Released last, so that a test woken by WaitFor finds the command and its open answer
            // in place.
            _sent.Release();
            return answer.Task;
        }

        public void Answer(int status, long nextCall = 0) => _open.Dequeue().SetResult(new ResponseInstruction(
            new HttpResponse<Payload<string>> { Body = new Payload<string> { NextCallTimeMillis = nextCall } }, status));

        /// <summary>
        /// The count is the total since the start, not the number still to come: _counted remembers
        /// the releases that earlier calls have used up.
        /// </summary>
        public async Task WaitFor(int count)
        {
            for (; _counted < count; _counted++)
            {
                Assert.True(await _sent.WaitAsync(Transport.Limit), $"Only {_counted} requests were sent.");
            }
        }
    }
}
