/*
 * Checks how the game keeps up with the guild's raid when the player is elsewhere, in battle, cut
 * off, or out of the guild. Each test gets its own Tourist, which the constructor brings into the
 * game until a raid battle is known, and Dispose ends it. OnServer changes the raid behind the
 * player's back, while taps go through the screens. The game learns of the server's changes later,
 * so tests wait with Until before they look at the result.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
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
        // Neither energy to fight with nor keys enough to count, so the badge goes out. The fallen
        // alpha then lights it again through its reward alone.
        _tourist.Change(player => (player.Wallet[ResourceType.GuildEnergy], player.Wallet[ResourceType.AlphaKeys]) = (0, 249));
        _tourist.Until(() => Badge == 0);
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Until(() => Badge == 1);
        _tourist.Tap("latest/claim");
        _tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.AlphaKeys) > 249);

        // The keys are still flying when the shop covers them. The chest has them all the same.
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();
        _tourist.Back();
        _tourist.Until(() => _tourist.FindAll("waiting").Count > 0 && Badge == 0);
        Assert.Single(_tourist.FindAll("openChest"));
    }

    /// <summary>
    /// Fells the alpha and claims it, because the panel for the coming one appears after that.
    /// </summary>
    [Fact]
    public void Between_two_raids_the_next_alpha_says_who_it_is_and_which_colour_hits_it_hardest()
    {
        OpenTab(_tourist);
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Until(() => _tourist.FindAll("latest/claim").Count > 0);
        _tourist.Pass(0.3f);
        _tourist.Tap("latest/claim");
        _tourist.Until(() => _tourist.FindAll("waiting").Count > 0);
        Assert.Equal(LocalizationUtils.GetDragonName(Raids.CurrentBattle!.AlphaId), _tourist.Read("waiting/ribbon"));

        _tourist.Pass(0.3f);
        _tourist.Tap("waiting/alpha/DragonCard");
        _tourist.Until(() => _tourist.FindAll<BattleAbilityPreviewPanel>().Count > 0);
        // The expected colour is worked out from the class of the coming alpha, so the test
        // doesn't depend on which one it is.
        var weakness = BattleUtil.DragonClassWeaknesses[DragonDatabase.Get().GetDragonById(Raids.CurrentBattle.AlphaId)!.ClassType];
        Assert.Contains(_tourist.FindAll<BattleAbilityPreviewPanel>()[0].GetComponentsInChildren<Label>(), label =>
            label.Text.StartsWith($"You hit hardest here with {LocalizationUtils.GetColorName(weakness)} dragons", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_changes_the_team_for_a_raid_hears_that_other_battles_get_it_too()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("TeamPage/DragonCard");

        Assert.StartsWith("This changes Team 1 for all battles.", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
    }

    [Fact]
    public void An_attack_that_ends_after_the_alpha_has_fallen_counts_with_all_that_the_player_has_seen()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        var fight = Join(_tourist);
        // The neighbour's blow falls after the player has joined and before his first move, so he
        // plays on against an alpha that is already down on the server.
        OnServer(_tourist, raids => raids.Strike(raids.Current, _tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), long.MaxValue));
        fight.Play();
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(_tourist);

        var (_, damage, health, keys) = fight.Battle.Model.GuildAlphaBattleEndData!;
        // His whole damage has to count although the alpha was down before it, and the health that
        // remains is 0.
        Assert.Equal((fight.Battle.Model.BattleEndData.AlphaDealtDamage, 0), (damage, health));
        Assert.NotEqual(0, damage);
        Assert.NotEqual(0, keys);
    }

    [Fact]
    public void Who_strikes_the_alpha_down_while_a_members_battle_is_loading_takes_nothing_from_it_there()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        // The battle manager exists before the battle can be joined, and the strike has to land in
        // that gap. After Join this would be the case of the test above.
        _tourist.Until(static () => ApplicationFacade.HasManager<BattleManager>());
        OnServer(_tourist, raids => raids.Strike(raids.Current, _tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), long.MaxValue));
        Join(_tourist).Play(moves: 1);

        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
    }

    /// <summary>
    /// Runs once with the connection kept and once with it lost during the battle, as coming back
    /// into the loop must not let the neighbours' blows in either.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Neighbours_wait_with_their_blows_until_the_player_is_out_of_his_battle(bool isCutOff)
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        var fight = Join(_tourist);
        // Taken before the clock moves, so that it is the health with which the player began.
        var health = fight.Enemies[0].Stamina;
        _tourist.Stage.Clock.Advance(TimeSpan.FromHours(4));
        if (isCutOff)
        {
            ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
            // First waits for the loop to be left and then for the return. With the second wait
            // alone, the state from before the break could already satisfy it.
            _tourist.Until(() => Raids.LoopState != WorldAlphaLoopState.InLoop);
            _tourist.Until(() => Raids.LoopState == WorldAlphaLoopState.InLoop && ApplicationFacade.GetModel<LoginModel>().IsConnected());
        }

        fight.Play();
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(_tourist);
        var (_, damage, left, _) = fight.Battle.Model.GuildAlphaBattleEndData!;
        // With 10,000 health and 3,000 damage there have to be 7,000 left. A neighbour's blow in
        // those four hours would make the sum smaller.
        Assert.Equal((fight.Battle.Model.BattleEndData.AlphaDealtDamage, health), (damage, left + damage));

        // Not until he has put the result away, which may take him all night.
        _tourist.Until(() => _tourist.World.RaidLoops.FindLoop(1) == null, "the player to be out of the loop");
        _tourist.Stage.Clock.Advance(TimeSpan.FromMinutes(2));
        // The upper bound is one less than what the player left, so at least one neighbour must
        // have struck by now.
        OnServer(_tourist, raids => Assert.InRange(raids.Current.AlphaHp - raids.Current.TotalDamage, 0, left - 1));
    }

    [Fact]
    public void Who_flees_before_his_first_move_comes_back_to_an_alpha_that_others_have_struck_since()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        // No move is made before fleeing, so the 5,000 struck by the neighbour is the whole
        // difference that the second visit has to show.
        var health = Join(_tourist).Enemies[0].Stamina;
        _tourist.Back();
        _tourist.WaitForPopup<SettingsPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<GuildView>();
        OnServer(_tourist, raids => raids.Strike(raids.Current, _tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), 5000));

        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        var fight = new Fight(_tourist);
        _tourist.Until(() => fight.Enemies.Count > 0);
        Assert.Equal(health - 5000, fight.Enemies[0].Stamina);
    }

    /// <summary>
    /// Holds back the server's answer to the claim until the player is on the home view, then lets
    /// it go and looks for the keys.
    /// </summary>
    [Fact]
    public void A_claim_brings_its_keys_also_when_the_player_has_left_before_the_answer()
    {
        using var answer = new ManualResetEventSlim();
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Until(() => Raids.GetLatestBattle()?.State == WorldAlphaState.Defeated);
        OpenTab(_tourist);
        var keys = Tourist.Player.GetResourceAmount(ResourceType.AlphaKeys);
        _tourist.World.Doorkeeper = command =>
        {
            // Just the claim is held up, so other commands still get through while the player
            // changes views.
            if (command == "n.guild.alpha_event_collect")
            {
                answer.Wait();
            }
        };
        _tourist.Tap("latest/claim");
        // The claim has to be on its way before the player leaves, or the test would leave without
        // having claimed anything.
        _tourist.Until(() => _tourist.IsAnswerDue);
        ApplicationFacade.GetManager<Navigation.KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.Until(() => Tourist.Screen is { CurrentView: HomeView, NavigationQueue.Count: 0 });

        answer.Set();
        _tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.AlphaKeys) > keys);
        _tourist.Settle();
        OpenTab(_tourist);
        _tourist.Until(() => _tourist.FindAll("waiting").Count > 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_keys_that_a_guild_still_owed_are_in_the_mailbox_as_soon_as_the_player_is_out_of_it(bool isKicked)
    {
        OnServer(_tourist, raids => raids.Strike(raids.Current, 1, long.MaxValue));
        _tourist.Until(() => Raids.GetLatestBattle()?.State == WorldAlphaState.Defeated);
        var guilds = _tourist.World.Guilds;
        // Another member gets the guild first, so the player goes as an ordinary member in both
        // cases.
        _tourist.World.AsAWhole(() => guilds.HandOver(guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour)));
        _tourist.Settle();
        // A kick happens on the server without the player's doing, while quitting is asked for by
        // the game. The mail has to come in both cases.
        if (isKicked)
        {
            _tourist.World.AsAWhole(() => guilds.Kick(1));
        }
        else
        {
            SocialManager.Instance.GetManager<GuildManager>().QuitGuild(static _ => { });
        }

        _tourist.Until(static () => SocialManager.Instance.GetModel<MessageCenterModel>().MailboxModel.Mails
            .Exists(static mail => mail is PendingResourcesMailItemModel { ResourceType: ResourceType.AlphaKeys }));
    }

    [Fact]
    public void An_attack_whose_report_the_server_refuses_is_left_with_a_word()
    {
        OpenTab(_tourist);
        OpenTeamScreen(_tourist);
        _tourist.Tap("action");
        var fight = Join(_tourist);
        // Set after joining, so the battle begins as usual and just the report at its end is
        // refused.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.loop.end_alpha_battle")
            {
                throw new CommandException("The raid could not be saved.", CommandException.ServerError);
            }
        };
        fight.Play();

        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitFor<GuildView>();
    }

    [Fact]
    public void Who_leaves_the_game_is_reminded_of_the_next_raid()
    {
        // The shower of notices is static and outlives this test. The old one is put back in the
        // finally block even after a failure, or later notices would land in this list.
        var (notices, oldShower) = (new List<string>(), SystemNotice.Shower);
        SystemNotice.Shower = (_, text) => notices.Add(text);
        try
        {
            ApplicationFacade.GetEventBus<NotificationEventBus>().RegisterForNotification.Invoke();
            RuntimeHook.OnApplicationFocused!.Invoke(false);
            _tourist.Leap(TimeSpan.FromHours(18.9));
            // Lets the game run once after the leap, so that a reminder that came too early would
            // already be in the list.
            _tourist.Stage.Run();
            Assert.DoesNotContain(Reminder, notices);
            // Brings the total to 19.1 hours. Together with the check at 18.9 this pins the
            // reminder to about 19 hours after leaving.
            _tourist.Leap(TimeSpan.FromHours(0.2));
            _tourist.Until(() => notices.Contains(Reminder));
        }
        finally
        {
            SystemNotice.Shower = oldShower;
        }
    }
}
