/*
 * Checks the services that hold what is known about session, account, connection, time, language
 * and device. Most come in pairs: a test writes through an updater or controller and reads through
 * the matching information interface, often gathering the change events in a list. Events are
 * compared as a whole list, so one too many fails a test just as one too few does.
 */
using OmbrelNet.Framework;

namespace Kelvar.Platform.Tests.Core;

public sealed class InformationTests : IDisposable
{
    private readonly TestFramework _test = new();

    [Fact]
    public void A_login_announces_what_it_changed()
    {
        var changes = new List<string?>();
        var session = _test.Get<ISessionInformation>();
        session.PropertyChanged += (_, change) => changes.Add(change.PropertyName);
        var updater = _test.Get<ISessionInformationUpdater>();

        updater.Update(new() { CustomerId = "a" });
        updater.Update(new() { CustomerId = "a" });
        updater.Update(new() { CustomerId = "b", SessionCount = 2 });
        _test.Get<IAccountInformationUpdater>().Update(12);

        // Repeating "a" raises nothing. Changing two properties at once raises one event with an
        // empty name, which by the convention of PropertyChanged stands for all of them. The
        // account id comes through from its own updater.
        Assert.Equal(["CustomerId", "", "AccountId"], changes);
        Assert.Equal("", session.Salt);
        Assert.Equal(12, session.AccountId);
    }

    [Fact]
    public void The_first_family_of_services_names_the_player()
    {
        var main = _test.Get<IMainAccountInformation>();
        _test.Get<IAccountInformationUpdater>().Update(12);
        var updater = _test.Get<IMainAccountInformationUpdater>();

        updater.Update<Backend.Pirro2>("other");
        // Pirro2 was updated last, but the account of the first family goes before it; only once
        // that is null does "other" take over.
        Assert.Equal("12", main.Identifier);

        _test.Get<IAccountInformationUpdater>().Update(null);
        Assert.Equal((typeof(Backend.Pirro2), "other"), (main.Backend, main.Identifier));
    }

    [Fact]
    public void Only_what_a_family_needs_decides_whether_it_is_reached()
    {
        var connectivity = _test.Get<IConnectivity>();
        var changes = new List<ConnectivityState>();
        connectivity.ConnectivityChanged += (_, state) => changes.Add(state);
        var controller = _test.Get<IConnectivityController>();

        controller.Trigger(typeof(ConnectivityTags.Chat), ConnectivityState.Connected);
        // Chat is not required for Pirro1, so its connection alone does not make the family
        // connected.
        Assert.False(connectivity.IsConnected(typeof(Backend.Pirro1)));
        controller.Trigger(typeof(ConnectivityTags.GameServer), ConnectivityState.Connected);
        controller.Trigger(typeof(ConnectivityTags.GameServer), ConnectivityState.Connected);
        // Any type can serve as a tag. Once registered as required, its state becomes that of the
        // family, although GameServer stays connected.
        controller.Register(typeof(string), typeof(Backend.Pirro1), isRequired: true);
        controller.Trigger(typeof(string), ConnectivityState.RampDown);
        controller.Trigger(typeof(string), ConnectivityState.DisconnectedRefreshable);

        // Neither the repeated trigger nor the registration itself raised an event.
        Assert.Equal([ConnectivityState.Connected, ConnectivityState.RampDown, ConnectivityState.DisconnectedRefreshable], changes);
        Assert.Equal("source", Assert.Throws<ArgumentException>(() => controller.Trigger(typeof(int), default)).Message);
    }

    [Fact]
    public void Server_time_goes_on_by_itself()
    {
        var clocks = _test.Get<INetworkTimeProvider>();
        var time = clocks.GetNetworkTime<Backend.Pirro1>();
        // Without a server time the timestamp is 0, whereas GetCurrentOrDefault falls back to the
        // device's clock.
        Assert.Equal(0, time.CurrentUnixTimestamp());
        Assert.Equal(_test.Stage.Clock.GetUtcNow(), time.GetCurrentOrDefault());

        clocks.GetNetworkTimeUpdater<Backend.Pirro1>().Update(UnixTime.FromUnixTimestamp(1000));
        _test.Stage.Clock.Advance(TimeSpan.FromSeconds(2.5));

        // Timestamps are in milliseconds: 1000 from the server plus 2.5 seconds on the clock make
        // 3500.
        Assert.Equal(3500, _test.Get<IPirroTime>().CurrentUnixTimestamp<Backend.Pirro1>());
    }

    [Theory]
    [InlineData(Language.Greek, "en", "en-US", "en")]
    [InlineData(Language.Portuguese, "pt", "pt-BR", "pt-br")]
    [InlineData(Language.ChineseTraditional, "zh", "zh-HANT", "zh-Hant")]
    [InlineData(Language.Japanese, "ja", "jp-JP", "jp")]
    public void Languages_go_by_the_codes_that_servers_expect(Language language, string iso, string tag, string login)
    {
        // The three codes cannot be derived from one another: Japanese is "ja", "jp-JP" and "jp".
        // Greek gets the codes of English.
        var information = _test.Get<ILanguageInformation>();
        _test.Get<ILanguageInformationUpdater>().Set(language, null);

        Assert.Equal((iso, tag, login), (information.GetISO639_1(), information.GetLanguageTag(), information.GetLoginCountryCode()));
    }

    [Fact]
    public void Saved_language_numbers_and_country_codes_keep_their_meaning()
    {
        // Saved data holds these numbers, so inserting or reordering members of the enum would
        // change what it means.
        Assert.Equal((30, 42, 185), ((int)Language.ChineseSimplified, (int)Language.English, (int)Language.Zulu));
        Assert.Equal("vo", LanguageHelper.GetISO639_1(Language.Volapük));
        Assert.Equal(Country.Canada, CountryHelper.FromISO3166_1("ca"));
        Assert.Equal("ZW", CountryHelper.GetISO3166_1(Country.Zimbabwe));
        // An unknown code gives null instead of an exception; known ones are found in lower case
        // too.
        Assert.Null(CountryHelper.FromISO3166_1("XX"));
    }

    [Fact]
    public void An_installation_keeps_its_identifier()
    {
        var first = _test.Get<IDeviceInformation>().DeviceUid;
        _test.Framework!.Dispose();
        _test.Start();

        // The identifier comes from a new framework over the same data, so it must not be made
        // afresh at each start.
        Assert.Equal(first, _test.Get<IDeviceInformation>().DeviceUid);
    }

    public void Dispose() => _test.Dispose();
}
