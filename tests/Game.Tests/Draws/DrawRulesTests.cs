/*
 * Checks what the server charges, gives and refuses when a player draws dragons, pulls from a box
 * of limited contents or claims the milestones of the meter. Each test case gets a new world with
 * a veteran account and calls the player's Draws, Boxes and Meter directly, without a screen.
 * Where a case needs a certain wallet, collection or place on the map, it writes that into the
 * player's state first. Time moves on through Wait, which puts another player object into _player,
 * so anything fetched from the player before a Wait belongs to the old object. Expected sums count
 * from the veteran's 5000 runes.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Draws;

/// <summary>The server's side of draws, boxes and the meter. The world begins on the Saturday of week 3147.</summary>
public sealed class DrawRulesTests : IDisposable
{
    private const string Box = DrawWalks.Box;
    private const string TrustEvent = "tide_3147";

    private readonly TestWorld _world = new(newcomer: "veteran");
    /// <summary>
    /// Not readonly, because Wait replaces it. Runes and the local functions read the field at each
    /// call and so follow the current player.
    /// </summary>
    private KeptPlayer _player;

    /// <summary>
    /// The account must exist in the world before a player can be built on it, and a field
    /// initializer could not reach _world.
    /// </summary>
    public DrawRulesTests() => _player = new KeptPlayer(_world.World.Accounts.Find(_world.AddAccount())!, _world.World);

    private int Runes => _player.Wallet[ResourceType.Rune];

    /// <summary>
    /// xUnit makes a new instance for each test case and disposes of it afterwards, so no case sees
    /// the world of another.
    /// </summary>
    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_draw_is_free_once_a_day_then_takes_tokens_then_runes()
    {
        Wait(hours: 7.2);
        _player.Wallet[ResourceType.DragonTokenBasic] = 1;
        (int Dragons, int Tokens, int Runes) Draw(bool isMulti = false) =>
            (_player.Draws.Buy("draw_daily", isMulti).PlayerDragonsGiven.Count, _player.Wallet[ResourceType.DragonTokenBasic], Runes);

        // The elements are evaluated from left to right, so this is one run of four purchases: the
        // multiple draw takes 250 runes and leaves the free draw unused, the first single is free,
        // the second takes the token and the third takes 25 runes.
        Assert.Equal([(11, 1, 4750), (1, 1, 4750), (1, 0, 4750), (1, 0, 4725)], [Draw(isMulti: true), Draw(), Draw(), Draw()]);
        // After 23.9 hours the free draw is not back yet and 25 more runes go. With the last 0.1 a
        // whole day has passed and the next draw is free again.
        Wait(hours: 23.9);
        Assert.Equal((1, 0, 4700), Draw());
        Wait(hours: 0.1);
        Assert.Equal((1, 0, 4700), Draw());
        // The 300 are the runes spent above, 250 + 25 + 25. Neither the free draws nor the one
        // paid with a token have added points.
        Assert.Equal(640 + 300, _player.Draws.Meter.State.DraftMeterPoints);
    }

    [Fact]
    public void The_first_single_draws_of_the_day_bring_new_dragons_wherever_there_are_any_and_none_makes_a_rarity_likelier()
    {
        // With the record of earlier draws gone, the purchases in the loop count as the first ones
        // of the day.
        _player.Game.ShopState.Gachas.Clear();
        _player.Game.OwnedDragons.Clear();
        var gacha = _player.Draws.Running.First(static gacha => gacha.Id == "draw_daily");
        // The odds of a multiple draw serve as the yardstick, since neither the collection nor the
        // single draws may change them.
        var all = ChancesOf(isMulti: true);
        // Owning all commons leaves that rarity without a new dragon, while in the others only the
        // savage ones are owned. So the loop meets both cases: a rarity with something new to give
        // and one without.
        _player.Game.OwnedDragons.AddRange(all.Keys.Select(KindOf).Where(static kind => kind.Rarity == DragonRarity.Common || kind.ClassType == DragonClass.Savage).Select(static kind => kind.Id!));

        for (var i = 0; i < 6; i++)
        {
            // Read before the purchase, so that these are the odds of the draw that follows. They
            // change from turn to turn as Buy adds to the collection.
            var chances = ChancesOf(isMulti: false);
            // The odds may move between dragons of one rarity but not between rarities, so each
            // rarity must keep its sum, to six decimal places.
            Assert.All(all.GroupBy(RarityOf), usual => Assert.Equal(usual.Sum(static option => option.Value), chances.Where(option => RarityOf(option) == usual.Key).Sum(static option => option.Value), 6));
            // Commons stay possible although they are owned, because there is no new one to take
            // their place. In other rarities an owned dragon must be gone from the odds.
            Assert.All(chances.Keys.Select(KindOf), kind => Assert.Equal(kind.Rarity == DragonRarity.Common, _player.Game.OwnedDragons.Contains(kind.Id!)));
            Assert.Equal(all, ChancesOf(isMulti: true));
            _player.Draws.Buy(gacha.Id!);
        }

        // Six draws use up the preference: the seventh single draw has the same odds as a multiple
        // one, whatever is owned.
        Assert.Equal(all, ChancesOf(isMulti: false));

        OrderedDictionary<string, double> ChancesOf(bool isMulti) => gacha.GetChances(isMulti, _player.Game.ShopState, _player.Game.OwnedDragons, _player.Map.NextDragon, _player.Content.Rewards);
        // Single makes the test fail if a reward stands for more than one dragon, in which case
        // its chance could not be put down to one kind.
        DragonData KindOf(string reward) => _player.Content.Dragons.GetDragonById(_player.Content.Rewards.EvaluateDragonList(reward).Single())!;
        DragonRarity RarityOf(KeyValuePair<string, double> option) => KindOf(option.Key).Rarity;
    }

    /// <summary>They are of the same rarity, but ten times as hard to find.</summary>
    [Fact]
    public void Elite_dragons_come_no_more_often_to_who_has_all_other_legendary_ones()
    {
        var gacha = _player.Draws.Running.First(static gacha => gacha.Id == "draw_epic");
        _player.Game.OwnedDragons.Clear();
        // Taken with an empty collection, when no dragon has an advantage for being new.
        var usual = ChancesOfElite();
        Assert.Equal(2, usual.Count);

        // Now the elite dragons are the only new legendary ones. If they took over the chances of
        // their whole rarity, as new dragons otherwise do, the comparison below would fail.
        _player.Game.OwnedDragons.AddRange(_player.Content.Dragons.AllDragons.Where(static kind => kind is { Rarity: DragonRarity.Legendary, IsElite: false }).Select(static kind => kind.Id!));
        Assert.Equal(usual, ChancesOfElite());

        List<double> ChancesOfElite()
        {
            var chances = gacha.GetChances(isMulti: false, _player.Game.ShopState, _player.Game.OwnedDragons, _player.Map.NextDragon, _player.Content.Rewards);
            return [.. chances.Where(option => _player.Content.Dragons.GetDragonById(_player.Content.Rewards.EvaluateDragonList(option.Key).Single())!.IsElite).Select(option => option.Value)];
        }
    }

    /// <summary>Else whoever saves for ten royal draws would do better to make them one by one.</summary>
    [Fact]
    public void Ten_royal_draws_at_once_bring_at_least_as_many_new_dragons_as_ten_single_ones()
    {
        // Single results depend on chance, so each way is summed over 100 rounds before the two
        // are compared.
        const int Times = 100;
        var gacha = _player.Draws.Running.First(static gacha => gacha.Id == "draw_epic");
        // Every second dragon of the draw is known, which leaves both ways room to find new ones
        // and room to repeat.
        string[] known = [.. _player.Content.Rewards.EvaluateDragonList(gacha.Rewards).Where(static (_, place) => place % 2 == 0)];

        var singly = Enumerable.Range(0, Times).Sum(_ => CountNew(isMulti: false, draws: 10));
        var atOnce = Enumerable.Range(0, Times).Sum(_ => CountNew(isMulti: true, draws: 1));
        Assert.True(atOnce >= singly, $"{atOnce} new dragons at once, {singly} one by one.");

        int CountNew(bool isMulti, int draws)
        {
            // Each round goes back to the same collection, otherwise later rounds would find fewer
            // new dragons than earlier ones.
            _player.Game.OwnedDragons.Clear();
            _player.Game.OwnedDragons.AddRange(known);
            for (var i = 0; i < draws; i++)
            {
                // The picks are put into the collection here, so that the next single draw takes
                // them for owned. Except drops the known ones as well as repeats within one draw,
                // so the list grows by one for each new kind.
                _player.Game.OwnedDragons.AddRange(_player.Draws.Pick(gacha, isMulti).Select(static kind => kind.Id!).Except(_player.Game.OwnedDragons).ToList());
            }

            return _player.Game.OwnedDragons.Count - known.Length;
        }
    }

    [Fact]
    public void The_dragon_that_the_map_promises_next_comes_from_no_draw_of_the_day_and_its_equals_take_its_part()
    {
        _player.Game.OwnedDragons.Clear();
        // The place on the map decides which dragon is promised next, and this one promises a
        // dragon that the daily draw also holds.
        _player.Map.MoveTo(ExplorationMode.Normal, 1, 1, 3);
        var gacha = _player.Draws.Running.First(static gacha => gacha.Id == "draw_daily");
        var table = RewardsDatabase.GetWeightedReward(_player.Content.Rewards.GetEntity(gacha.Rewards))!.RewardGuids!;
        // Without this the test could pass for nothing, because a dragon that was never in the
        // table is missing from the odds anyway.
        Assert.Contains(_player.Map.NextDragon!, table.Keys.SelectMany(_player.Content.Rewards.EvaluateDragonList));

        Assert.All([true, false], isMulti =>
        {
            var chances = gacha.GetChances(isMulti, _player.Game.ShopState, _player.Game.OwnedDragons, _player.Map.NextDragon, _player.Content.Rewards);
            Assert.DoesNotContain(_player.Map.NextDragon!, chances.Keys.SelectMany(_player.Content.Rewards.EvaluateDragonList));
            // The weight of the promised dragon has to go to others of its rarity, so the sum for
            // each rarity must match the table. Weights and chances are compared as they are,
            // which needs both on the same scale.
            Assert.All(table.GroupBy(option => _player.Content.Rewards.RarityOf(option.Key)), usual => Assert.Equal(
                usual.Sum(static option => option.Value), chances.Where(option => _player.Content.Rewards.RarityOf(option.Key) == usual.Key).Sum(static option => option.Value), 6));
        });
    }

    [Fact]
    public void A_draw_that_a_game_whose_clock_is_ahead_shows_as_free_costs_nothing()
    {
        Wait(hours: 7.2);
        _player.Draws.Buy("draw_daily");
        // Two seconds short of a full day. The server still has to grant the draw, so all 5000
        // runes remain.
        Wait(hours: 24 - (2 / 3600.0));
        _player.Draws.Buy("draw_daily");
        Assert.Equal(5000, Runes);
    }

    [Fact]
    public void The_draw_for_an_elite_dragon_is_free_once()
    {
        // This draw is not on offer when the world begins, so the test goes forward ten days and a
        // quarter first.
        Wait(hours: 10.25 * 24);
        (int Dragons, int Runes) Draw(bool isMulti = false) => (_player.Draws.Buy("dawn_3149", isMulti).PlayerDragonsGiven.Count, Runes);

        // The multiple draw costs 2000 runes and does not use up the free one. The first single is
        // free and the second costs 200.
        Assert.Equal([(11, 3000), (1, 3000), (1, 2800)], [Draw(isMulti: true), Draw(), Draw()]);
        // Unlike the daily draw, this one is not free again after a day: another 200 runes go.
        Wait(hours: 24);
        Assert.Equal((1, 2600), Draw());
    }

    [Theory]
    [InlineData(0, 4, false)]
    [InlineData(1, 0, false)]
    [InlineData(1, 1, true)]
    public void The_free_draw_opens_on_the_map(int chapter, int node, bool isFree)
    {
        Wait(hours: 24);
        _player.Map.MoveTo(ExplorationMode.Normal, 1, chapter, node);
        _player.Draws.Buy("draw_daily");
        // The veteran has no token to pay with here, so untouched runes mean that the draw was
        // free.
        Assert.Equal(isFree, Runes == 5000);
    }

    [Fact]
    public void What_is_not_on_offer_is_refused()
    {
        // The refusals run on one player and the wallet is changed along the way, so their order
        // matters.
        Assert.Equal(ErrorType.GachaNotExisting, Refusal(() => _player.Draws.Buy("draw_blue")));
        Assert.Equal(ErrorType.GachaNotExisting, Refusal(() => _player.Draws.Buy("ember_3146")));
        Assert.Equal(ErrorType.DraftBoxNotExisting, Refusal(() => _player.Draws.Boxes.Buy("harbour_box")));
        Assert.Equal(ErrorType.DraftBoxNotRefreshable, Refusal(() => _player.Draws.Boxes.Refresh(Box)));
        Assert.Equal(ErrorType.DraftMeterNotReadyToClaim, Refusal(() => _player.Draws.Meter.Claim()));
        Assert.Equal(ErrorType.RewardVideoNotEnoughResource, Refusal(() => _player.Draws.DrawForVideo("draw_daily", "FreeDraft")));
        // With a video of each sort in the wallet, the next two refusals can no longer come from a
        // lack of them, but from the wrong draw and the wrong sort of video.
        _player.Wallet[ResourceType.VideoRwdGacha] = _player.Wallet[ResourceType.VideoRwdHomeView] = 1;
        Assert.Equal(ErrorType.GachaNotAvailable, Refusal(() => _player.Draws.DrawForVideo("draw_epic", "FreeDraft")));
        Assert.Equal(ErrorType.GachaNotAvailable, Refusal(() => _player.Draws.DrawForVideo("draw_daily", "HomeView")));
        _player.Wallet[ResourceType.Rune] = 2999;
        Assert.Equal(ErrorType.GachaNotEnoughResources, Refusal(() => _player.Draws.Buy("draw_epic", isMulti: true)));
        _player.Wallet[ResourceType.Xp] = 0;
        Assert.Equal(ErrorType.GachaNotAvailable, Refusal(() => _player.Draws.Buy("draw_epic")));
    }

    [Fact]
    public void Trust_comes_by_rarity_and_doubly_soon_after_a_draw()
    {
        // Indexed by the numeric value of DragonRarity, so the two lowest rarities earn nothing.
        int[] trustByRarity = [0, 0, 5, 15, 40];
        _player.Wallet[ResourceType.Rune] = 6000;
        // Hours are counted from the draw before: the second comes 3.9 hours after the first and
        // counts double, the third comes 4.0 hours after the second and counts once.
        foreach (var (hours, boost) in new[] { (0.0, 1), (3.9, 2), (4.0, 1) })
        {
            Wait(hours);
            // Points left from the turn before would otherwise be added to those of this draw.
            _player.Game.TrustPoints.Clear();
            var dragons = _player.Draws.Buy(TrustEvent, isMulti: true).PlayerDragonsGiven;
            // Each dragon beyond the eleven stands for 250 points that were turned into it, so
            // they are added back. Twelve dragons and 10 points left make 260 earned.
            var earned = _player.Game.TrustPoints.Single(trust => trust.DragonId == "tiltu_slateshell").Points + ((dragons.Count - 11) * 250);
            Assert.Equal(dragons.Take(11).Sum(dragon => trustByRarity[(int)_player.KindOf(dragon).Rarity]) * boost, earned);
        }
    }

    [Fact]
    public void A_box_gives_each_copy_once_and_is_refilled_three_times_in_each_event()
    {
        var pulls = Enumerable.Range(0, 40).Select(_ => _player.Draws.Boxes.Buy(Box)).ToList();
        var items = _player.Content.Drafts.GetEntityByName(Box)!.GetComponent<DraftBoxData>()!.ItemList!;
        Assert.Equal(items.ToDictionary(item => item.Key, item => item.Value.Quantity), pulls.CountBy(pull => pull.ItemKey).ToDictionary());
        Assert.Single(pulls, pull => pull.BringsFreeDraw);
        // One of the 40 pulls was free, so 39 were paid at 80 runes, 3120 in all, and 300 runes
        // came back: 5000 - 3120 + 300 = 2180.
        Assert.Equal(5000 - (39 * 80) + 300, Runes);
        Assert.Equal(ErrorType.DraftBoxNoRemainingItem, Refusal(() => _player.Draws.Boxes.Take(Box)));

        for (var refill = 0; refill < 3; refill++)
        {
            _player.Draws.Boxes.Refresh(Box);
            // Taking this one prize is enough to allow the next refill, although 39 others are
            // left. A full box cannot be refilled.
            _player.Draws.Boxes.Take(Box, "twisw_gloamtail");
        }

        // The named prize has just been taken again, so this refusal comes from the limit of three
        // refills.
        Assert.Equal(ErrorType.DraftBoxNotRefreshable, Refusal(() => _player.Draws.Boxes.Refresh(Box)));
        Wait(hours: 14 * 24);
        Assert.DoesNotContain(Box, _player.Draws.Tell().DraftBoxes.Keys);
        // After its event the box is no longer told to the game, and its state starts anew with
        // all pulls and no refill used.
        Assert.True(_player.Draws.Boxes.StateOf(Box) is { PullsLeft: 40, TimesRefreshed: 0 });
    }

    [Fact]
    public void Nothing_in_a_box_costs_less_elsewhere_in_the_shop()
    {
        var (shop, rewards) = (_player.Content.Shop, _player.Content.Rewards);
        // The lowest price in runes for one unit of each resource, from offers that can be bought
        // again and surely give a single resource. Runes and the two draw tokens are then set by
        // hand, over whatever the offers gave.
        var runesForOne = (
            from offer in shop.GetAllOffers()
            where offer is { Price: { Currency: Currency.HardCash, Amount: > 0 } } && (offer.HasCooldown || !offer.HasPurchaseLimit)
            let goods = rewards.GetCertainResources(rewards.GetEntity(offer.Rewards))
            where goods.Count == 1
            group offer.Price!.Amount / goods.Values.Single() by goods.Keys.Single()).ToDictionary(prices => prices.Key, prices => prices.Min());
        (runesForOne[ResourceType.Rune], runesForOne[ResourceType.DragonTokenBasic], runesForOne[ResourceType.DragonTokenPremium]) = (1, 25, 300);

        foreach (var box in new[] { Box, "harbour_box" })
        {
            var before = Runes;
            // The prize is named because a random one could bring runes, and the difference in the
            // purse would no longer be the price.
            _player.Draws.Boxes.Buy(box, "box_eggs");
            foreach (var (item, prize) in _player.Content.Drafts.GetEntityByName(box)!.GetComponent<DraftBoxData>()!.ItemList!)
            {
                // A resource that no such offer sells counts as priceless and passes. Three basic
                // tokens at 25 runes are worth 75, and would fail in a box that takes 80 a pull.
                var worth = rewards.GetCertainResources(rewards.GetEntity(prize.RewardId)).Sum(part => part.Value * runesForOne.GetValueOrDefault(part.Key, double.MaxValue));
                Assert.True(worth == 0 || worth >= before - Runes, $"{item} costs {before - Runes} runes in the {box}, and {worth:0} elsewhere.");
            }

            // The second box is not open in the first week, so the clock moves on before its turn.
            Wait(hours: 7 * 24);
        }
    }

    [Fact]
    public void A_free_draw_that_is_left_when_its_box_closes_is_made_then_and_comes_by_letter()
    {
        // This prize brings a free draw, which is then left unused until the box has closed.
        _player.Draws.Boxes.Take(Box, "box_eggs");
        _player.State.Mail.Mails.Clear();
        Wait(hours: 24 * 30);
        _player.Draws.Renew();
        // The second call must not make the draw again, so there is still only one letter.
        _player.Draws.Renew();

        Assert.Equal("mail_free_draw_title", Assert.Single(_player.State.Mail.Mails).Title);
        Assert.Empty(_player.Draws.State.DraftBoxes);
    }

    [Theory]
    [InlineData(1000, 0, 4, 0)]
    [InlineData(2640, 0, 4, 1640)]
    [InlineData(999, 72, 3, 0)]
    [InlineData(250, 72, 1, 0)]
    [InlineData(249, 72, 0, 0)]
    public void The_meter_pays_the_milestones_that_were_reached_and_the_next_begins_with_what_was_too_much(int points, int hours, int milestones, int surplus)
    {
        // A whole meter takes 1000 points and pays at once: 2640 leave 1640 for the next. A partly
        // filled one pays only after its time is over, with milestones rounded down, so 249 points
        // give none and 250 give one.
        _player.Draws.Meter.State.DraftMeterPoints = points;
        Wait(hours);
        // Fetched after the wait, which has replaced the player. The points set above have come
        // along with his state.
        var meter = _player.Draws.Meter;
        Assert.Equal(milestones, meter.Claim().RawResourcesGiven.Count);
        Assert.Equal(("treasure_meter", surplus, _player.Now + (5 * TimeModel.DaysToMsLong)), (meter.Current!.Id, meter.State.DraftMeterPoints, meter.State.ExtraRewardEndTimestamp));
    }

    [Fact]
    public void A_newcomer_gets_his_meter_with_the_first_reward_that_his_draws_have_earned()
    {
        using var world = new TestWorld();
        var newcomer = world.NewPlayer();
        // At 25 runes a draw this pays for ten, and the 250 points they earn are just what the
        // first milestone needs.
        newcomer.Wallet[ResourceType.Rune] = 250;
        while (newcomer.Wallet[ResourceType.Rune] > 0)
        {
            // Checked before each draw, so the meter may appear only after the one that spends the
            // last runes.
            Assert.Null(newcomer.Draws.Meter.Current);
            newcomer.Draws.Buy("draw_daily");
            newcomer.Draws.Renew();
        }

        var meter = newcomer.Draws.Meter;
        Assert.Equal(("tide_meter", 250, newcomer.Now + (3 * TimeModel.DaysToMsLong)), (meter.Current!.Id, meter.State.DraftMeterPoints, meter.State.ExtraRewardEndTimestamp));
    }

    [Fact]
    public void A_save_from_before_the_meter_begins_with_a_whole_window()
    {
        // Stands for a save that has no draws state at all. Renew has to make one whose meter
        // still has time to run, since a meter past its end can be claimed.
        _player.Game.DraftsStateData = null;
        _player.Draws.Renew();
        Assert.False(_player.Draws.Meter.Current!.IsClaimable(_player.Draws.Meter.State, _player.Now));
    }

    /// <summary>
    /// Fails too when the command goes through, since Assert.Throws demands an exception of exactly
    /// this type.
    /// </summary>
    private static ErrorType Refusal(Action command) => Assert.Throws<CommandException>(command).Error.ErrorType;

    private void Wait(double hours) => _player = _world.Later(_player, TimeSpan.FromHours(hours));
}
