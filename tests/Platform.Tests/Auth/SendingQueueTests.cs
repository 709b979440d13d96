/*
 * Drives SendingQueue with a clock that moves only by hand and a Wire that leaves each request
 * open until the test answers it. So a test can look at what was sent, answer in the order of
 * sending, move the clock and wait for the next request to arrive. Requests with the same command,
 * whatever its case, wait for one another.
 */
using Kelvar.Platform.Tests.GameServer;
using Microsoft.Extensions.Time.Testing;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.WebServices;
using HttpMethod = OmbrelNet.Framework.HttpMethod;

namespace Kelvar.Platform.Tests.Auth;

public sealed class SendingQueueTests
{
    private readonly FakeTimeProvider _clock = new();
    private readonly Wire _wire = new();
    private readonly SendingQueue _queue;

    public SendingQueueTests() => _queue = new SendingQueue(new NetworkTime(_clock), _clock, _wire);

    [Fact]
    public async Task Requests_of_one_kind_go_in_turn_and_who_gives_up_holds_nobody_up()
    {
        var states = new List<(LimitState, int)>();
        using var cancellation = new CancellationTokenSource();
        var first = Send("a");
        var second = Send("a", (state, _, before) => states.Add((state, before)), cancellation.Token);
        var third = Send("A");
        var other = Send("b");
        // A and a are one kind, so the third request waits as well, while b goes at once.
        Assert.Equal(["a", "b"], _wire.Commands);
        Assert.Equal([(LimitState.Queued, 1)], states);

        cancellation.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => second);
        // Wire answers in the order of sending: first a, then b.
        _wire.Answer(200);
        _wire.Answer(200);
        await Task.WhenAll(first, other).WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
        // The third has to be on the wire before the next Answer, which would otherwise find
        // nothing to dequeue.
        await _wire.WaitFor(3);
        _wire.Answer(200);
        await third.WaitAsync(Transport.Limit, TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// Thirty seconds hold back only the same command, so b makes two; two hundred hold back b as
    /// well. A 404 brings a pause of 60 seconds although the answer names the present moment, and a
    /// 408 brings none, so both requests go at once and make three.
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
        var remaining = TimeSpan.Zero;

        var next = Send("a", (_, left, _) => remaining = left);
        _ = Send("b");

        Assert.Equal(TimeSpan.FromSeconds(Math.Max(0, Math.Max(nextCall, pause))), remaining);
        Assert.Equal(holdsAll ? 1 : pause < 0 ? 3 : 2, _wire.Commands.Count);
        // One second past the end of the wait, so that it has surely run out.
        _clock.Advance(remaining + TimeSpan.FromSeconds(1));
        await _wire.WaitFor(3);
    }

    private Task<ResponseInstruction> Send(string command, RateLimitCallback? callback = null, CancellationToken cancellation = default)
    {
        var request = new HttpRequest<GetGamerIdBody, Payload<string>>(
            Routes.OutsideServices, HttpMethod.Get, command, null, new GetGamerIdBody(), RequestFlags.None);
        return _queue.SendAsync(new RequestInstruction(request, typeof(string), null, RequestFlags.None, callback), cancellation);
    }

    private sealed class Wire : IHttpConnection
    {
        private readonly Queue<TaskCompletionSource<ResponseInstruction>> _open = new();
        private readonly SemaphoreSlim _sent = new(0);
        private int _counted;

        public List<string> Commands { get; } = [];

        public Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
        {
            var answer = new TaskCompletionSource<ResponseInstruction>();
            Commands.Add(instruction.Request.Command);
            _open.Enqueue(answer);
            _sent.Release();
            return answer.Task;
        }

        public void Answer(int status, long nextCall = 0) => _open.Dequeue().SetResult(new ResponseInstruction(
            new HttpResponse<Payload<string>> { Body = new Payload<string> { NextCallTimeMillis = nextCall } }, status));

        /// <summary>
        /// Counts from the start of the test and not from the call, because _counted keeps what was
        /// waited for: after WaitFor(3), another WaitFor(3) returns at once.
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
