/*
 * Checks the made-up neighbours of a ServiceWorld: their names and teams, when they are online,
 * and the deeds they do over time. The deeds are tested through Waving, a NeighbourDoings that
 * only records what it is told to do. A test moves the clock, calls CatchUp inside AsAWhole and
 * compares the record with what the neighbours themselves report. Times are in milliseconds, as in
 * World.Now.
 */
using System.Text.Json;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Social.GamerId;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.People;

public sealed class NeighbourTests : IDisposable
{
    private const long Day = TimeSpan.MillisecondsPerDay;

    private readonly TestWorld _test = new();

    private ServiceWorld World => _test.World;

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Neighbours_have_names_and_teams_that_the_rules_allow()
    {
        var all = World.Neighbours.All;
        Assert.Equal(250, all.DistinctBy(neighbour => neighbour.GamerId).Count());
        Assert.All(all, neighbour => Assert.Null(GamerIdModel.ValidateGamerId(neighbour.GamerId)));
        Assert.DoesNotContain(all, neighbour => Moderation.UpholdsReport(neighbour.GamerId));
        Assert.Contains(all, neighbour => neighbour.IsVip);
        // Building a player for one place in ten stands for the rest.
        foreach (var neighbour in all.Where(neighbour => neighbour.Place % 10 == 0))
        {
            var player = new LocalServices.Features.Player(World.Accounts.Find(neighbour.Id)!, World);
            Assert.Equal(neighbour.Level, player.PlayerLevel);
            // Distinct folds equal dragons, so one that filled two of five places would bring the
            // count down to four.
            Assert.Equal(5, player.Game.TeamState.Teams[0].Dragons.Select(member => player.FindDragon(member.Uid)).Distinct().Count());
            Assert.All(player.Game.Dragons, dragon => Assert.InRange(dragon.Level, 1, player.Content.Dragons.GetDragonById(dragon.Id)!.MaxLevel));
        }
    }

    [Fact]
    public void A_neighbour_is_the_same_everywhere_and_is_kept_only_once_something_has_changed()
    {
        const long Id = Neighbourhood.FirstId + 17;
        using var other = new TestWorld(seed: 2);
        static string Roster(ServiceWorld world) => JsonSerializer.Serialize(world.Accounts.Find(Id)!.Player!.Game.Dragons.Select(d => (d.Uid, d.Level).ToString()));
        // The worlds have different seeds, so equal rosters show that a neighbour does not depend
        // on the seed. This lookup must also leave nothing on the shelf, which is why the next
        // check comes before the first change.
        Assert.Equal(Roster(other.World), Roster(World));
        Assert.Empty(World.Documents.NamesOn(AccountStore.Shelf));

        World.ChangePlayer(Id, player => player.Wallet[ResourceType.Medal] = 77);

        World.ChangePlayer(Id, player => Assert.Equal(77, player.Wallet[ResourceType.Medal]));
        // Even a neighbour with a stored change stays out of the account numbering: the first real
        // account still gets 1 and is the only one listed.
        Assert.Equal(1, _test.AddAccount());
        Assert.Equal([1], World.Accounts.Ids);
        Assert.Null(World.Accounts.Find(Neighbourhood.FirstId + 250));
    }

    [Fact]
    public void Each_deed_is_done_once_in_order_and_during_a_visit_however_often_anybody_looks()
    {
        var (start, waving) = (World.Now, new Waving());
        // The zeros look again with no time gone by, and 3000 minutes leave more than two days
        // without a look. Neither may repeat or lose a deed.
        foreach (var minutes in (int[])[0, 1, 0, 90, 600, 3000, 7])
        {
            _test.Clock.Advance(TimeSpan.FromMinutes(minutes));
            Assert.InRange(World.AsAWhole(() => waving.CatchUp(World))!.Value, World.Now + 1, World.Now + Day);
        }

        // The first CatchUp also reaches back seven days, so the expected span begins before
        // start. The 2 must stay equal to TimesADay in Waving. Comparing whole sequences finds
        // missing, doubled and misplaced deeds at once.
        var expected = World.Neighbours.All.SelectMany(doer => doer.Deeds(nameof(Waving), 2, start - (7 * Day), World.Now)).OrderBy(deed => deed.Time);
        Assert.Equal(expected.Select(deed => (deed.Doer.Id, deed.Time)), waving.Done.Select(deed => (deed.Doer.Id, deed.Time)));
        Assert.All(waving.Done, deed => Assert.True(deed.Doer.IsOnline(deed.Time)));
    }

    [Fact]
    public void After_a_year_only_the_last_week_is_made_up_for()
    {
        var waving = new Waving();
        World.AsAWhole(() => waving.CatchUp(World));
        // Drops the deeds of the first call, so that only those made up for after the year are
        // counted.
        waving.Done.Clear();
        _test.Clock.Advance(TimeSpan.FromDays(365));

        World.AsAWhole(() => waving.CatchUp(World));

        // 250 neighbours with 2 deeds a day over 7 days make about 3500. The range leaves room for
        // chance.
        Assert.InRange(waving.Done.Count, 3300, 3700);
        Assert.InRange(waving.Done[0].Time, World.Now - (7 * Day), World.Now - (6 * Day));
    }

    [Fact]
    public void Somebody_is_online_at_every_hour_and_each_comes_and_goes_when_it_says()
    {
        var all = World.Neighbours.All;
        Assert.All(Enumerable.Range(0, 24), hour => Assert.InRange(all.Count(one => one.IsOnline(World.Now + (hour * Day / 24))), 20, 100));
        Assert.All(all, one =>
        {
            var (isOnline, change) = (one.IsOnline(World.Now), one.NextChange(World.Now));
            // NextChange gives the first millisecond of the new state: one millisecond earlier the
            // old state must still hold.
            Assert.Equal((isOnline, !isOnline), (one.IsOnline(change - 1), one.IsOnline(change)));
        });
    }

    private sealed class Waving : NeighbourDoings
    {
        public List<Deed> Done { get; } = [];

        protected override double TimesADay(Neighbour doer) => 2;

        protected override void Do(Deed deed, ServiceWorld world) => Done.Add(deed);
    }
}
