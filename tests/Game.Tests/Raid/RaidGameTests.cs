using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.LocalServices.Features;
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
    public void An_attack_that_ends_after_the_alpha_has_fallen_is_shown_without_damage()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        var fight = Join(_tourist);
        OnServer(_tourist, raids => raids.Strike(raids.Current, _tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), long.MaxValue));
        fight.Play();
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(_tourist);

        var (_, damage, health, keys) = fight.Battle.Model.GuildAlphaBattleEndData!;
        Assert.Equal((0, 0), (damage, health));
        Assert.NotEqual(0, keys);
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
            _tourist.Leap(TimeSpan.FromHours(18.9));
            _tourist.Stage.Run();
            Assert.DoesNotContain(Reminder, notices);
            _tourist.Leap(TimeSpan.FromHours(0.2));
            _tourist.Until(() => notices.Contains(Reminder));
        }
        finally
        {
            SystemNotice.Shower = oldShower;
        }
    }
}
