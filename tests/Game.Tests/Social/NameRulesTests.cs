/*
 * Checks the rules by which a player sets, changes and loses a public name. xUnit builds a new
 * instance for each test, so each starts with its own world and one account. Names go in through
 * Rename, which also moves the test clock on, and the outcome is read back through Own and Runes.
 * A verdict falls only as that clock advances, so the length of each step matters.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.Web;
using OmbrelNet.WebServices;
using Zodireru.Toolbox;
using Outcome = OmbrelNet.WebServices.ChangeGamerIdResponse.State;

namespace Kelvar.Game.Tests.People;

public sealed class NameRulesTests : IDisposable
{
    private readonly TestWorld _test = new();
    private readonly GamerIds _names;
    private readonly long _id;

    public NameRulesTests() => (_names, _id) = (new GamerIds(_test.World), _test.AddAccount());

    private Account Account => _test.World.Accounts.Find(_id)!;

    private GetGamerIdResponse Own => _names.Get(Account);

    private int Runes => Account.Player!.Game.Resources.Single(resource => resource.Type == ResourceType.Rune).Amount;

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Two_names_are_free_two_cost_runes_and_then_it_ends()
    {
        _test.World.ChangePlayer(_id, player => player.Wallet[ResourceType.Rune] = 150);
        // Tuple items are evaluated from left to right, so Runes is read after both renames.
        Assert.Equal((Outcome.Created, Outcome.Updated, 150), (Rename("Ana"), Rename("Bea"), Runes));
        Assert.Equal((Outcome.Updated, 50), (Rename("Cleo"), Runes));
        Assert.Throws<WebRefusal>(() => Rename("Dora"));
        // The third name cost 100 of 150 runes, and 50 cannot pay for a fourth. The failed attempt
        // takes neither runes nor a change: of four changes, three are used and one remains.
        Assert.Equal((1, 50, "Cleo"), (Own.NbUpdateRemaining, Runes, Own.ValidatedGamerId![..4]));

        _test.World.ChangePlayer(_id, player => player.Wallet[ResourceType.Rune] = 500);
        Assert.Equal((Outcome.Updated, Outcome.TooManyChanges, 400), (Rename("Dora"), Rename("Edda"), Runes));
    }

    [Fact]
    public void A_name_waits_for_its_verdict_and_a_refused_one_costs_nothing()
    {
        Assert.Equal(Outcome.Created, Rename("Ana", seconds: 2));
        // Two seconds are too short for the verdict. Until it falls the name does not count: 4
        // changes remain here, 3 once "Ana" is accepted.
        Assert.Equal((GamerIdState.PendingValidation, null, 4), (Own.LatestAliasChangeStatus, Own.ValidatedGamerId, Own.NbUpdateRemaining));
        Assert.Equal(Outcome.OtherChangePending, Rename("Bea"));
        Assert.Equal(Outcome.Forbidden, Rename("Jürgen"));

        // Each of the five is accepted for checking and then refused, which leaves "Ana" in place
        // and the count at 3, but blocks a sixth attempt until a day has passed.
        Assert.All(Enumerable.Range(0, 5), _ => Assert.Equal(Outcome.Updated, Rename("BigIDIOT")));
        Assert.Equal((GamerIdState.Refused, "Ana", 3), (Own.LatestAliasChangeStatus, Own.ValidatedGamerId![..3], Own.NbUpdateRemaining));
        Assert.Equal(Outcome.TooManyAliasRefused, Rename("Bea", seconds: 86400));
        Assert.Equal(Outcome.Updated, Rename("Bea"));
    }

    [Theory]
    [InlineData("Ana", 3)]
    [InlineData("SoreLoser", 1)]
    public void Reports_by_enough_players_take_a_name_away_for_good(string alias, int reporters)
    {
        Rename(alias);
        var report = new ReportGamerIdBody { OffenderAccountId = _id, OffenderGamerId = Own.ValidatedGamerId!, Category = "rude" };
        for (var i = 0; i < reporters; i++)
        {
            // Still validated before each new reporter, which proves that a second report by the
            // same player adds nothing: otherwise two reporters would already make four of the
            // three needed.
            Assert.Equal(GamerIdState.Validated, Own.LatestAliasChangeStatus);
            var reporter = _test.World.Accounts.Find(_test.AddAccount())!;
            _names.Report(reporter, report);
            _names.Report(reporter, report);
        }

        Assert.Equal((GamerIdState.Reset, null), (Own.LatestAliasChangeStatus, Own.ValidatedGamerId));
        Assert.Single(Account.Player!.Mail.Mails);
        // A name taken away stays barred in other letter case too, and the next one is Created,
        // not Updated, as with a first name.
        Assert.Equal((Outcome.Burnt, Outcome.Created), (Rename(alias.ToUpperInvariant()), Rename("Bea")));
    }

    /// <summary>
    /// Three seconds are enough for a verdict. If Change throws, the clock stays where it was.
    /// </summary>
    private Outcome Rename(string alias, int seconds = 3)
    {
        var result = _names.Change(Account, new ChangeGamerIdBody { Alias = alias }).Result;
        _test.Clock.Advance(TimeSpan.FromSeconds(seconds));
        return result;
    }
}
