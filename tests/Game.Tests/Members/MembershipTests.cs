/*
 * Checks the rules of the membership on the server's side, with one "veteran" account in a
 * TestWorld and no game running. Do moves the clock and then lets the world change the player;
 * Refusal does the same but expects a CommandException and returns its error type. Time therefore
 * adds up over all the calls of a test.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.Game.Tests.Members;

public sealed class MembershipTests : IDisposable
{
    private readonly TestWorld _world = new(newcomer: "veteran");
    private readonly long _id;

    public MembershipTests() => _id = _world.AddAccount();

    /// <summary>
    /// Looked up by id at each read, so no test holds on to a player from before a command.
    /// </summary>
    private PlayerGameData Game => _world.World.Accounts.Find(_id)!.Player!.Game;

    private SubscriptionData State => Game.SubscriptionData;

    private List<Mail> Mails => _world.World.Accounts.Find(_id)!.Player!.Mail.Mails;

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The hour itself belongs to the new day: collected one second before eight, the next gift
    /// comes at eight; collected at eight, it comes a day later.
    /// </summary>
    [Theory]
    [InlineData("2030-05-04T07:59:59Z", "2030-05-04T08:00:00Z")]
    [InlineData("2030-05-04T08:00:00Z", "2030-05-05T08:00:00Z")]
    public void The_day_of_the_tower_begins_at_its_hour(DateTimeOffset last, DateTimeOffset next) => Assert.Equal(
        next.ToUnixTimeMilliseconds(),
        new SubscriptionData { LastCollectTime = last.ToUnixTimeMilliseconds() }.GetNextCollectTime(new SubscriptionConfig { CollectorRefreshHour = 8 }));

    [Fact]
    public void Daily_runes_climb_the_levels_up_to_the_top()
    {
        Assert.Equal(ErrorType.SubscriptionNotSubscribed, Refusal(membership => membership.CollectRunes()));
        Do(membership => membership.Join());
        // One month ends after 30 days, but the loop collects on 33, so a second one must be added
        // to the first.
        Do(membership => membership.Join());
        for (var day = 0; day < 33; day++)
        {
            Do(membership => membership.CollectRunes(), afterDays: 1);
            // The dragon comes by mail with the seventh gift, which ends the first level, and does
            // not come again.
            Assert.Equal(day >= 6, Mails.Exists(static mail => mail.Kept?.Dragon == "coptu_towerlight"));
        }

        Assert.Equal(ErrorType.SubscriptionCantCollect, Refusal(membership => membership.CollectRunes()));
        Assert.Equal((4, 0), (State.SubscriptionLevel, State.CollectCount));
        // Level 1 takes 7 gifts of 5 runes, level 2 takes 10 of 7, level 3 takes 14 of 9. That
        // makes 31 days, so the last 2 are at the top with 12 each, where CollectCount stays 0.
        // The gifts add 255 to the 5000.
        Assert.Equal(5000 + (7 * 5) + (10 * 7) + (14 * 9) + (2 * 12), Game.Resources.Single(resource => resource.Type == ResourceType.Rune).Amount);
        Assert.Single(Mails, static mail => mail.Kept?.Dragon == "coptu_towerlight");
    }

    [Fact]
    public void Runes_that_a_game_whose_clock_is_ahead_collects_a_moment_early_are_those_of_the_new_day()
    {
        Do(membership => membership.Join());
        Do(membership => membership.CollectRunes());
        Do(membership => membership.CollectRunes(), afterDays: (20 - (2 / 3600.0)) / 24);
        // Twelve hours later the hour of the new day has passed. Had the early gift counted for
        // the old day, this one would be granted.
        Assert.Equal(ErrorType.SubscriptionCantCollect, Refusal(membership => membership.CollectRunes(), afterDays: 0.5));
    }

    /// <summary>
    /// Paid for 30 days, the level then decays for 7 more. Joining before day 37 keeps level 3,
    /// joining at day 37 starts again at 1; the extra roster room is 10 either way.
    /// </summary>
    [Theory]
    [InlineData(29.9, SubscriptionData.Active, 3)]
    [InlineData(30, SubscriptionData.Decaying, 3)]
    [InlineData(36.9, SubscriptionData.Decaying, 3)]
    [InlineData(37, SubscriptionData.Ended, 1)]
    public void The_level_outlasts_the_membership_by_a_week(double days, int state, int level)
    {
        Do(membership => membership.Join());
        Do(membership => membership.State.SubscriptionLevel = 3);
        Do(membership => Assert.Equal(state, membership.State.State), days);
        Do(membership => membership.Join());
        Assert.Equal((level, 10), (State.SubscriptionLevel, Game.CapacityState.ExtraVipRosterStorage));
    }

    [Fact]
    public void There_is_one_trial_and_none_soon_after_a_paid_month()
    {
        Do(membership => membership.Join());
        // The paid month ends at day 30. Day 59 is still within 30 days of that end, day 60 no
        // longer is.
        Assert.Equal(ErrorType.ShopNoSuchOffer, Refusal(membership => membership.Join(isTrial: true), afterDays: 59));
        Do(membership => membership.Join(isTrial: true), afterDays: 1);
        Do(membership => membership.State.CollectCount = 6);
        Do(membership => membership.CollectRunes());
        // The seventh gift brings no dragon during a trial.
        Assert.DoesNotContain(Mails, static mail => mail.Kept?.Dragon != null);
        Assert.Equal(ErrorType.SubscriptionNotSubscribed, Refusal(membership => membership.CollectRunes(), afterDays: 3));
        // Even a year later there is no second trial, so this refusal does not come from the wait
        // after a paid month.
        Assert.Equal(ErrorType.ShopNoSuchOffer, Refusal(membership => membership.Join(isTrial: true), afterDays: 365));
    }

    private void Do(Action<Membership> command, double afterDays = 0)
    {
        // The clock moves first and stays moved when the command is refused.
        _world.Clock.Advance(TimeSpan.FromDays(afterDays));
        _world.World.ChangePlayer(_id, player => command(player.Membership));
    }

    private ErrorType Refusal(Action<Membership> command, double afterDays = 0) => Assert.Throws<CommandException>(() => Do(command, afterDays)).Error.ErrorType;
}
