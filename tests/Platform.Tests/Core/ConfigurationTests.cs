/*
 * Checks how settings are read from JSON and what is derived from them: timeouts, error handling
 * and service addresses, together with the text form of an interval. Load wraps a JSON text in a
 * Loader, which goes either straight to the class under test or, through GetNetwork, to a
 * BuildInformation and a NetworkInformation that share it. Nothing here needs a running framework.
 */
using System.Text.Json.Nodes;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.Core;

public sealed class ConfigurationTests
{
    [Fact]
    public void Values_may_be_written_as_numbers_or_as_texts()
    {
        var configuration = new Configuration(Load("""
            { "number": 3, "text": "3", "yes": "TRUE", "one": "1", "money": "1,000.5", "Cache": { "HumanReadable": true }, "Broken": 7 }
            """));

        Assert.Equal(3, configuration.GetInteger("number", 0));
        Assert.Equal(3, configuration.GetInteger("text", 0));
        // "1,000.5" is no whole number, so the default of 9 comes back; GetDouble further down
        // accepts the same text as 1000.5.
        Assert.Equal(9, configuration.GetInteger("money", 9));
        Assert.Equal("3", configuration.GetString("number", ""));
        Assert.True(configuration.GetBoolean("yes", false));
        // Only words count as booleans here: "TRUE" is read whatever its case, but "1" is not
        // taken as true.
        Assert.False(configuration.GetBoolean("one", false));
        Assert.Equal(1000.5, configuration.GetDouble("money", 0));
        // Without a name the section follows from the type, so CacheConfiguration is read from
        // "Cache".
        Assert.True(configuration.GetObjectOrDefault<CacheConfiguration>().HumanReadable);
        // A missing section gives an object with default values, not null.
        Assert.False(configuration.GetObjectOrDefault<CacheConfiguration>("Missing").HumanReadable);
        Assert.False(configuration.TryGetObject<CacheConfiguration>("Broken", out _));
        // Asking for a text where an object stands throws instead of giving the default.
        Assert.Throws<InvalidCastException>(() => configuration.GetString("Cache", ""));
    }

    [Theory]
    [InlineData("{}", null, null, null, SfcErrorHandlingBehavior.DisconnectionUponError)]
    [InlineData("""{ "Timeout": 15000 }""", 15, 15, null, SfcErrorHandlingBehavior.DisconnectionUponError)]
    [InlineData("""{ "Timeout": "15000", "HttpTimeout": 5000 }""", 15, 5, null, SfcErrorHandlingBehavior.DisconnectionUponError)]
    [InlineData("""{ "SfcNbRetries": 2, "KeepAliveTimeout": 20000 }""", null, null, 20, SfcErrorHandlingBehavior.AttemptToRecover)]
    [InlineData("""{ "SfcNbRetries": 2, "SfcErrorHandling": 2 }""", null, null, null, SfcErrorHandlingBehavior.RecoverAndReconnect)]
    public void Network_settings_stand_in_for_each_other(
        string json,
        int? sfcTimeout,
        int? httpTimeout,
        int? keepAlive,
        SfcErrorHandlingBehavior errorHandling)
    {
        // Values are given in milliseconds, so 15000 becomes 15 seconds. HttpTimeout falls back to
        // Timeout when it is absent. A retry count by itself switches error handling to
        // AttemptToRecover, but an explicit SfcErrorHandling goes before it.
        var behavior = new NetworkBehaviorInformation(Load(json));

        Assert.Equal(sfcTimeout, behavior.SfcTimeout?.TotalSeconds);
        Assert.Equal(sfcTimeout, behavior.SfcWaitForTokenTimeout?.TotalSeconds);
        Assert.Equal(httpTimeout, behavior.HttpTimeout?.TotalSeconds);
        Assert.Equal(keepAlive, behavior.SfcKeepAliveFrequency?.TotalSeconds);
        Assert.Equal(errorHandling, behavior.SfcErrorHandling);
        // None of the rows sets these last two, so they show the built-in defaults.
        Assert.Equal(3, behavior.HttpNbPingRetries);
        Assert.Equal(30, behavior.WsKeepAliveTimeout?.TotalSeconds);
    }

