/*
 * Sets up moments at which announcements could appear at home while a dialogue, a reward sequence
 * or a level-up has to come first. The constructor lets a veteran arrive and restart a week later,
 * and each test then walks the map or wins a battle to reach the moment. Where announcements
 * matter, MakeAnnouncementsDue has to run before the step that leads home, or their absence would
 * prove nothing.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Roster;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>Announcements are due when the player comes home, but something else comes first.</summary>
public sealed class HomecomingTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public HomecomingTests()
    {
        _tourist.Arrive();
        _tourist.Restart(TimeSpan.FromDays(7));
    }

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Nothing_is_announced_over_the_talk_about_the_second_mode()
    {
        // Winning up to this node makes the talk about the second mode due on the next tap on
        // play. That talk follows the first dialogue, which is why one is left with Back before
        // the other is awaited.
        MapWalks.GoTo(_tourist, 6, 3, 6, MapWalks.Win);
        MakeAnnouncementsDue();
        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        _tourist.Back();
        _tourist.Until(static () => MapWalks.Map.CurrentDialogueData?.Id == "FTUEA");
        _tourist.WaitFor<DialogueView>();
        _tourist.Settle();

        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void Nothing_is_announced_before_the_rewards_of_a_victory_that_leads_home()
    {
        // Experience is set one point below the level that unlocks guilds, so the victory itself
        // raises the level and leads the player home.
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2, static player =>
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.Content.Options.GetFeatureUnlockLevel(Feature.Guild)) - 1);
        MakeAnnouncementsDue();
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Tap("collect");

        // The popup is checked at every poll, not just at the end, so one that opens briefly
        // before the rewards also fails the test.
        _tourist.Until(static () =>
        {
            Assert.Null(Tourist.Screen.CurrentPopup);
            return Tourist.Screen.CurrentView is RewardSequenceView;
        });
        // Home must already be loaded while the rewards are shown, which proves that this was the
        // way home and not back to the map.
        Assert.True(Tourist.Screen.IsViewLoaded<HomeView>());
    }

    [Fact]
    public void Who_is_led_home_by_a_new_level_hears_there_what_is_said_of_his_victory_and_only_then_counts_what_the_level_has_brought()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 3, 5, static player =>
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.Content.Options.GetFeatureUnlockLevel(Feature.Guild)) - 1);
        // Taken before the battle so that the coins of the victory and those of the new level can
        // be told apart later.
        var before = Tourist.Player.GetResourceAmount(ResourceType.Coin);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        var won = ApplicationFacade.GetModel<BattleModel>().RewardsGained!.RawResourcesGiven[(int)ResourceType.Coin];
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        // The counter still shows only the old coins plus those won. The extra coins of the level
        // appear after the popup and the dialogue, when the counter matches the wallet and exceeds
        // this sum.
        Assert.Equal(Numbers.Write(before + won), _tourist.Read("coins"));
        Assert.Contains("to the village", _tourist.Read("GenericPopupView"), StringComparison.Ordinal);

        _tourist.Tap("button");
        _tourist.WaitFor<DialogueView>();
        Assert.Equal("R1C3N5_After_Dial", MapWalks.Map.CurrentDialogueData?.Id);
        _tourist.Back();
        _tourist.WaitFor<HomeView>();
        _tourist.Pass(2);
        Assert.Equal(Numbers.Write(Tourist.Player.GetResourceAmount(ResourceType.Coin)), _tourist.Read("coins"));
        Assert.True(Tourist.Player.GetResourceAmount(ResourceType.Coin) > before + won);

        _tourist.Tap("play");
        _tourist.WaitFor<DialogueView>();
        Assert.Equal("R1C3N6_Before_Dial", MapWalks.Map.CurrentDialogueData?.Id);
    }

    /// <summary>
    /// No waiting time between two showings and every item unread: together they leave neither the
    /// clock nor an earlier reading as a reason to stay silent.
    /// </summary>
    private static void MakeAnnouncementsDue()
    {
        OrvaneConfig.LoadedConfig!.SocialConfig!.InterstitialRedisplaySeconds = 0;
        SocialManager.Instance.GetModel<InterstitialModel>().AllInterstitialItems.ForEach(static item => item.Status = MessageStatus.Unread);
    }
}
