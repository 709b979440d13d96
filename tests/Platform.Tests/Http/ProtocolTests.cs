using System.Collections.Concurrent;
using Kelvar.Platform.Tests.Core;
using Microsoft.AspNetCore.Http;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using HttpMethod = OmbrelNet.Framework.HttpMethod;

namespace Kelvar.Platform.Tests.Http;

public sealed class EngineProtocolTests : ProtocolTests
{
    [Fact]
    public void A_request_from_another_thread_is_sent_from_the_main_thread()
    {
        var threads = new ConcurrentBag<int>();
        Client.Get<IDebugEventMediator>().Event += DebugEventDelegateExtensions.MakeSynchronous(_ => threads.Add(Environment.CurrentManagedThreadId));
        Server.Answer("x", 200);

        Client.Wait(Task.Run(() => Send(Request)));

        Assert.Equal([Environment.CurrentManagedThreadId], threads.Distinct());
    }

    private protected override IHttpProtocol Make() => Assert.IsType<EngineHttpProtocol>(Client.Get<IHttpProtocol>());
}

public sealed class SocketProtocolTests : ProtocolTests
{
    private protected override IHttpProtocol Make() => new SocketHttpProtocol(
        new SocketUserAgentProvider(Client.Get<IBuildInformation>(), Client.Get<INetworkInformation>(), Client.Get<IPlatformInformation>()),
        Client.Get<IDebugEventMediator>(),
        Client.Stage.Clock);
}

/// <summary>What holds for both protocols, since either may stand in for the other.</summary>
public abstract class ProtocolTests : IDisposable
{
    private readonly IHttpProtocol _protocol;

    private protected ProtocolTests() => _protocol = Make();

    private protected Detour Server { get; } = new();

    private protected TestFramework Client { get; } = new();

    private protected RawHttpRequest Request => new() { Url = $"{Server.RootUrl}x?page=2&token=let-me-in" };

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        (_protocol as SocketHttpProtocol)?.Dispose();
        Client.Dispose();
        Server.Dispose();
    }

    [Fact]
    public void Everything_gets_there_and_back_whatever_the_status()
    {
        var large = new string('d', 200_000);
        Server.Answer("x", 404, large);
        var headers = new Dictionary<string, string> { ["Content-Type"] = "text/egg" };

        var answer = Client.Wait(Send(Request with { Method = HttpMethod.Put, Headers = headers, Body = [.. "egg"u8] }));
        headers["User-Agent"] = "mine";
        Client.Wait(Send(Request with { Headers = headers }));

        Assert.Equal((404, large), (answer.ResponseCode, System.Text.Encoding.ASCII.GetString(answer.Response)));
        var (put, get) = (Server.Requests.First(), Server.Requests.Last());
        Assert.Equal(("PUT", "egg", "text/egg"), (put.Method, put.Body, put.Headers["Content-Type"]));
        Assert.Matches(@"^KELVAR/2\.0\.0\.\S+ OmbrelNet/\S+ [^()]+ \S+/\S+$", put.Headers["User-Agent"]);
        Assert.Equal(("mine", false), (get.Headers["User-Agent"], get.Headers.ContainsKey("Content-Type")));
    }

    [Fact]
    public void A_slow_answer_may_take_its_time_as_long_as_it_keeps_coming()
    {
        using var next = new SemaphoreSlim(0);
        Server.Script("x", async context =>
        {
            while (true)
            {
                await context.Response.WriteAsync("d");
                await next.WaitAsync(context.RequestAborted);
            }
        });
        var received = 0L;
        var sending = Send(Request with { Progress = size => Volatile.Write(ref received, size) });

        for (var part = 1; part <= 4; part++)
        {
            Client.WaitUntil(() => Volatile.Read(ref received) == part);
            Client.Stage.Run(seconds: 4);
            Assert.False(sending.IsCompleted);
            next.Release();
        }

        Client.WaitUntil(() => Volatile.Read(ref received) == 5);
        Client.Stage.Run(seconds: 6);
        var error = Assert.Throws<TimeoutException>(() => Client.Wait(sending));
        Assert.Equal($"Request \"GET {Server.RootUrl}x?page=2&token=(hidden)\" timed out after 5 seconds.", error.Message);
    }

    [Fact]
    public void Each_way_to_get_no_answer_ends_in_its_own_way()
    {
        Assert.Throws<NotSupportedException>(() => Client.Wait(Send(Request with { Method = HttpMethod.Patch })));

        Server.KeepSilent("x");
        using var cancellation = new CancellationTokenSource();
        var sending = Send(Request, cancellation.Token);
        Client.WaitUntil(() => Server.Requests.Count == 1);
        cancellation.Cancel();
        Assert.ThrowsAny<OperationCanceledException>(() => Client.Wait(sending));

        Server.Answer("x", 200, "too much");
        Assert.EndsWith("larger than 3 bytes.", Assert.Throws<NetworkException>(() => Client.Wait(Send(Request with { SizeLimit = 3 }))).Message);

        var refused = Assert.Throws<NetworkException>(() => Client.Wait(Send(new RawHttpRequest { Url = "http://me:let-me-in@127.0.0.1:1/x" })));
        Assert.StartsWith("Failed to send request \"GET http://127.0.0.1:1/x\": ", refused.Message);
    }

    private protected abstract IHttpProtocol Make();

    private protected Task<RawHttpResponse> Send(RawHttpRequest request, CancellationToken cancellation = default) =>
        _protocol.SendAsync(request, cancellation, TimeSpan.FromSeconds(5));
}
