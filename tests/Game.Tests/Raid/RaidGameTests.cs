using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.Game.Tests.Raid.RaidWalks;

namespace Kelvar.Game.Tests.Raid;

/// <summary>What tells a player of the raid while he is elsewhere.</summary>
public sealed class RaidGameTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public RaidGameTests()
    {
        _tourist.Arrive();
        _tourist.Until(() => Raids.CurrentBattle != null);
    }

    private static int Badge => ApplicationFacade.GetModel<NotificationModel>().WorldAlphaRedBadgeCount;

    private static string Reminder => Social.Localization.Get("global_notif_progress_world_alpha_new_available");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_badge_stands_while_there_is_something_to_fight_with_or_to_claim()
    {
        Assert.Equal(1, Badge);
        OpenTab(_tourist);
        _tourist.Change(player => player.Wallet[ResourceType.GuildEnergy] = 0);
        _tourist.Until(() => Badge == 0);
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Until(() => Badge == 1);
        _tourist.Tap("latest/claim");
        _tourist.Until(() => _tourist.FindAll("waiting").Count > 0 && Badge == 0);
    }

    [Fact]
    public void Who_leaves_the_game_is_reminded_of_the_next_raid()
    {
        var (notices, oldShower) = (new List<string>(), SystemNotice.Shower);
        SystemNotice.Shower = (_, text) => notices.Add(text);
        try
        {
            ApplicationFacade.GetEventBus<NotificationEventBus>().RegisterForNotification.Invoke();
            RuntimeHook.OnApplicationFocused!.Invoke(false);
            _tourist.Stage.Clock.Advance(TimeSpan.FromHours(18.9));
            _tourist.Stage.Run();
            Assert.DoesNotContain(Reminder, notices);
            _tourist.Stage.Clock.Advance(TimeSpan.FromHours(0.2));
            _tourist.Until(() => notices.Contains(Reminder));
        }
        finally
        {
            SystemNotice.Shower = oldShower;
        }
    }
}
