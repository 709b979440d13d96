/*
 * Silences, delays or changes the answers of web services and checks with which error the login
 * ends, if any. LoginTest runs the client against a Detour in front of the services. The tests on
 * waiting start the login, wait until it has reached a certain point, let more time pass on the
 * Stage than the timeout allows, and then look at Bootstrap.
 */
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;

namespace Kelvar.Platform.Tests.Auth;

/// <summary>Whichever web service keeps the login waiting, it ends, and the next one works.</summary>
public sealed class PatienceTests : IDisposable
{
    private readonly LoginTest _test = new(withDetour: true);

    public PatienceTests()
    {
        _test.UseSecureCredentials();
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "ana");
    }

    public void Dispose() => _test.Dispose();

    [Theory]
    [InlineData("v3", typeof(TaskTimeoutException))]
    [InlineData("manifest", typeof(TaskTimeoutException))]
    [InlineData("socialNetworkData", typeof(TimeoutException))]
    [InlineData("rateLimiterStateEntries", null)]
    [InlineData("accountCredential", typeof(TaskTimeoutException))]
    public void A_service_that_says_nothing(string path, Type? expected)
    {
        // An empty list serves the cases that get past the manifest; where the manifest itself is
        // to be silent, KeepSilent has to come second.
        _test.Detour.Answer("manifest", 200, "[]");
        _test.Detour.KeepSilent(path);
        _test.Client.Get<Coppa>().CurrentState = _test.Client.Get<Gdpr>().CurrentState = LegislationState.Overage;
        var hasEnded = _test.Start(_test.Bootstrap.Run(new() { Listener = _test.Player, Manifest = true, LoginMethod = _test.Client.Get<Facebook>() }));
        _test.WaitUntil(() => _test.Detour.RequestsFor(path).Length > 0);

        // Just more than the Timeout of 15000 that LoginTest configures.
        _test.Client.Stage.Run(seconds: 16);
        _test.WaitUntil(hasEnded);

        // Only the silence of rateLimiterStateEntries is survived: there the login goes on and
        // connects.
        Assert.Equal(expected, _test.Bootstrap.Error?.GetType());
        Assert.Equal(expected == null, _test.Client.Get<IGameServer>().IsConnected);
        _test.Client.Get<IGameServer>().Disconnect();
        _test.Detour.Restore(path);
        _test.LogIn();
    }

    [Fact]
    public void A_service_that_puts_the_login_off_for_an_hour()
    {
        var later = TimeProvider.System.GetUtcNow().AddHours(1).ToUnixTimeMilliseconds();
        _test.Detour.AnswerWithData("rateLimiterStateEntries", $$"""{"collectionData":[{"uri":"other","nextCallTimeMillis":{{later}}}]}""");
        var hasEnded = _test.Start(_test.Bootstrap.Run(new() { Listener = _test.Player }));
        _test.WaitUntil(() => _test.Bootstrap.CurrentProcess == "GetCredentials");

        // The game server answers in order: when this is back, the web request has been handed over too.
        _test.Run(new TimeRequest().Send());
        _test.Client.Stage.Run(frames: 3, seconds: 0);
        // Far less than the hour, so it is the timeout that ends the login and not the end of the
        // delay.
        _test.Client.Stage.Run(seconds: 21);
        _test.WaitUntil(hasEnded);

        Assert.IsType<TaskTimeoutException>(_test.Bootstrap.Error);
    }

    [Fact]
    public void A_status_that_names_no_game_server()
    {
        _test.Detour.Rewrite("v3", static status => status["fqdn"] = "");
        // Takes back the Facebook user that the constructor has set.
        ConfigurationOverrides.Set(TestUserProof.FacebookUserKey, "");

        _test.Run(_test.Bootstrap.Run(new() { Listener = _test.Player }));

        Assert.IsType<LoginUnavailableException>(_test.Bootstrap.Error);
    }
}
