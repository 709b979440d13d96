using Kelvar.Platform.Tests.Core;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.WebServices;
using OmbrelNet.WebServices.Implementation;
using Polly;
using HttpMethod = OmbrelNet.Framework.HttpMethod;
using Routes = OmbrelNet.Framework.Routes;

namespace Kelvar.Platform.Tests.Http;

/// <summary>Managers of a game's own, whose chains run under the policies of their routes.</summary>
public sealed class DispatcherTests : IDisposable
{
    private static readonly IRoute Shop = new Route(Routes.Pirro2, "shop", "SHOP");

    private readonly Detour _server = new();
    private readonly TestFramework _client = new();

    public DispatcherTests() => ConfigurationOverrides.Set("RootUrl", _server.RootUrl);

    private IRequestDispatcher Dispatcher => _client.Get<IRequestDispatcher>();

    public void Dispose()
    {
        _client.Dispose();
        _server.Dispose();
        ConfigurationOverrides.Clear();
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void The_highest_priority_serves_a_route_and_all_below_it(int first, int second)
    {
        Assert.Throws<InvalidOperationException>(() => _client.Wait(Send()));
        Use(new(typeof(Manager<int>), first), new(typeof(Manager<string>), second));
        var winner = Dispatcher.GetSubscriberForRoute(Shop);
        Assert.IsType(first > second ? typeof(Manager<int>) : typeof(Manager<string>), winner);
        Assert.False(Dispatcher.TryGetSubscriberForRoute(Routes.DozeveHybrid, out _));

        var tie = Assert.Throws<InvalidOperationException>(() => Use(new(typeof(Manager<int>), 3), new(typeof(Manager<string>), 3)));

        Assert.EndsWith("have the same priority. The priority value is \"3\".", tie.Message);
        Assert.Same(winner, Assert.Single(Dispatcher.GetSubscribers()));
    }

    [Fact]
    public void A_send_that_is_cut_short_says_by_whom()
    {
        Use(new ServiceInformation(typeof(Manager<int>), 0));
        _server.KeepSilent("buy");
        using var cancellation = new CancellationTokenSource();
        var sends = new[] { Send(cancellation: cancellation.Token), Send(timeToLive: TimeSpan.FromSeconds(2)), Send(timeToLive: TimeSpan.MaxValue) };
        _client.WaitUntil(() => _server.Requests.Count == 3);

        cancellation.Cancel();
        _client.Stage.Run(seconds: 3);
        _client.Stage.Run(seconds: 13);
        _client.Get<IDisabledServicesUpdater>().Set(["shop"]);

        Assert.Equal(
            [RequestErrorReason.Canceled, RequestErrorReason.TimeToLive, RequestErrorReason.Timeout, RequestErrorReason.Disabled],
            sends.Append(Send()).Select(send => _client.Wait(send).Error!.Reason));
        Assert.Equal(3, _server.Requests.Count);
        Assert.True(((IRequestError)Assert.Throws<UnwrapFailedException>(() => _client.Wait(sends[2].Unwrap())).Error).IsTimeout());
    }

    [Theory]
    [InlineData(403, ConnectivityState.Connected, 4)]
    [InlineData(403, ConnectivityState.Disconnected, 1)]
    [InlineData(500, ConnectivityState.Connected, 1)]
    public void A_refusal_is_tried_again_three_times_while_there_is_a_session(int status, ConnectivityState state, int attempts)
    {
        Use(new ServiceInformation(typeof(Manager<int>), 0));
        _client.Get<IConnectivityUpdater>().Set(typeof(Backend.Pirro2), state);
        _server.Answer("buy", status);

        var sending = Dispatcher.SendAsync(MakeRequest("buy"), null, timeout: TimeSpan.FromDays(1000), null);
        _client.WaitUntil(() => sending.IsCompleted, secondsPerFrame: 1);

        Assert.Equal((attempts, status), (_server.Requests.Count, _client.Wait(sending).Error!.HttpError!.HttpStatusCode));
    }

    [Fact]
    public void The_policy_of_a_command_comes_before_that_of_its_route()
    {
        Use(new ServiceInformation(typeof(Manager<int>), 0));
        _client.Get<IPolicyRegistry>().SetPolicy(Shop, "buy", new ResiliencePipelineBuilder<ResponseInstruction>()
            .AddRetry(new() { ShouldHandle = static attempt => new(attempt.Outcome.Result?.ResponseCode == 500), MaxRetryAttempts = 1, Delay = TimeSpan.Zero })
            .Build());
        _server.Answer("buy", 500);
        _server.Answer("sell", 500);

        _client.Wait(Send("buy"));
        _client.Wait(Send("sell"));

        Assert.Equal(["buy", "buy", "sell"], _server.Requests.Select(request => request.Name));
        Assert.Equal("/public/gateway/command/shop/command/sell", _server.Requests.Last().Address);
    }

    [Fact]
    public void The_factory_hands_out_new_elements_of_the_marked_kinds_only()
    {
        var factory = _client.Wait(_client.Get<ServiceAccessorAsync<IHttpConnectionFactory>>().GetAsync());
        var instruction = new RequestInstruction(1, MakeRequest("buy"), typeof(HttpResponse<HttpVoid>));

        Assert.NotSame(factory.MakeCookieHandler(), factory.MakeCookieHandler());
        Assert.EndsWith("was not properly registered.", Assert.Throws<InvalidOperationException>(factory.MakeDecorator<Unmarked>).Message);
        Assert.Equal("The decorated CookieHandler doesn't have inner value.", Fail(factory.MakeCookieHandler()));
        Assert.Equal("URL was not set.", Fail(factory.MakeConnection<StatusProtocolHandler>()));

        string Fail(IHttpConnection element) =>
            Assert.Throws<InvalidOperationException>(() => _client.Wait(element.SendAsync(instruction, CancellationToken.None))).Message;
    }

    private static HttpRequest<HttpVoid, Payload<string>> MakeRequest(string command) =>
        new(Shop, HttpMethod.Get, command, null, default, RequestFlags.None);

    private Task<(HttpResponse<Payload<string>>? Response, IRequestError? Error)> Send(
        string command = "buy", TimeSpan? timeToLive = null, CancellationToken cancellation = default) =>
        Dispatcher.SendAsync(MakeRequest(command), null, cancellation, null, timeToLive);

    private void Use(params ServiceInformation[] managers)
    {
        var updater = _client.Get<IRequestDispatcherUpdater>();
        updater.InitializeSubscriberPool(managers);
        _client.Wait(updater.InitializeSubscriberAsync());
    }

    [method: Inject]
    private sealed class Manager<TName>(ServiceAccessorAsync<IHttpConnectionFactory> accessor, IBuildInformation build, INetworkInformation network)
        : HttpRequestManager(build, Routes.Pirro2)
    {
        public override async Task InitializeAsync()
        {
            var factory = await accessor.GetAsync();
            Extend(factory.MakeDecorator<OmbrelNet.Framework.Implementation.ValidationHandler>())
                .Extend(factory.MakeDecorator<PolicyConnectionDecorator>())
                .Extend(factory.MakeOutsideServicesProtocolHandler(new ImmutableUrlProvider(network.RootUrl), null));
        }
    }

    private sealed class Unmarked : HttpConnectionDecorator, ICloneable
    {
        public object Clone() => new Unmarked();
    }
}
