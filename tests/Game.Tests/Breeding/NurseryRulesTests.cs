/*
 * Checks hatching, breeding, releasing and training by calling a kept player's services directly
 * and then comparing wallet, herd and slots. xUnit builds a new instance for each test, so each
 * one starts from the constructor's freshly stocked player and ends with Dispose closing the
 * world. Tests prepare dragons and nests with Give and Nest, write straight into the state where a
 * rare situation is needed, and let time pass with Wait. Wait replaces _player, so later steps
 * must go through the field again. A refused request shows as a CommandException.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>Hatching, breeding, releasing and training by the server's rules, with the real content.</summary>
public sealed class NurseryRulesTests : IDisposable
{
    private const string Spot = BreedingPair.SpotId;

    private readonly TestWorld _world = new(newcomer: "beginner");
    /// <summary>
    /// Not readonly, because Wait puts the player of a later moment here.
    /// </summary>
    private KeptPlayer _player;

    /// <summary>
    /// Both buildings start at level 2, and tests about refusals depend on that. Xp is left out of
    /// the stock because tests set it or measure what is added to it; the comparison with 0 also
    /// skips values that are no real resource.
    /// </summary>
    public NurseryRulesTests()
    {
        _player = _world.NewPlayer();
        _player.Village.SetLevel(BuildingType.Hatchery, 2);
        _player.Village.SetLevel(BuildingType.Breedery, 2);
        foreach (var resource in Enum.GetValues<ResourceType>().Where(resource => resource > 0 && resource != ResourceType.Xp))
        {
            _player.Wallet[resource] = 100_000;
        }
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void Eggs_hatch_one_after_another_and_each_gives_one_baby()
    {
        // The herd is counted before any egg is laid, so the final count can be given as a
        // difference.
        var (nest, dragons) = (Nest(HatchSlotType.Green), _player.Game.Dragons.Count);
        Enumerable.Range(0, 4).ToList().ForEach(_ => _player.Nests.AddEgg(nest));
        _player.Nests.RemoveEgg(nest);
        // Four eggs were added and one taken back, so the net price is that of three: 3 x 2 eggs
        // and 3 x 100 coins. The removed egg leaves no cost behind.
        Assert.Equal((100_000 - 6, 100_000 - 300), (_player.Wallet[ResourceType.Egg], _player.Wallet[ResourceType.Coin]));
        Assert.Empty(_player.Nests.Collect([nest]));

        // Eggs in a nest run in turn, 15 minutes each, so they end at 15, 30 and 45 minutes. After
        // 31 minutes two are done and the third has 14 left.
        Wait(minutes: 31);
        Assert.Throws<CommandException>(() => _player.Nests.RemoveEgg(nest));

        // The clock of a game that was kept waiting may be ahead by a moment.
        _player.Nests.State.Slots.Single().Rewards[1].EndTime = _player.Now + 2000;
        // The nest is named twice on purpose: it must still give two babies, not four. The second
        // egg counts although its end now lies two seconds ahead.
        Assert.Equal(2, _player.Nests.Collect([nest, nest]).Count(baby => baby.Tier == 0 && _player.KindOf(baby).ClassType == DragonClass.Tactical));
        Assert.Single(_player.Nests.SpeedUp(nest));

        // A slot disappears from the state once its last egg is out, hence 0 slots rather than an
        // empty one.
        Assert.Equal((dragons + 3, 0), (_player.Game.Dragons.Count, _player.Nests.State.Slots.Count));
        // The price follows from the time left on the third egg, 45 - 31 = 14 minutes, given in
        // milliseconds.
        Assert.Equal(100_000 - _player.Content.Options.GetSpeedUpCost(14 * 60_000), _player.Wallet[ResourceType.Rune]);
        Assert.Throws<CommandException>(() => _player.Nests.SpeedUp(nest));
    }

    [Fact]
    public void The_first_egg_of_all_holds_somebody_new()
    {
        const string Newcomer = "twivo_scorchkin";
        // With all other kinds marked as known, just one can count as new, so the outcome is
        // certain even if the egg is drawn at random.
        _player.Game.OwnedDragons.AddRange(_player.Content.Dragons.AllDragons.Select(static kind => kind.Id!).Where(static kind => kind != Newcomer));
        _player.Lessons.Set(Lessons.Hatchery, TutorialOverallState.Started);
        _player.Nests.AddEgg(Nest(HatchSlotType.Common));

        Assert.Equal(Newcomer, _player.Nests.SpeedUp(Nest(HatchSlotType.Common)).Single().Id);
    }

    /// <summary>
    /// Hatches 40 eggs in a row and allows two doubles running only if each kind of the second
    /// one's rarity in the egg's list was already known.
    /// </summary>
    [Fact]
    public void After_a_double_an_egg_holds_another_only_when_all_that_are_as_rare_are_known()
    {
        var nest = Nest(HatchSlotType.Common);
        var kinds = _player.Content.Rewards.EvaluateDragonListByName("egg of any colour").ConvertAll(id => _player.Content.Dragons.GetDragonById(id)!);
        var doubles = 0;
        for (var (i, wasDouble) = (0, false); i < 40; i++)
        {
            // Copied before hatching, because the hatched kind joins OwnedDragons and would
            // otherwise look like a double each time.
            var known = _player.Game.OwnedDragons.ToHashSet();
            _player.Nests.AddEgg(nest);
            var hatched = _player.KindOf(_player.Nests.SpeedUp(nest).Single());
            var isDouble = known.Contains(hatched.Id!);
            // Reads as an implication: a new kind passes, a double after a new kind passes, and a
            // double after a double passes only when no kind of that rarity was left to discover.
            Assert.True(!isDouble || !wasDouble || kinds.TrueForAll(kind => kind.Rarity != hatched.Rarity || known.Contains(kind.Id!)), $"{hatched.Id} came again.");
            (wasDouble, doubles) = (isDouble, doubles + (isDouble ? 1 : 0));

            // Who lets a double teach at once has had it all the same.
            _player.Game.Dragons.RemoveAll(dragon => isDouble && dragon.Id == hatched.Id);
        }

        // Without at least one double the loop would have proved nothing.
        Assert.True(doubles > 0);
    }

    /// <summary>
    /// The message is checked as well as the exception, since both refusals have the same type but
    /// different reasons.
    /// </summary>
    [Fact]
    public void A_nest_must_be_unlocked_and_the_hatchery_must_have_room_for_it()
    {
        Assert.Contains("not unlocked", Assert.Throws<CommandException>(() => _player.Nests.AddEgg(Nest(HatchSlotType.Epic))).Message);
        _player.Nests.AddEgg(Nest(HatchSlotType.Common));
        Assert.Contains("another nest", Assert.Throws<CommandException>(() => _player.Nests.AddEgg(Nest(HatchSlotType.Green))).Message);
    }

    [Fact]
    public void Nothing_is_built_while_eggs_are_waited_for()
    {
        // Enough experience for player level 25, so that the player's level is no reason for a
        // refusal. The same upgrade succeeds below, and the hatched egg is the only difference.
        _player.Wallet[ResourceType.Xp] = _player.Content.Curves.GetXpForPlayerLevel(25);
        _player.Nests.AddEgg(Nest(HatchSlotType.Common));
        Assert.Throws<CommandException>(() => _player.Village.StartUpgrade(BuildingType.Hatchery));
        _player.Nests.SpeedUp(Nest(HatchSlotType.Common));
        _player.Village.StartUpgrade(BuildingType.Hatchery);
    }

    /// <summary>
    /// Collects each pair the book lists for a child but whose possible children lack it. Comparing
    /// with true also catches pairs for which BreedingPair.Of gives null, and the text names the
    /// broken promise when the test fails.
    /// </summary>
    [Fact]
    public void The_parents_that_the_book_names_can_have_the_child()
    {
        var content = _player.Content;
        var promises =
            from child in content.Dragons.AllDragons
            from pair in content.Breeding.GetParentsPairs(child.Id!) ?? []
            where BreedingPair.Of(content, pair.Dominant, pair.Recessive)?.Children.Exists(born => born.Kind == child) != true
            select $"{child.Id} of {pair.Dominant.Id} and {pair.Recessive.Id}";
        Assert.Empty(promises);
    }

    /// <summary>
    /// Each row has one reason to fail: a baby of tier 0, two dragons that do not match, one too
    /// rare for a level 2 house, and a pair of sheep. The tier applies to the first dragon; the
    /// second is always grown.
    /// </summary>
    [Theory]
    [InlineData("saitu_merrymast", 0, "ramvo_brandywool")]
    [InlineData("saitu_merrymast", 1, "kitwi_marigust")]
    [InlineData("saiwi_goldstay", 1, "saitu_merrymast")]
    [InlineData("sheep_1", 1, "sheep_1")]
    public void Babies_strangers_sheep_and_dragons_too_rare_for_the_house_do_not_breed(string first, int tier, string second) =>
        Assert.Throws<CommandException>(() => _player.Breeding.Start(Spot, Give(first, tier: tier), Give(second)));

    [Fact]
    public void A_pair_has_one_child_and_cannot_be_given_up_meanwhile()
    {
        // The mother is of the pupil's kind, so she would serve as the copy for its training if
        // she were not breeding.
        var (pupil, mother, father) = (Give("belfo_mosschime", level: 80, tier: 4), Give("belfo_mosschime"), Give("belvo_clangor"));
        _player.Village.SetLevel(BuildingType.Breedery, 5);
        _player.Breeding.Start(Spot, mother, father);

        Assert.Throws<CommandException>(() => _player.Breeding.Collect(Spot));
        // Neither of these two is busy, so it is the occupied spot that refuses them.
        Assert.Throws<CommandException>(() => _player.Breeding.Start(Spot, Give("belvo_clangor"), pupil));
        Assert.Throws<CommandException>(() => _player.Care.Release(pupil, [father]));
        Assert.Throws<CommandException>(() => _player.Care.Train(pupil));

        // Long enough for this pair's child, as the next line confirms before the end time is
        // moved two seconds ahead.
        Wait(minutes: 318);
        Assert.True(_player.Breeding.FindSpot(Spot).ExpectedEndTime <= _player.Now);

        // The clock of a game that was kept waiting may be ahead by a moment.
        _player.Breeding.FindSpot(Spot).ExpectedEndTime = _player.Now + 2000;
        var child = _player.Breeding.Collect(Spot);
        // The child is a baby of tier 0, and collecting it also frees the mother from the spot.
        Assert.Equal((0, DragonSpecies.Belfrowl, null), (child.Tier, _player.KindOf(child).Species, mother.BreedSpot));
        Assert.Throws<CommandException>(() => _player.Breeding.Collect(Spot));
    }

    [Fact]
    public void A_pair_has_its_child_though_the_content_no_longer_has_all_of_the_family()
    {
        const string Stranger = "a dragon of old";
        // Tuple parts are evaluated from left to right, so the count already includes both
        // parents.
        var (mother, father, dragons) = (Give("saitu_merrymast"), Give("saisw_duskpennant"), _player.Game.Dragons.Count);
        _player.Breeding.Start(Spot, mother, father);
        father.Id = Stranger;
        // With the father's kind unknown, Repair hands over the child without any waiting and
        // clears the spot, leaving the mother free for the next pair.
        _player.Breeding.Repair();
        Assert.Equal((dragons + 1, false, null), (_player.Game.Dragons.Count, _player.Breeding.FindSpot(Spot).IsStarted, mother.BreedSpot));

        _player.Breeding.Start(Spot, mother, Give("saisw_duskpennant"));
        // The child is settled at the start and kept in Unborn until birth. Here it is replaced by
        // an unknown kind, and the birth must still bring a dragon of the parents' species.
        _player.State.Unborn[Spot] = new(Stranger, IsRarest: false);
        Assert.Equal(DragonSpecies.Sailwing, _player.KindOf(_player.Breeding.SpeedUp(Spot)).Species);
    }

    [Fact]
    public void The_boost_grows_with_each_child_and_ends_with_the_rarest_or_a_day_of_waiting()
    {
        var (mother, father, expected) = (Give("saitu_merrymast"), Give("saisw_duskpennant"), 0);
        for (var round = 0; round < 150; round++)
        {
            _player.Breeding.Start(Spot, mother, father);
            // The expected counter rises by one per child up to 5 and falls to 0 with an Epic one.
            // Three ordinary children and then an Epic give 1, 2, 3, 0.
            expected = _player.KindOf(_player.Breeding.SpeedUp(Spot)).Rarity == DragonRarity.Epic ? 0 : Math.Min(expected + 1, 5);
            Assert.Equal(expected, _player.Breeding.State.BreedingBoostIncrement);
        }

        // Shows that the rarest child did turn up within the 150 rounds, so the fall to 0 was
        // tested too.
        Assert.Contains("saiwi_goldstay", _player.Game.OwnedDragons);
        (_player.Breeding.State.BreedingBoostIncrement, _player.Breeding.State.BreedingBoostTimestamp) = (3, _player.Now);
        // One minute more than a day, 1441 in all. The counter is read after the next Start, which
        // must not carry the old boost on.
        Wait(minutes: (24 * 60) + 1);
        _player.Breeding.Start(Spot, mother, father);
        Assert.Equal(0, _player.Breeding.State.BreedingBoostIncrement);
    }

    [Fact]
    public void Released_dragons_leave_every_team_and_their_experience_stops_at_the_training()
    {
        var (pupil, member) = (Give("ramvo_brandywool"), _player.Game.Dragons[0]);
        // Pupil and member both defend the arena, so the check below can tell removing the
        // released one from clearing the whole team.
        _player.Game.ArenaPrivateData = new() { DefensiveTeam = [new() { Uid = member.Uid }, new() { Uid = pupil.Uid }] };
        var experience = _player.Wallet[ResourceType.Xp];

        _player.Care.Release(pupil, [member, Give("sheep_5")]);
        _player.Care.LevelUp(pupil);

        // At tier 1 this pupil stops at level 15, and the experience left over is dropped to 0
        // rather than saved. The player's own gain of 42 covers both calls.
        Assert.Equal((15, 0, experience + 42), (pupil.Level, pupil.ExpPoints, _player.Wallet[ResourceType.Xp]));
        Assert.DoesNotContain(member, _player.Game.Dragons);
        Assert.DoesNotContain(_player.Game.TeamState.Teams.SelectMany(team => team.Dragons).Concat(_player.Care.Defenders!), place => place.Uid == member.Uid);
        Assert.Throws<CommandException>(() => _player.Care.LevelUp(pupil));
    }

    [Fact]
    public void Five_common_teachers_bring_a_level_to_a_dragon_of_any_level_when_two_share_its_colour()
    {
        var teachers = new[] { "saitu_merrymast", "lamtu_moonwick", "ramvo_brandywool", "twifo_fenlight", "kitwi_marigust" }.Select(kind => Give(kind)).ToList();
        var pupil = Give("tiltu_slateshell", tier: 5);
        var kind = _player.KindOf(pupil);
        // The yield depends on the pupil's kind and the teachers, not on its level, so it is
        // worked out once for the whole loop. Nobody is really released.
        var gain = ReleaseYield.Of(_player.Content, kind, teachers);

        // Stops one short of MaxLevel, from where no further level could be reached.
        Assert.All(Enumerable.Range(1, kind.MaxLevel - 1), level =>
        {
            pupil.Level = level;
            Assert.True(LevelWalk.Of(_player.Content, kind, pupil, gain.Experience).Level > level);
        });
    }

    /// <summary>Whoever has got three of them on his first evening still has most of the way to the next star before him.</summary>
    [Fact]
    public void A_young_dragon_climbs_two_or_three_levels_by_a_sheep_and_half_the_way_to_its_star_by_three_doubles()
    {
        var pupil = Give("ramvo_brandywool");
        var kind = _player.KindOf(pupil);
        // Works out the level that releasing so many teachers would bring, without releasing them.
        // The pupil stays at level 1 between calls, so results can be compared.
        int Climb(string teacher, int count) =>
            LevelWalk.Of(_player.Content, kind, pupil, ReleaseYield.Of(_player.Content, kind, Enumerable.Range(0, count).Select(_ => Give(teacher))).Experience).Level;

        // One is subtracted because the pupil starts at level 1: reaching level 3 or 4 means two
        // or three levels gained. The last two checks use the level reached instead.
        Assert.InRange(Climb("sheep_1", 1) - 1, 2, 3);
        Assert.InRange(Climb("sheep_1", 2) - Climb("sheep_1", 1), 2, 3);
        Assert.InRange(Climb("saitu_merrymast", 3), 6, 8);
        Assert.InRange(Climb("ramvo_brandywool", 3), 7, 9);
    }

    [Fact]
    public void Levels_are_caught_up_with_though_the_content_no_longer_has_another_pupil()
    {
        var (pupil, stranger) = (Give("ramvo_brandywool"), Give("ramvo_brandywool"));
        (stranger.Id, stranger.ExpPoints, pupil.ExpPoints) = ("a dragon of old", 5000, 5000);

        _player.Care.CatchUp();

        // The known pupil climbs to its limit of 15, while the one of unknown kind is passed over
        // with its experience untouched.
        Assert.Equal((15, 5000), (pupil.Level, stranger.ExpPoints));
    }

    [Fact]
    public void A_release_that_would_cost_too_much_is_refused()
    {
        var (pupil, sheep, defender) = (Give("ramvo_brandywool"), Give("sheep_1"), Give("foavo_coralsnap"));
        _player.Game.ArenaPrivateData = new() { DefensiveTeam = [new() { Uid = defender.Uid }] };
        // Nobody, the pupil itself, the same sheep twice, one single kind, a defender, and finally
        // all the rest at once. That last list leaves out the pupil, the defender and the kind
        // given just before, so none of those can be why it is refused.
        List<PlayerDragonData>[] refused =
            [[], [pupil], [sheep, sheep], [Give("beltu_hushbell")], [defender], [.. _player.Game.Dragons.Except([pupil, defender]).Where(dragon => dragon.Id != "beltu_hushbell")]];
        // Taken after the whole setup, so a release that removed somebody before throwing would
        // show.
        var before = _player.Game.Dragons.ToList();

        Assert.All(refused, released => Assert.Throws<CommandException>(() => _player.Care.Release(pupil, released)));
        Assert.Equal(before, _player.Game.Dragons);
    }

    [Fact]
    public void Training_takes_the_copy_that_is_missed_least()
    {
        // The copies differ in what their loss would cost: the fighter is in a team, the veteran
        // is trained to tier 2, and the spare is neither.
        var (pupil, fighter, veteran, spare) = (Give("tiltu_slateshell", 80, 4), Give("tiltu_slateshell"), Give("tiltu_slateshell", 20, 2), Give("tiltu_slateshell", 5));
        _player.Game.TeamState.Teams[0].Dragons[0].Uid = fighter.Uid;

        _player.Care.Train(pupil);

        Assert.Equal((5, 81, 2), (pupil.Tier, pupil.Level, pupil.AbilityRank));
        // The spare goes although the fighter has the lower level, so a place in a team weighs
        // more than four levels.
        Assert.Equal([fighter, veteran], _player.Game.Dragons.Intersect([fighter, veteran, spare]));
        Assert.Throws<CommandException>(() => _player.Care.Train(pupil));
        Assert.Throws<CommandException>(() => _player.Care.Train(veteran));
        // Being in a team only puts a copy further back: with the spare gone, the fighter is
        // chosen before the trained veteran.
        Assert.Equal([fighter], TrainingCopies.Choose(pupil, 1, _player.Game.Dragons, _player.Game.TeamState.Teams, []));
    }

    /// <summary>Kinds could once grow further. Who has such a dragon keeps it as it is.</summary>
    [Fact]
    public void A_dragon_beyond_the_limits_of_its_kind_loses_nothing_and_grows_no_further()
    {
        var giant = Give("ramvo_brandywool", level: 45, tier: 3);
        giant.ExpPoints = 5000;

        Assert.Throws<CommandException>(() => _player.Care.LevelUp(giant));
        Assert.Throws<CommandException>(() => _player.Care.Train(giant));
        // Releasing for the giant is accepted, but nothing of the gain reaches it, as the
        // unchanged values show.
        _player.Care.Release(giant, [Give("ramvo_brandywool")]);

        Assert.Equal((45, 3, 5000, 2), (giant.Level, giant.Tier, giant.ExpPoints, giant.AbilityRank));
        // The giant can itself still be released for another pupil.
        _player.Care.Release(Give("ramvo_brandywool"), [giant]);
    }

    /// <summary>
    /// Returns the dragon that stands in the player's herd, so changing its fields changes the
    /// game. Tier 0 makes a baby, and the default of 1 a grown dragon.
    /// </summary>
    private PlayerDragonData Give(string kind, int level = 1, int tier = 1) => _player.Rewards.GiveDragon(kind, level, tier);

    /// <summary>
    /// Gives the id of the first slot in the content with this type; a type without a slot ends the
    /// test with an exception.
    /// </summary>
    private string Nest(HatchSlotType type) => _player.Content.Slots.GetTable<SlotData>().Find(slot => slot.HatchType == type)!.Guid!;

    private void Wait(int minutes) => _player = _world.Later(_player, TimeSpan.FromMinutes(minutes));
}
