/*
 * Checks when the game asks for permission to notify, which reminders it plans and shows, and
 * which pushes reach a listener. A Tourist plays the game on a clock that the tests move. Most
 * tests grant permission through RegisterForNotification and then report a loss of focus, which is
 * when reminders are planned, so players and handlers must be prepared before that. Results are
 * read either from the notices caught in _notices or, through SecondsUntil, from the pending
 * notifications.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.LocalServices.Features;
using OmbrelNet.GameServer;
using Social;
using Social.Notification;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.People;

public sealed class NotificationTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    /// <summary>
    /// Shower is static and outlives the test. The old value is kept here, before the constructor
    /// replaces it, and Dispose puts it back so that later tests do not write into this list.
    /// </summary>
    private readonly Action<string, string> _oldShower = SystemNotice.Shower;
    private readonly List<string> _notices = [];

    public NotificationTests()
    {
        // Set before Arrive, so that notices shown during the arrival are caught as well.
        SystemNotice.Shower = (_, text) => _notices.Add(text);
        _tourist.Arrive();
    }

    private static NotificationEventBus Events => ApplicationFacade.GetEventBus<NotificationEventBus>();

    public void Dispose()
    {
        SystemNotice.Shower = _oldShower;
        _tourist.Dispose();
    }

    [Fact]
    public void The_question_comes_after_a_day_waits_longer_after_a_no_and_ends_with_a_yes()
    {
        (int Days, string? Answer)[] visits = [(0, null), (1, "close"), (2, null), (1, "confirm/button"), (40, null)];
        foreach (var (days, answer) in visits)
        {
            // The extra minute carries each visit just past the full day, so the result does not
            // hang on an exact boundary.
            _tourist.Restart(TimeSpan.FromDays(days) + TimeSpan.FromMinutes(1));
            Events.DisplaySoftPrompt.Invoke();
            _tourist.Settle();
            Assert.Equal(answer != null, Tourist.Screen.CurrentPopup != null);
            if (answer != null)
            {
                _tourist.Tap(answer);
                _tourist.Settle();
            }
        }

        Assert.Equal(LocalNotificationStatus.Authorized, ApplicationFacade.GetModel<ApplicationModel>().NotificationsStatus);
    }

    [Theory]
    [InlineData(true, true, false, 1)]
    [InlineData(false, true, false, 0)]
    [InlineData(true, false, false, 0)]
    [InlineData(true, true, true, 0)]
    public void A_reminder_needs_the_permission_its_switch_and_a_player_who_is_away(bool isAllowed, bool isSwitchedOn, bool comesBack, int count)
    {
        if (isAllowed)
        {
            Events.RegisterForNotification.Invoke();
        }

        GameSettings.Settings.PromotionsNotificationsEnabled = isSwitchedOn;
        // Connected before the focus is lost, because the handler is called then. The reminder is
        // due after 3 seconds, and the 5 that pass below go beyond it.
        Events.SchedulePushNotifications.Connect(() => Reminders.Add("global_new", NotificationFlag.Promotional, TimeSpan.FromSeconds(3)));
        RuntimeHook.OnApplicationFocused!.Invoke(false);
        // With comesBack true the player returns before the reminder is due and it must not
        // appear. With false the focus is reported lost a second time, and the first case still
        // expects one notice, not two.
        RuntimeHook.OnApplicationFocused.Invoke(comesBack);
        _tourist.Pass(5);

        Assert.Equal(count, _notices.Count(text => text == "New"));
    }

    [Fact]
    public void A_machine_that_wakes_up_late_shows_only_the_last_reminder_that_is_still_true()
    {
        Events.RegisterForNotification.Invoke();
        Events.SchedulePushNotifications.Connect(() =>
        {
            // After the leap of two hours all three are overdue. "global_new" is the latest but
            // held for only one hour, while "global_ok" holds for three and so is the one to show.
            // The retry, due at minute 1, is older than that.
            Reminders.Add("global_ok", NotificationFlag.General, TimeSpan.FromMinutes(2)).StaysTrue = TimeSpan.FromHours(3);
            Reminders.Add("global_arena_revenge_retry", NotificationFlag.General, TimeSpan.FromMinutes(1));
            Reminders.Add("global_new", NotificationFlag.General, TimeSpan.FromMinutes(3)).StaysTrue = TimeSpan.FromHours(1);
        });
        RuntimeHook.OnApplicationFocused!.Invoke(false);
        _tourist.Leap(TimeSpan.FromHours(2));
        _tourist.Pass(3);

        // Intersect ignores notices with other texts, and it also folds repeats, so this checks
        // which of the three appeared, not how often.
        Assert.Equal([Localization.Get("global_ok")], _notices.Intersect([Localization.Get("global_new"), Localization.Get("global_ok"), Localization.Get("global_arena_revenge_retry")]));
    }

    [Fact]
    public void Full_energy_the_free_draw_and_a_members_gift_are_announced_for_the_time_when_they_are_there()
    {
        Events.RegisterForNotification.Invoke();
        _tourist.Until(() => ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active);
        // Puts the player into a state with something to wait for: two points of energy are
        // missing, and the gift has just been collected. Join has to come before CollectRunes, as
        // the gift belongs to members.
        _tourist.Change(player =>
        {
            player.Energies.Spend(ResourceType.PvPEnergy, 2, ErrorType.ArenaJoinBattleNotEnoughEnergy);
            player.Membership.Join();
            player.Membership.CollectRunes();
        });
        // The change is made on the service side, so the test waits until the game's own player
        // shows it. The season is checked again because time goes by while waiting.
        _tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.PvPEnergy) == Tourist.Player.GetEnergyData(ResourceType.PvPEnergy).MaxValue - 2
            && ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active);
        RuntimeHook.OnApplicationFocused!.Invoke(false);
        // FillingRate is the number of seconds for one point, so two missing points take twice
        // that. The tolerances absorb the time that passes between the change and the planning.
        Assert.Equal(2 * Tourist.Player.GetEnergyData(ResourceType.PvPEnergy).FillingRate, SecondsUntil("global_notif_progress_arena_energy"), tolerance: 30.0);
        Assert.Equal(TimeSpan.FromHours(7.2).TotalSeconds, SecondsUntil("global_notif_promotions_draft_free_available"), tolerance: 300.0);
        Assert.Equal(TimeSpan.FromHours(15).TotalSeconds, SecondsUntil("global_vip_next_collect"), tolerance: 300.0);
    }

    [Fact]
    public void A_gift_is_not_announced_for_a_time_when_the_membership_is_over()
    {
        _tourist.Change(static player => player.Membership.Join(isTrial: true));
        var end = DateTimeOffset.FromUnixTimeMilliseconds(Tourist.Player.SubscriptionData!.ExpirationTimestamp);
        // Restart takes a span, not a moment: the end less six hours less the present time lands
        // six hours before the membership runs out. With a wait like the fifteen hours in the test
        // above, the next gift would come nine hours after the end.
        _tourist.Restart(end - TimeSpan.FromHours(6) - _tourist.Stage.Clock.GetUtcNow());
        _tourist.Change(static player => player.Membership.CollectRunes());
        Events.RegisterForNotification.Invoke();
        RuntimeHook.OnApplicationFocused!.Invoke(false);

        // Shows that the membership still runs, so the missing reminder is not simply due to its
        // being over already.
        Assert.True(ApplicationFacade.GetModel<SubscriptionModel>().IsSubscribed());
        Assert.DoesNotContain(ApplicationFacade.GetModel<MobileNotificationModel>().PendingNotifications, static pending => pending.Notification.Body == Localization.Get("global_vip_next_collect"));
    }

    /// <summary>A month of membership is over since two days, and the level stays for seven.</summary>
    [Fact]
    public void Who_was_a_member_is_reminded_an_hour_before_he_loses_his_level()
    {
        var reported = new List<string>();
        _tourist.Change(player => player.Membership.Join());
        _tourist.Restart(TimeSpan.FromDays(32));
        Events.RegisterForNotification.Invoke();
        // Connected before the focus is lost, since the report is sent while the reminders are
        // planned.
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().NotificationsSend.Connect((_, _, target) => reported.Add(target));
        RuntimeHook.OnApplicationFocused!.Invoke(false);

        // The membership ended on day 30 and the level goes on day 37. Seen from day 32 that is
        // five days, less the hour of warning: 428400 seconds.
        Assert.Equal((TimeSpan.FromDays(5) - TimeSpan.FromHours(1)).TotalSeconds, SecondsUntil("global_vip_decay_description"), tolerance: 300.0);
        Assert.Contains("global_vip_decay_description", reported);
    }

    [Fact]
    public void A_push_reaches_the_listeners_of_its_kind_unless_its_topic_is_foreign()
    {
        var (social, heard) = (SocialManager.Instance, new List<string>());
        social.AddModuleDependency(typeof(NotificationModule));
        social.GetManager<NotificationProvider>().RegisterListener<GuildDeleted>(message => heard.Add(message.GuildId));
        social.GetManager<FirebaseManager>().UpdateSubscriptions(["ours"]);

        _tourist.World.AsAWhole(() =>
        {
            // Four pushes, two of which must arrive: "1" has a topic that is not subscribed, "2"
            // is of a kind without a listener, "3" has the subscribed topic and "4" has none.
            _tourist.World.Push(1, new GuildDeleted { GuildId = "1" }, "theirs");
            _tourist.World.Push(1, new GuildMemberKicked { GuildId = "2" });
            _tourist.World.Push(1, new GuildDeleted { GuildId = "3" }, "ours");
            _tourist.World.Push(1, new GuildDeleted { GuildId = "4" });
        });
        // Waits for the last push, so that the earlier ones have had their turn before the list is
        // compared.
        _tourist.Until(() => heard.Contains("4"));

        Assert.Equal(["3", "4"], heard);
    }

    /// <summary>
    /// Finds the reminder by its translated text, so it works only after the focus was lost. Single
    /// throws if there is no such reminder or more than one, which makes a doubled reminder fail
    /// the test too.
    /// </summary>
    private double SecondsUntil(string key) => (ApplicationFacade.GetModel<MobileNotificationModel>().PendingNotifications
        .Single(pending => pending.Notification.Body == Localization.Get(key)).Notification.DeliveryTime!.Value - _tourist.Stage.Clock.GetUtcNow()).TotalSeconds;
}
