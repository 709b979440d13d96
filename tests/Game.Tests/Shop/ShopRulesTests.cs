/*
 * Drives the shop of one veteran account straight on the server's world, with no screen, and
 * checks what is sold, refused, mailed or brought up. A test changes the player through Do, which
 * restocks the shop and then runs the command in the same ChangePlayer call. Refusal runs a
 * command the same way and hands back the error type of the exception it must throw. State, Game
 * and Runes then read the account as the change has left it. Time passes when a test advances the
 * world's clock, and the next Do lets the shop catch up with it.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Shop;

/// <summary>The server's side of the shop. The world begins on the Saturday of week 3147.</summary>
public sealed class ShopRulesTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so every row of a theory starts
    /// with its own world and clock and no purchase is carried over.
    /// </summary>
    private readonly TestWorld _world = new(newcomer: "veteran");
    private readonly long _id;

    public ShopRulesTests()
    {
        // Has to come before the first Do, which looks the player up by this id.
        _id = _world.AddAccount();
        // Arena offers are paid in medals. With plenty of them the arena row of the refusal test
        // runs into the stock limit and not into an empty purse.
        Do(player => player.Wallet[ResourceType.Medal] = 5000);
    }

    private ShopStateData State => Game.ShopState;

    /// <summary>
    /// Looked up anew at each read, so an assertion after Do sees the account as it then stands and
    /// not through a reference taken earlier.
    /// </summary>
    private PlayerGameData Game => _world.World.Accounts.Find(_id)!.Player!.Game;

    /// <summary>
    /// Single also demands that the list holds exactly one entry for runes; none or two would
    /// throw.
    /// </summary>
    private int Runes => Game.Resources.Single(resource => resource.Type == ResourceType.Rune).Amount;

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The number in a row says how many purchases succeed before the refused one. With 0 the first
    /// is refused; eggs_welcome sells twice and the third is out of stock. The id alone isn't
    /// enough: bundle_3147_small sells once under its parent, but without the parent there is no
    /// such offer. bundle_3147_grand is refused even under its parent, because the other members
    /// haven't been bought yet.
    /// </summary>
    [Theory]
    [InlineData("nothing", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("runes_few", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("coins_small", null, true, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("runes_chest", null, true, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("offer_wall", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("hoard_3146", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("welcome_feast", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("arena_1a", null, false, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("bundle_3147_grand", "bundle_3147", true, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("bundle_3147_small", null, true, 0, ErrorType.ShopNoSuchOffer)]
    [InlineData("bundle_3147_small", "bundle_3147", true, 1, ErrorType.ShopOfferOutOfStock)]
    [InlineData("bundle_3147", null, true, 1, ErrorType.ShopOfferOutOfStock)]
    [InlineData("hoard_3147", null, false, 1, ErrorType.ShopOfferOutOfStock)]
    [InlineData("eggs_welcome", null, false, 2, ErrorType.ShopOfferOutOfStock)]
    [InlineData("arena_2b", null, false, 3, ErrorType.ShopOfferOutOfStock)]
    [InlineData("medals_3147", null, false, 5, ErrorType.ShopOfferOutOfStock)]
    public void What_is_not_on_offer_is_refused_and_changes_nothing(string offer, string? parent, bool isPaid, int allowed, ErrorType reason)
    {
        // These purchases must go through: an exception here isn't caught and fails the row before
        // the refusal is looked at.
        for (var time = 0; time < allowed; time++)
        {
            Do(player => player.Shop.Buy(offer, parent, isPaid));
        }

        // Comparing the whole game data as text catches a change in any serialized field, not just
        // in the price or the stock. The restock inside Refusal must leave no trace either; the
        // constructor's Do has already restocked at this same time.
        var before = System.Text.Json.JsonSerializer.Serialize(Game);
        Assert.Equal(reason, Refusal(player => player.Shop.Buy(offer, parent, isPaid)));
        Assert.Equal(before, System.Text.Json.JsonSerializer.Serialize(Game));
    }

    [Fact]
    public void What_was_paid_for_waits_for_room_without_end()
    {
        Do(player =>
        {
            // Old letters could hold coins too, and ClaimAll's sum has to come from the three
            // gifts below.
            player.State.Mail.Mails.Clear();
            foreach (var source in new[] { RewardSource.Shop, RewardSource.RealMoney, RewardSource.Battle })
            {
                player.Rewards.Source = source;
                // The room is asked for again with each gift, so each one is 500 coins more than
                // fits, whatever the gift before it has filled. That surplus goes to the mail.
                player.Rewards.Give(new Gift { Resource = ResourceType.Coin, Amount = player.Wallet.RoomFor(ResourceType.Coin) + 500 });
            }
        });
        _world.Clock.Advance(TimeSpan.FromDays(60));
        Do(player =>
        {
            // Emptied first, or the claimed coins would find no room again. Three surpluses would
            // make 1500; the 1000 expected are those of the shop and of real money, which outlast
            // the 60 days, while the one from battle doesn't.
            player.Wallet[ResourceType.Coin] = 0;
            Assert.Equal(1000, player.Mail.ClaimAll().RawResourcesGiven[(int)ResourceType.Coin]);
        });
    }

    [Fact]
    public void Who_has_as_much_as_can_be_counted_keeps_it()
    {
        // A plain addition of 100 would overflow here and wrap round to -2147483549, so the gift
        // has to stop at the limit.
        Do(player => player.Wallet[ResourceType.Rune] = int.MaxValue);
        Do(player => player.Rewards.Give(new Gift { Resource = ResourceType.Rune, Amount = 100 }));
        Assert.Equal(int.MaxValue, Runes);
    }

    [Fact]
    public void An_offer_takes_its_price_and_comes_back_after_its_cooldown()
    {
        // Two kegs take 80 of the 110 runes and leave 30, too few for a third. The last purchase
        // can therefore fail on its price, which shows that the reset has put the keg back on
        // sale; without the reset its stock would be the reason.
        Do(player => player.Wallet[ResourceType.Rune] = 110);
        Do(player => player.Shop.Buy("energy_keg"));
        Do(player => player.Shop.Buy("energy_keg"));
        Assert.Equal(30, Runes);

        // Just short of the twelve hours; the 0.1 hours added below complete them, and the same
        // reset is then accepted.
        _world.Clock.Advance(TimeSpan.FromHours(11.9));
        Assert.Equal(ErrorType.ShopResetCooldownNotDone, Refusal(player => player.Shop.ConfirmReset("energy_keg")));
        _world.Clock.Advance(TimeSpan.FromHours(0.1));
        Do(player => player.Shop.ConfirmReset("energy_keg"));
        Assert.Equal(ErrorType.ShopNotEnoughRunes, Refusal(player => player.Shop.Buy("energy_keg")));
    }

    [Fact]
    public void A_locked_member_opens_after_the_others_and_the_next_bundle_begins_anew()
    {
        // The order matters: grand comes last, since it stays locked until small and large have
        // been bought.
        foreach (var member in new[] { "small", "large", "grand" })
        {
            Do(player => player.Shop.Buy($"bundle_3147_{member}", "bundle_3147", isPaid: true));
        }

        // Two weeks lead from 3147 to 3149, and the ids of the bundles carry the week. Entries of
        // the old week must have left the state by then, so what was bought of the old bundle
        // can't count for the new one.
        _world.Clock.Advance(TimeSpan.FromDays(14));
        Do(player => Assert.Equal(15, player.Shop.Buy("bundle_3149", isPaid: true).RawResourcesGiven[(int)ResourceType.Rune]));
        Assert.DoesNotContain(State.Offers, entry => entry.OfferID.Contains("3147", StringComparison.Ordinal));
    }

    /// <summary>
    /// The first row lacks large, so no gift is due. In the second everything but grand is bought,
    /// and its contents come as two letters, one with the dragon sheep_4 and one with fish. In the
    /// third grand was taken in time and nothing is sent.
    /// </summary>
    [Theory]
    [InlineData("small small", "")]
    [InlineData("small small large", "sheep_4 Fish")]
    [InlineData("small small large grand", "")]
    public void The_gift_for_buying_all_the_rest_of_a_bundle_comes_by_letter_when_nobody_has_taken_it_in_time(string bought, string kept)
    {
        // Leads into week 3148, whose bundle the rows buy from.
        _world.Clock.Advance(TimeSpan.FromDays(7));
        Array.ForEach(bought.Split(' '), member => Do(player => player.Shop.Buy($"bundle_3148_{member}", "bundle_3148")));
        // Removes what the purchases or the start may have left, so that the letters counted at
        // the end are the late gift alone.
        Do(player => player.State.Mail.Mails.Clear());

        _world.Clock.Advance(TimeSpan.FromDays(30));
        // Together with the restock in Do this makes four restocks after the bundle has ended, and
        // a fifth follows with the check. The gift must still be sent just once.
        Do(player => player.Shop.Restock());
        Do(player => player.Shop.Restock());
        Do(player => Assert.Equal(kept, string.Join(' ', player.State.Mail.Mails.Select(static mail => mail.Kept!.Dragon ?? $"{mail.Kept.Resource}"))));
    }

    [Fact]
    public void Other_arena_offers_cost_runes_but_not_when_a_new_day_brings_them_anyway()
    {
        Do(static player => player.Shop.Arena.Refresh());
        var (runes, pool) = (Runes, State.CurrentPool);
        Assert.True(runes < 5000);

        _world.Clock.Advance(TimeSpan.FromDays(1));
        // Goes round Do on purpose: without a restock beforehand, Refresh itself has to notice the
        // new day, bring the new pool and take no runes for it.
        _world.World.ChangePlayer(_id, static player => player.Shop.Arena.Refresh());
        Assert.Equal(runes, Runes);
        Assert.NotEqual(pool, State.CurrentPool);
    }

    [Fact]
    public void Chests_grow_dearer_and_change_for_runes_or_after_a_day()
    {
        Assert.Equal(State.DirectChestStateData.Chests.Count, State.DirectChestStateData.Chests.DistinctBy(chest => chest.OfferID).Count());
        // A chest that isn't among those now offered is refused by another error than one that is
        // sold out.
        Assert.Equal(ErrorType.ShopNoSuchChest, Refusal(player => player.Shop.Chests.Buy("chest_bronze")));
        Do(player => player.Shop.Chests.Buy("chest_crystal"));
        Do(player => player.Shop.Chests.Refresh());
        // From the 5000 runes at the start, 250 went for the crystal chest and 10 for the refresh.
        Assert.Equal(5000 - 250 - 10, Runes);
        // The refresh paid for in runes doesn't bring a sold chest back; the next day does.
        Assert.Equal(ErrorType.ShopChestOutOfStock, Refusal(player => player.Shop.Chests.Buy("chest_crystal")));

        _world.Clock.Advance(TimeSpan.FromDays(1));
        Do(player => player.Shop.Chests.Buy("chest_crystal"));
        Do(player =>
        {
            var gold = player.Content.DirectChests.GetDirectChestDataById("chest_gold")!;
            // The price starts at 120 and rises by 10 with each chest bought, up to 150. Three
            // bought give 120 + 30 = 150; nine would give 210 but stay at 150.
            Assert.Equal([120, 130, 150, 150], new[] { 0, 1, 3, 9 }.Select(bought => gold.GetCost(bought, player.Content.Curves)));
        });
    }

    /// <summary>
    /// Mode and chapter both have to match. Chapter 2 of region 2 brings the kit in the normal
    /// mode, but not in the other mode, and the end of another chapter brings nothing.
    /// </summary>
    [Theory]
    [InlineData(ExplorationMode.Normal, 2, 2, "riders_kit")]
    [InlineData(ExplorationMode.Vuzezovid, 2, 2, null)]
    [InlineData(ExplorationMode.Normal, 1, 3, null)]
    public void The_end_of_a_chapter_brings_up_its_offer(ExplorationMode mode, int region, int chapter, string? offer)
    {
        Do(player =>
        {
            var place = Arrive(player, mode, region, chapter);
            // Offers the veteran already has would be mistaken for the new one, or make
            // SingleOrDefault throw.
            player.Shop.State.DynamicOffers.Clear();
            place.CurrentNodeState = NodeState.Started;
        });
        // A command of its own, so that the step from Started to BattleWon happens within a single
        // change.
        Do(player => Arrive(player, mode, region, chapter).CurrentNodeState = NodeState.BattleWon);
        // A new dragon right afterwards must neither push the chapter's offer aside nor add a
        // second one. In the rows with null it shows that this dragon brings up nothing by itself.
        Do(player => player.Rewards.GiveDragon("vansw_nightvane"));

        Assert.Equal(offer, State.DynamicOffers.SingleOrDefault()?.OfferID);
    }

    [Fact]
    public void Whatever_a_player_achieves_can_bring_up_an_offer()
    {
        // Colour and species are left Invalid, which must not keep an offer from being met.
        // Without an argument for the rarities the list is empty.
        static DynamicOfferData For(OfferCondition condition, int level = 0, int tier = 0, string nodeId = "", params List<DragonRarity> rarities) => new()
        {
            Condition = condition,
            Level = level,
            Tier = tier,
            NodeId = nodeId,
            Rarities = rarities,
            Color = DragonClass.Invalid,
            Species = DragonSpecies.Invalid,
        };
        (DynamicOfferData Offer, Action<KeptPlayer> Achieve)[] feats =
        [
            (For(OfferCondition.LevelUp, level: 27), player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(31)),
            (For(OfferCondition.NewDragon, rarities: DragonRarity.Legendary), player => player.Rewards.GiveDragon("lamvo_emberwick")),
            (For(OfferCondition.MaxDragon, tier: 3), player =>
                player.Game.Dragons.Find(dragon => dragon.Tier == 3 && dragon.Level < player.Content.GetTrainLevel(4))!.Level = player.Content.GetTrainLevel(4)),
            (For(OfferCondition.AlphaDefeated, nodeId: "R1C3N6"), player => Arrive(player, ExplorationMode.Normal, 1, 3).CurrentNodeState = NodeState.BattleWon),
        ];
        // Puts the player before the fight, so that the last feat changes nothing but the state of
        // the node. R1C3N6 has to name the place Arrive goes to, the last node of chapter 3 in
        // region 1.
        Do(player => Arrive(player, ExplorationMode.Normal, 1, 3).CurrentNodeState = NodeState.Started);
        foreach (var (offer, achieve) in feats)
        {
            Do(player =>
            {
                // Taken before the feat, because Since compares the player with this earlier
                // standing. The XP of level 31 jumps over 27, so an offer is met also when its
                // level is passed and not hit exactly.
                var before = Headway.Of(player);
                achieve(player);
                var achieved = Headway.Of(player).Since(before, player).ToList();
                // Each feat is held against all four offers and must meet its own and none of the
                // others.
                Assert.Equal([offer], feats.Select(feat => feat.Offer).Where(other => achieved.Exists(feat => feat.Meets(other))));
            });
        }
    }

    /// <summary>
    /// Coming up twice gives two purchases. If none is made, riders_snack follows; if one is made,
    /// nothing does; if both are made, riders_saddle does.
    /// </summary>
    [Theory]
    [InlineData(0, "riders_snack")]
    [InlineData(1, null)]
    [InlineData(2, "riders_saddle")]
    public void An_offer_that_came_up_twice_sells_twice_and_is_followed_by_the_next(int purchases, string? next)
    {
        Do(player => player.Shop.Triggered.Activate("riders_kit"));
        Do(player => player.Shop.Triggered.Activate("riders_kit"));
        _world.Clock.Advance(TimeSpan.FromHours(23));
        for (var time = 0; time < purchases; time++)
        {
            Do(player => player.Shop.Buy("riders_kit", isPaid: true));
        }

        _world.Clock.Advance(TimeSpan.FromHours(1));
        // The empty command is there for the restock in Do, which lets the shop see that the 24
        // hours are over.
        Do(_ => { });

        Assert.Equal(next, State.DynamicOffers.SingleOrDefault()?.OfferID);
    }

    /// <summary>At the last node of the chapter.</summary>
    private static ExplorationModeState Arrive(KeptPlayer player, ExplorationMode mode, int region, int chapter)
    {
        var place = player.State.Exploration.ExplorationModeStates.Single(state => state.ExplorationMode == mode);
        // Regions and chapters are counted from 1 here, but the lists and the stored indexes from
        // 0: chapter 2 is index 1. The node state is left to the caller, who sets it on the
        // returned object.
        var nodes = player.Content.Exploration.GetRegion(mode, region)!.Chapters![chapter - 1].Nodes!;
        (place.CurrentRegionNumber, place.CurrentChapterIndex, place.CurrentNodeIndex) = (region, chapter - 1, nodes.Count - 1);
        return place;
    }

    /// <summary>As a command of the shop does it.</summary>
    private void Do(Action<KeptPlayer> command) => _world.World.ChangePlayer(_id, player =>
    {
        // Runs in the same change as the command, so that the command finds the offers of the
        // present time and not those of the last visit.
        player.Shop.Restock();
        command(player);
    });

    /// <summary>
    /// Throws accepts exactly CommandException, so a command that succeeds or fails in another way
    /// fails the test.
    /// </summary>
    private ErrorType Refusal(Action<KeptPlayer> command) => Assert.Throws<CommandException>(() => Do(command)).Error.ErrorType;
}
