/*
 * Compares the odds of breeding and hatching that the player is shown with the eggs that the rules
 * really give. The tourist runs the game and supplies the models from which OffspringOdds and
 * BreedingProposal work, while the test world supplies a separate player who breeds and hatches in
 * bulk without a screen. Where both are used, the models need the same boost as that player, or
 * the two sides would describe different odds. The remaining tests follow the tourist alone and
 * check proposals, texts and what happens when a bonus runs out.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>What the game promises of eggs is what the server gives.</summary>
public sealed class ShownOddsTests : IDisposable
{
    /// <summary>
    /// More eggs narrow the margin allowed below but take longer. The nests use a tenth of this,
    /// 600 eggs each.
    /// </summary>
    private const int Tries = 6000;

    // Both live on a Saturday, when an event favours hybrids.
    private readonly Tourist _tourist = new("veteran");
    private readonly TestWorld _world = new(newcomer: "veteran");

    public void Dispose()
    {
        _tourist.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void The_odds_on_the_cards_are_those_of_many_thousand_eggs()
    {
        _tourist.Arrive();
        var (model, player) = (ApplicationFacade.GetModel<BreedingModel>(), _world.NewPlayer());
        // Secures that the event is on; without its bonus the comparison would leave out that part
        // of the odds.
        Assert.True(model.GetCrossbreedBonusPerc() > 0);
        // The first two pairs are the same parents in swapped roles, with no boost and with one of
        // 5.
        foreach (var (mother, father, boost) in new[] { ("twivo_scorchkin", "saisw_duskpennant", 0), ("saisw_duskpennant", "twivo_scorchkin", 5), ("saitu_merrymast", "saisw_duskpennant", 3) })
        {
            var (first, second) = (player.Game.Dragons.Find(dragon => dragon.Id == mother)!, player.Game.Dragons.Find(dragon => dragon.Id == father)!);
            var children = new List<string>();
            for (var i = 0; i <= Tries; i++)
            {
                (player.Breeding.State.BreedingBoostIncrement, player.Breeding.State.BreedingBoostTimestamp) = (boost, player.Now);
                // The boost is written anew for each egg, so all are laid under the same one. The
                // model gets the same state, because the shown odds are worked out from it after
                // the loop.
                model.SetBoostState(player.Breeding.State);
                // Refilled for each egg, so that neither the price of breeding nor that of
                // speeding up can stop the series.
                player.Wallet[ResourceType.Fish] = player.Wallet[ResourceType.Rune] = 10_000;
                player.Breeding.Start(BreedingPair.SpotId, first, second);
                var child = player.Breeding.SpeedUp(BreedingPair.SpotId);
                // Taken out again so that the roster doesn't grow by thousands of dragons.
                player.Game.Dragons.Remove(child);
                children.Add(child.Id);
            }

            var shown = OffspringOdds.Of(BreedingPair.Of(DatabaseManager.Content, first.Data!, second.Data!)!, model);
            // No child may be of a kind that isn't shown; the loop below covers only shown kinds
            // and wouldn't notice it.
            Assert.Empty(children.Except(shown.Select(odds => odds.Kind.Id)));
            Assert.Equal(100, shown.Sum(odds => odds.Total));
            foreach (var odds in shown)
            {
                // Half a percent is lost by rounding, the rest is three and a half standard deviations.
                var share = 100.0 * children.Count(id => id == odds.Kind.Id) / children.Count;
                // For 25 % and about 6000 eggs the deviation is the root of 25 * 75 / 6000, or
                // 0.56, which gives a margin of about 2.5. The lower bound of 0.5 leaves a kind
                // shown with 0 % a margin of about 0.8, so that a rare child is no failure.
                var room = 0.5 + (3.5 * Math.Sqrt(Math.Max(odds.Total, 0.5) * (100 - odds.Total) / children.Count));
                Assert.True(Math.Abs(share - odds.Total) <= room, $"{odds.Kind.Id} is shown with {odds.Total} % and came with {share:F2} %.");
            }
        }
    }

    [Fact]
    public void The_first_pair_is_shown_with_hybrids_alone_and_has_one()
    {
        _tourist.Arrive();
        var (model, player) = (ApplicationFacade.GetModel<BreedingModel>(), _world.NewPlayer());
        var (mother, father) = (player.Game.Dragons.Find(static dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(static dragon => dragon.Id == "saisw_duskpennant")!);
        // The lesson has to be under way before Start, which is what makes this the first pair for
        // the server; AsFirst says the same to the odds below.
        player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);
        player.Breeding.Start(BreedingPair.SpotId, mother, father);

        var shown = OffspringOdds.Of(BreedingPair.Of(DatabaseManager.Content, mother.Data!, father.Data!)!.AsFirst, model);
        // Although the event runs, the first pair is shown with no bonus and no promotion.
        Assert.All(shown, static odds => Assert.Equal((DragonSpecies.SailwingTwinwisp, 0, false), (odds.Kind.Species, odds.Bonus, odds.IsPromo)));
        Assert.Equal(100, shown.Sum(static odds => odds.Total));
        Assert.Contains(player.Breeding.SpeedUp(BreedingPair.SpotId).Id, shown.Select(static odds => odds.Kind.Id));
    }

    [Theory]
    [InlineData(40_000)]
    [InlineData(500)]
    public void The_book_proposes_the_parents_with_the_best_odds_that_can_be_paid_and_spares_the_team_where_others_do_as_well(int fish)
    {
        _tourist.Arrive();
        _tourist.Change(kept => kept.Wallet[ResourceType.Fish] = fish);
        var (content, model, player) = (DatabaseManager.Content, ApplicationFacade.GetModel<BreedingModel>(), Tourist.Player);
        // Both checks must pass, so the best pair is sought only among dragons that the player may
        // really breed.
        var adults = player.Dragons.AllDragons.Where(dragon => player.DragonCanBeBred(dragon) && BreedingCandidates.DragonCanBeBred(dragon, out _)).ToList();
        foreach (var wished in new[] { "vanfo_thicketquill", "saisw_duskpennant", "twivo_scorchkin" })
        {
            var proposal = BreedingProposal.For(content.Dragons.GetDragonById(wished)!);
            // Tuples compare from left to right: payable first, then the chance, the lower price
            // and last whether the team is spared. With 500 fish a pair for 400 at 10 % beats one
            // for 900 at 30 %. Only the ranks are compared, so any of several equally good pairs
            // will do.
            Assert.Equal(adults.SelectMany(first => adults.Where(second => second != first).Select(second => Judge(wished, first, second))).Max(), Judge(wished, proposal.Dragon1!, proposal.Dragon2!));
        }

        (bool IsPayable, float Chance, int Saved, bool Spares) Judge(string wished, PlayerDragonData first, PlayerDragonData second)
        {
            var pair = BreedingPair.Of(content, first.Data!, second.Data!);
            var chance = pair == null ? 0 : OffspringOdds.Of(pair, model).Find(odds => odds.Kind.Id == wished).Total;
            // The price is negated so that the cheaper pair is the greater. A pair that can't have
            // the wished child gets the default, which is below any pair that can.
            return chance == 0 ? default : (pair!.Cost <= fish, chance, -pair.Cost, !first.IsInTeam && !second.IsInTeam);
        }
    }

    [Fact]
    public void A_boost_that_has_lapsed_is_in_no_odds_also_before_the_next_visit_to_the_house()
    {
        _tourist.Arrive();
        // The boost is at its maximum but dated two days, or 172,800,000 ms, back.
        _tourist.Restart(TimeSpan.FromDays(2), static player =>
            (player.Breeding.State.BreedingBoostIncrement, player.Breeding.State.BreedingBoostTimestamp) = (BreedingPair.MaxBoost, player.Now - (long)TimeSpan.FromDays(2).TotalMilliseconds));
        var (model, kinds) = (ApplicationFacade.GetModel<BreedingModel>(), DatabaseManager.Content.Dragons);
        var pair = BreedingPair.Of(DatabaseManager.Content, kinds.GetDragonById("twivo_scorchkin")!, kinds.GetDragonById("saisw_duskpennant")!)!;
        // Worked out before SetBoostState is called, so it shows what the model makes of the old
        // boost by itself.
        var promised = OffspringOdds.Of(pair, model);

        model.SetBoostState(new());
        Assert.Equal(OffspringOdds.Of(pair, model), promised);
        // The counterpart: a boost of the same size with the present time does change the odds, so
        // the equality above means that the old one had lapsed.
        model.SetBoostState(new() { BreedingBoostIncrement = BreedingPair.MaxBoost, BreedingBoostTimestamp = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp });
        Assert.NotEqual(OffspringOdds.Of(pair, model), promised);
    }

    [Fact]
    public void The_book_tells_the_odds_before_the_player_pays_for_the_training_of_the_parents()
    {
        _tourist.Arrive();
        // Makes babies of all dragons, so that any pair proposed has to be trained first.
        _tourist.Restart(TimeSpan.Zero, static player => player.Game.Dragons.ForEach(static dragon => dragon.Tier = 0));
        var pair = BreedingProposal.For(DatabaseManager.Content.Dragons.GetDragonById("saisw_duskpennant")!);
        BookBreedingPath.ShowPopup(pair.Result!);
        _tourist.WaitForPopup<BookOfDragonsPopupHandler>();

        Assert.Equal(DragonBreeding.BreedingStatus.BothBaby, pair.Status);
        Assert.Contains("Chance of a baby Duskpennant: ", _tourist.Read("BreedingBlock"), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_makes_the_odds_better_goes_from_the_open_screen_when_it_is_over(bool isEvent)
    {
        _tourist.Arrive();
        var end = new DateTimeOffset(2030, 5, 6, 14, 0, 0, TimeSpan.Zero);
        _tourist.Restart(end.AddMinutes(isEvent ? -3 : 60) - _tourist.Stage.Clock.GetUtcNow(), player =>
        {
            // The boost is dated so that three minutes of it remain, just as the other case starts
            // three minutes before the event ends. In the case of the boost the clock stands an
            // hour after that end, so only one cause is at work.
            var age = TimeSpan.FromHours(player.Content.Options.BreedingConfig!.BreedBoostMaxHours) - TimeSpan.FromMinutes(3);
            (player.Breeding.State.BreedingBoostIncrement, player.Breeding.State.BreedingBoostTimestamp) = isEvent ? (0, 0) : (3, player.Now - (long)age.TotalMilliseconds);
        });
        _tourist.EnterBreedery();
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saisw_duskpennant");
        Assert.Contains("(+", _tourist.Read("BreedingView"), StringComparison.Ordinal);
        Assert.Contains(isEvent ? "Each egg raises the chance" : "Better chance now", _tourist.Read("BreedingView"), StringComparison.Ordinal);

        // The screen stays open and the parents stay chosen; the bonus has to vanish without a new
        // visit.
        _tourist.Pass(200);

        Assert.DoesNotContain("(+", _tourist.Read("BreedingView"), StringComparison.Ordinal);
        Assert.Contains("Each egg raises the chance", _tourist.Read("BreedingView"), StringComparison.Ordinal);
    }

    /// <summary>
    /// Weights are rounded down to steps of 0.5, and what is left is dealt out in such steps from
    /// the most common on. 60.3, 29.9 and 9.8 become 60, 29.5 and 9.5; the 1 that is left makes
    /// them 60.5, 30 and 9.5. In the second case the sum stays 25, not 100.
    /// </summary>
    [Theory]
    [InlineData(new[] { 60.3f, 29.9f, 9.8f }, new[] { 60.5f, 30f, 9.5f })]
    [InlineData(new[] { 20f, 4.75f, 0.25f }, new[] { 20.5f, 4.5f, 0f })]
    public void What_rounding_down_takes_goes_to_the_most_common(float[] weights, float[] shown) =>
        Assert.Equal(shown, OffspringOdds.RoundWeights(new(weights.Index().ToDictionary(entry => (DragonRarity)entry.Index, entry => entry.Item)), 0.5f).Values);

    [Fact]
    public void The_nests_give_all_that_the_book_finds_in_them_and_keep_to_their_names()
    {
        var (player, hatched) = (_world.NewPlayer(), new HashSet<string>());
        var slots = player.Content.Slots;
        // The highest level that any slot asks for opens all the nests.
        player.Village.SetLevel(BuildingType.Hatchery, slots.HatcherySlotUnlockLevel.Values.Max());
        foreach (var nest in slots.GetEntitiesByType(SlotType.Hatchery).Select(entity => entity.GetComponent<SlotData>()!))
        {
            var name = nest.HatchType.ToString();
            // The nest's name sets the rule: without "Rare" it gives the colour, and its first
            // four letters give the least rarity. Math.Min keeps the slice within names of fewer
            // than four letters. Where no colour results, only the rarity is checked.
            var (color, least) = (DragonUtils.GetDragonClassForColorString(name.Replace("Rare", "")), DragonUtils.GetDragonRarityFromString(name[..Math.Min(4, name.Length)]));
            for (var i = 0; i < Tries / 10; i++)
            {
                player.Wallet[ResourceType.Egg] = player.Wallet[ResourceType.Coin] = player.Wallet[ResourceType.Rune] = 100_000;
                player.Nests.AddEgg(nest.Guid!);
                var baby = Assert.Single(player.Nests.SpeedUp(nest.Guid!));
                var kind = player.KindOf(baby);
                Assert.True(kind.Rarity >= least && (color == DragonClass.Invalid || color == kind.ClassType), $"{kind.Id} came from the nest {name}.");
                player.Game.Dragons.Remove(baby);
                hatched.Add(baby.Id);
            }
        }

        Assert.All(hatched, id => Assert.True(slots.CanGetDragon(id), id));
        // Together with the line above this compares both ways: nothing hatches that the book
        // doesn't know, and all it knows, apart from elite kinds, hatches at least once. A kind
        // that is too rare for 600 eggs would fail here.
        Assert.Empty(player.Content.Dragons.AllDragons.Where(kind => slots.CanGetDragon(kind.Id!) && !kind.IsElite).Select(kind => kind.Id).Except(hatched));
    }
}
