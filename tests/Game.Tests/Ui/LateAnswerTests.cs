/*
 * Makes answers of the game server late or lost and checks that the player is neither interrupted
 * nor left in the dark. For late answers, HoldBack lets the chosen commands wait at _answer while
 * the test moves the player elsewhere; setting the event releases them. For lost ones, a Cable
 * between game and server lets a command arrive, drops its answer and is plugged in again, after
 * which the game has to find out what happened. Arrive must come before the tests act, and the
 * cable's port must be set before Arrive connects.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Raid;
using Kelvar.Game.Tests.Shop;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Store;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>The answer comes when the player has gone on to something else.</summary>
public sealed class LateAnswerTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private readonly TamperingWeb _web = new();
    /// <summary>
    /// Once set it stays open, so later commands on the list pass at once too.
    /// </summary>
    private readonly ManualResetEventSlim _answer = new();

    private static ShopEventBus Shop => ApplicationFacade.GetEventBus<ShopEventBus>();

    [Fact]
    public void It_opens_nothing_over_a_battle()
    {
        Arrive("n.offerwall.visit", "quitGuild", "acceptJoinGuildRequest");
        var guild = GuildWalks.Model.GuildInfo!;
        // Assert.Null serves as the callback, so anything other than null that is handed to it
        // fails the test.
        SocialManager.Instance.GetManager<GuildManager>().Promote(guild.Members![1].AccountId, Assert.Null);
        _tourist.Until(() => !guild.IsGuildMaster);
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.OpenOf(1)!.Members.RemoveAll(member => member.AccountId == 1));
        _tourist.OpenGuildHall();
        _tourist.Tap("profile/quit");
        _tourist.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        new GiftWall().ShowContent();
        var store = ApplicationFacade.GetModel<IapModel>();
        // The store is not ready, so this purchase has to wait. It is taken up again by
        // StoreInitialized, which is raised when the battle has already begun.
        store.State = IapState.Initializing;
        Shop.BuyOffer.Invoke("runes_few", null, true, PurchaseEntryPoint.RuneShop);

        _ = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("sheep_1", 5))));
        // The state changes before the event is raised, so that whoever hears it finds the store
        // ready.
        store.State = IapState.Initialized;
        ApplicationFacade.GetEventBus<IapEventsBus>().StoreInitialized.Invoke();
        _answer.Set();
        // That the player has left the guild proves that the held answer has come in. Without this
        // wait the checks below could pass merely because nothing had happened yet.
        _tourist.Until(() => !GuildWalks.Model.IsGuilded);
        _tourist.Settle();

        Assert.IsType<BattleView>(Tourist.Screen.CurrentView);
        Assert.Empty(Tourist.Screen.PopupStack);
        Assert.Equal(0, CorePopup.OpenCount);
    }

    [Fact]
    public void A_refusal_and_a_question_about_the_account_wait_for_the_end_of_a_battle()
    {
        var isAsked = false;
        Arrive();
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.arena.get")
            {
                // The command is handled on another thread, or the wait below would stop the test
                // itself. The flag is therefore written and read as volatile.
                Volatile.Write(ref isAsked, true);
                _answer.Wait();
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena);
        // The battle may begin only when the server already has the request in hand, so that the
        // refusal is sure to fall into it.
        _tourist.Until(() => Volatile.Read(ref isAsked));
        _ = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("sheep_1", 5))));
        _answer.Set();
        ApplicationFacade.GetEventBus<BackendEventBus>().MultiLoginCollision.Invoke(new(ApplicationFacade.GetService<Google>()!));
        _tourist.Settle();
        Assert.Equal(0, CorePopup.OpenCount);

        BattleExit.BreakOff(loadHome: true);
        // The refusal and the question about the account have both been kept, which makes two
        // popups.
        _tourist.Until(() => CorePopup.OpenCount == 2);
    }

    [Fact]
    public void A_battle_that_begins_with_it_tells_what_it_brings_and_leaves_the_counters_free()
    {
        using var battle = new ManualResetEventSlim();
        Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        // Two commands get a gate each, so the test can decide which answer comes first. For all
        // others the switch gives null and they pass without waiting.
        _tourist.World.Doorkeeper = command => (command switch
        {
            "n.shop.chest" => _answer,
            "n.battle.start" => battle,
            _ => null,
        })?.Wait();
        Shop.BuyChest.Invoke("chest_gold", PurchaseEntryPoint.RuneShop);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.Until(() => Tourist.Screen.NavigationQueue.Count == 0 && _tourist.FindAll("action").Exists(_tourist.IsWithinReach));
        // The tap goes to a position and starts the battle while the chest is still unanswered.
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("action")[0].Transform));

        // The chest is answered while the start of the battle is still held. Its content has to
        // show up as a notification, since the player is on the way into the fight.
        _answer.Set();
        _tourist.Until(static () => ApplicationFacade.GetModel<FloatingNotificationModel>().News?.Text.Contains("Coins ×", StringComparison.Ordinal) == true);
        battle.Set();
        _ = new Fight(_tourist);
        _tourist.Settle();

        Assert.IsType<BattleView>(Tourist.Screen.CurrentView);
        // Buying locks the counters in the top bar. The lock must be released although the usual
        // display of the reward was passed over.
        Assert.False(ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.IsHeld);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_guild_calls_nobody_out_of_the_shop(bool isOnHisWay)
    {
        Arrive("createGuild");
        _tourist.World.AsAWhole(() =>
        {
            // Leadership goes to a neighbour before the player is removed, so the guild is not
            // left without a master. The player has to be without a guild to be able to found one.
            _tourist.World.Guilds.HandOver(_tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            _tourist.World.Guilds.Kick(1);
        });
        _tourist.Until(() => !GuildWalks.Model.IsGuilded);
        _tourist.OpenGuild();
        _tourist.Agree();
        _tourist.Tap("create");
        _tourist.WaitFor<EditGuildView>();
        _tourist.Write("EditGuildView/name", "Cloud Chasers");
        _tourist.Tap("EditGuildView/confirm");
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // The answer to createGuild is still held, so the player reaches the shop before the guild
        // is known to exist.
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        if (isOnHisWay)
        {
            // In this case the edit view is told to close as well, so two navigations are under
            // way when the answer comes.
            SocialManager.Instance.GetManager<GuildManager>().Navigation.HideEditGuildView();
        }

        _tourist.Until(() => Tourist.Screen is { CurrentView: ShopView, NavigationQueue.Count: 0 });
        _answer.Set();
        _tourist.WaitForPopup<GuildCreationConfirmationPopupHandler>();
        _tourist.ClosePopups();

        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
        // The guild was not forced on the player, but going back from the shop leads to it.
        _tourist.Back();
        _tourist.WaitFor<GuildView>();
    }

    [Fact]
    public void A_new_member_is_welcomed_also_in_the_shop_that_a_defeat_has_led_to()
    {
        Arrive();
        // The team is weakened so that the battle is lost, which the wait for the defeat screen
        // relies on.
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 3, BattleWalks.Weaken);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.WaitFor<ShopView>();

        ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.Store, null);
        _tourist.WaitForPopup<VipSubscriptionOfferPopupHandler>();
        _tourist.Tap("button");

        _tourist.WaitForPopup<VipSubscribedPopupHandler>();
    }

    [Fact]
    public void An_old_purchase_leaves_a_question_open()
    {
        Arrive();
        // The empty callback is enough, as the question is never answered here and only has to
        // stay open.
        SocialManager.Instance.GetManager<GuildManager>().ShowQuitConfirmation(() => { });
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);

        // The request goes straight to the server without the shop's own steps, like a purchase
        // left over from earlier. The task is not awaited; the growing number of runes shows that
        // it was handled.
        _ = ApplicationFacade.GetService<IGameServer>()!.SendAsync(new StorePurchaseRequest { ProductKey = "runes_few", TransactionId = "a" });
        _tourist.Until(() => Tourist.Player.GetResourceAmount(ResourceType.Rune) > runes);
        _tourist.Settle();

        Assert.IsType<ConfirmationPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);
    }

    [Fact]
    public void A_link_cuts_no_celebration_short()
    {
        Arrive();
        _tourist.CareFor("foatu_brinebell");
        _tourist.Tap("action");
        _tourist.Settle();
        _tourist.Pick("sheep_1");
        _tourist.Pick("sheep_3");
        var isLevelling = false;
        ApplicationFacade.GetEventBus<NurturingEventBus>().SequenceStarted.ConnectOnce(() => isLevelling = true);
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("yes");
        // The link has to arrive in the middle of the levelling, so the test waits for the start
        // of the sequence and not for its end.
        _tourist.Until(() => isLevelling);

        DeepLink.Open("kelvar://gift?campaignId=welcome");
        DeepLinkController.LinkArrived.Invoke();

        _tourist.WaitForPopup<LevelUpPopupHandler>();
    }

    [Fact]
    public void Nothing_is_bought_again_before_it_is_known_what_became_of_it()
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        // The game now connects to the cable and the cable to the server. Set after Arrive, this
        // would come too late for the connection.
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        Arrive();
        _tourist.OpenShop();
        var (runes, isAsking) = (Tourist.Player.GetResourceAmount(ResourceType.Rune), false);
        // Connected after the first login, this runs at the login that follows the broken line. It
        // holds back the player's state, so the game cannot yet know whether the purchase went
        // through.
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() =>
        {
            HoldBack("n.player.get");
            isAsking = true;
        });
        cable.PullAt("n.shop.offer", arrives: true);
        _tourist.Choose("coins_small");
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // The button is kept from before the break, so the second tap can be aimed at the same
        // place.
        var price = _tourist.Card("coins_small").GetComponentsInChildren<Button>().First(static button => button.GameObject.Name == "buy");
        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        // The player can tap again, as no popup is open, but the outcome of the purchase is still
        // unknown. This is the gap that the test is after.
        _tourist.Game.RunUntil(() => isAsking && CorePopup.OpenCount == 0);

        _tourist.Stage.Run(frames: 10);
        _tourist.TapAt(Inspection.MiddleOf(price.Transform));
        _answer.Set();
        _tourist.SeeRewards();
        _tourist.Settle();

        // The offer costs 10 runes. A second purchase would show as 20 fewer.
        Assert.Equal(runes - 10, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void A_lost_one_doesn_t_keep_secret_what_was_bought()
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        Arrive();
        _tourist.OpenShop();
        RewardPayload? shown = null;
        // The listener must be in place before the purchase, since the reward sequence is played
        // once the line is back. Its rewards have to be worked out by the game, because the answer
        // that listed them was lost.
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.ConnectOnce((gain, _) => shown = gain!.Rewards);

        cable.PullAt("n.shop.offer", arrives: true);
        Shop.BuyOffer.Invoke("coins_small", null, false, PurchaseEntryPoint.RuneShop);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        _tourist.Game.RunUntil(() => shown != null);

        Assert.Equal([ResourceType.Coin], shown!.ResourcesGiven.Select(static gain => gain.Key));
        _tourist.SeeRewards();
        Assert.IsType<ShopView>(Tourist.Screen.CurrentView);
    }

    [Theory]
    [InlineData("n.tieredquests.autocomplete", ResourceType.Egg)]
    [InlineData("n.arena.end_season_confirm", ResourceType.Medal)]
    public void A_lost_one_keeps_no_reward_secret(string command, ResourceType reward)
    {
        Arrive();
        // A week later the quests and the season are over, so there is something to collect.
        // Arrival is put off until the cable is in place.
        _tourist.Restart(TimeSpan.FromDays(7), arrives: false);
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        RewardPayload? shown = null;
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.ConnectOnce((gain, _) => shown = gain!.Rewards);

        cable.PullAt(command, arrives: true);
        if (reward == ResourceType.Egg)
        {
            // The experience is set to one point below the next level. If the first levels took
            // 100 and 150 points, a player of level 2 would get 249, and the reward tips him over.
            _tourist.Change(static player => player.Wallet[ResourceType.Xp] = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(player.PlayerLevel).Sum() - 1);
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().AutoCompleteQuestExploration.Invoke(new(), 2);
        }
        else
        {
            ApplicationFacade.GetEventBus<ArenaEventBus>().EndSeason.Invoke();
        }

        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        _tourist.Game.RunUntil(() => shown != null);

        Assert.Contains(reward, shown!.ResourcesGiven.Select(static gain => gain.Key));
        _tourist.SeeRewards();
        if (reward == ResourceType.Egg)
        {
            // The level-up popup has to wait its turn behind the rewards.
            _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_one_keeps_nothing_of_a_chest_secret_and_what_follows_waits_until_it_was_seen(bool isOfMissions)
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        Arrive();
        // Keys for both kinds of chest are given, so one setup serves both cases.
        _tourist.Change(player => (player.Wallet[ResourceType.HallrimKeys], player.Wallet[ResourceType.AlphaKeys]) = (7, 300));
        if (isOfMissions)
        {
            _tourist.EnterLodge();
        }
        else
        {
            RaidWalks.OpenTab(_tourist);
        }

        RewardPayload? shown = null;
        ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.ConnectOnce((gain, _) => shown = gain!.Rewards);
        cable.PullAt(isOfMissions ? "n.missions.collect" : "n.guild.alpha_chest_collect", arrives: true);
        _tourist.Tap(isOfMissions ? "notes/open" : "openChest");
        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        _tourist.Game.RunUntil(() => shown != null);

        Assert.Contains(ResourceType.Coin, shown!.ResourcesGiven.Select(static gain => gain.Key));
        _tourist.SeeRewards();
        // The challenge popup belongs to the missions alone, and it is looked for only after the
        // rewards have been seen.
        Assert.Equal(isOfMissions, Tourist.Screen.CurrentPopup?.CurrentHandler is ChallengePopupHandler);
    }

    /// <summary>Neither what went to the mailbox nor a new beginning for nothing changes what the player has.</summary>
    [Theory]
    [InlineData("n.book.claim")]
    [InlineData("n.tieredquests.reset")]
    public void A_lost_one_has_nothing_done_again_that_leaves_the_purse_as_it_was(string command)
    {
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        Arrive();
        _tourist.Change(static player =>
        {
            // The coins are filled to the limit, so a reward in coins cannot show in the purse and
            // the game has to recognise the success by something else.
            player.Wallet[ResourceType.Coin] += player.Wallet.RoomFor(ResourceType.Coin);
            player.Quests.Start("lantern_night");
            var line = player.Quests.Find("lantern_night")!;
            (line.TierStates[0].CompletionCount, line.EventFreeResetTime) = (1, player.Now - 1);
        });
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        // Adds up the traces of both commands: a claim adds a claimed reward, and a reset clears
        // the first completion. Either one lifts the sum from 0 to 1, so the same check serves
        // both cases.
        int CountTraces() => Tourist.Player.GetBookStateClaimedRewards("sailwing").Count + (quests.IsFirstCompletionDone("lantern_night") ? 0 : 1);
        Assert.Equal(0, CountTraces());

        cable.PullAt(command, arrives: true);
        if (command == "n.book.claim")
        {
            ApplicationFacade.GetEventBus<BookEventBus>().ClaimReward.Invoke("sailwing", 1);
        }
        else
        {
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().ResetEventProgress.Invoke(quests.GetTieredQuestStateById("lantern_night")!);
        }

        _tourist.Game.RunUntil(() => cable.IsPulled && cable.HasLostAnswer);
        cable.PlugIn();
        _tourist.Game.RunUntil(() => CountTraces() > 0);
        _tourist.Settle();

        // A command sent a second time would be refused by the server and would show itself in an
        // error popup.
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);
    }

    public void Dispose()
    {
        // Commands may still be waiting at the gate, and they have to be let go before the game
        // they belong to is disposed.
        _answer.Set();
        _tourist.Dispose();
        _web.Dispose();
    }

    private void Arrive(params string[] heldBack)
    {
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        // Holding back starts only after arrival, so the commands of the login itself are not
        // affected.
        HoldBack(heldBack);
    }

    /// <summary>Keeps the answers to these commands until the test lets them go.</summary>
    private void HoldBack(params string[] commands)
    {
        // This replaces the previous doorkeeper, so a later call decides alone which commands
        // wait. The game server and the web both ask the same Wait, and it does not matter by
        // which way a command travels.
        _tourist.World.Doorkeeper = Wait;
        _web.Answer = command =>
        {
            Wait(command);
            return null;
        };

        void Wait(string command)
        {
            if (commands.Contains(command))
            {
                _answer.Wait();
            }
        }
    }
}