    [Fact]
    public void Service_addresses_follow_from_the_build_unless_they_are_configured()
    {
        // Holds members without the outer braces, so that each case below can add its own settings
        // to them.
        const string Build = """ "Environment": "Dev", "GamePrefix": "dragons", "GameKey": "KEY", "GameVersion": "1.2.3" """;
        var derived = GetNetwork($"{{ {Build}, \"ServiceDomain\": \"example.org\", \"GameServerPort\": 17090 }}");
        Assert.Equal("1.2.3.dal", derived.BuildCode);
        // The host joins the prefix and the build code with dashes for dots: "dragons" and
        // "1.2.3.dal" give "dragons-1-2-3-dal".
        Assert.Equal("https://dragons-1-2-3-dal.example.org:9443/", derived.RootUrl);
        Assert.Equal("https://dragons-1-2-3-dal.example.org:9443/assets/1.0/KEY/1.2.3.dal/LINUX", derived.ManifestUrl);
        Assert.Equal("https://key.example.org", derived.RoutingUrlProvider.Value);
        Assert.True(derived.UsingLocalGameServer);
        // The server counts as local, yet has no address until one is set.
        Assert.Null(derived.GameServer);
        derived.SetGameServer(new AddressInformation("game.example.org", 1, true));
        // The configured port 17090 replaces the 1 that was passed in, while host and flag are
        // kept.
        Assert.Equal(new AddressInformation("game.example.org", 17090, true), derived.GameServer);
        derived.SetEnvironmentUrl("env.example.org");
        Assert.Equal("wss://wss-env.example.org/ws", derived.EnvironmentWsUrlProvider.Value);

        var configured = GetNetwork($"{{ {Build}, \"RootUrl\": \"http://127.0.0.1:1/\", \"EnvironmentUrl\": \"http://127.0.0.1:2\" }}");
        Assert.Equal("http://127.0.0.1:1/", configured.RootUrl);
        configured.SetEnvironmentUrl("env.example.org");
        // A configured address stays in force even when another one is set later.
        Assert.Equal("http://127.0.0.1:2", configured.EnvironmentUrlProvider.Value);
    }

    [Fact]
    public void An_interval_is_read_back_from_its_text()
    {
        // Two o'clock at an offset of two hours is midnight in UTC, which is how the text below
        // shows it.
        var day = new Interval(new DateTimeOffset(2020, 1, 1, 2, 0, 0, TimeSpan.FromHours(2)), TimeSpan.FromDays(1));

        Assert.Equal("2020-01-01T00:00:00.0000000Z/2020-01-02T00:00:00.0000000Z", day.ToString());
        Assert.Equal(day, Interval.Parse(day.ToString()));
        // Refused because the end lies before the start; the next text is refused for having three
        // parts.
        Assert.False(Interval.TryParse("2020-01-02/2020-01-01", out _));
        Assert.False(Interval.TryParse("2020-01-01/2020-01-02/2020-01-03", out _));
    }

    private static NetworkInformation GetNetwork(string json)
    {
        var loader = Load(json);
        var platform = new Linux();
        return new NetworkInformation(new BuildInformation(loader, platform, new ReflectionBuildInformation()), loader, platform);
    }

    /// <summary>
    /// The text must hold a JSON object; AsObject throws for an array or a plain value.
    /// </summary>
    private static Loader Load(string json) => new(JsonNode.Parse(json)!.AsObject());

    private sealed record Loader(JsonObject? RawConfiguration) : IConfigurationLoader;

    /// <summary>
    /// Fixes the platform, so that derived values such as the LINUX at the end of the manifest
    /// address do not depend on the machine running the tests.
    /// </summary>
    private sealed class Linux : IPlatformInformation
    {
        public OmbrelNet.Framework.Platform Platform => OmbrelNet.Framework.Platform.Player;

        public OmbrelNet.Framework.OperatingSystem OperatingSystem => OmbrelNet.Framework.OperatingSystem.Linux;

        public AndroidEnvironment AndroidEnvironment => AndroidEnvironment.None;

        public Language Language => Language.English;
    }
}
