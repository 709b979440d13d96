/*
 * Checks how the local game server keeps a player's progress through the tutorials, and above all
 * what happens to his belongings when a lesson is interrupted and resumed. Most tests mark a
 * lesson as started with Set, move it on with Activate or GoOn, change the player's goods, and
 * then call Rewind, which plays the part of the next start of the game and returns him to the
 * check point. Several do this in a loop, because a repeated start must not give or take anything
 * twice. The assertions read the same player state that the calls change; in its tutorial list,
 * indexes 0, 1 and 2 are the Basic, Hatchery and Breeding lessons.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Tutorials;

/// <summary>What the server keeps of the tutorials.</summary>
public sealed class LessonTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so each one has its own world and player,
    /// and changes to them can't leak into another case.
    /// </summary>
    private readonly TestWorld _world = new();
    private readonly KeptPlayer _player;

    public LessonTests() => _player = _world.NewPlayer();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(1, "Done NotStarted NotStarted NotStarted NotStarted")]
    [InlineData(5, "Done Done Done NotStarted NotStarted")]
    public void A_player_from_before_the_tutorials_is_taught_only_what_is_still_to_open(int level, string expected)
    {
        _player.State.Tutorials.Clear();
        // The experience for a level is the sum of the curve's entries before it: level 1 takes
        // none and gets 0, level 5 adds up the first four.
        _player.Wallet[ResourceType.Xp] = _player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(level - 1).Sum();

        // The list was emptied above, so these two calls must bring back all five lessons. At
        // level 5 the first three come back as Done, and StartDue must leave the other two
        // NotStarted.
        _player.Lessons.CatchUp();
        _player.Lessons.StartDue();

        Assert.Equal(expected, string.Join(' ', _player.State.Tutorials.Select(state => state.OverallState)));
    }

    [Fact]
    public void A_step_gives_once_however_it_is_reported_and_an_unknown_one_is_refused()
    {
        var eggs = _player.Wallet[ResourceType.Egg];
        _player.Lessons.Set(Lessons.Hatchery, TutorialOverallState.Started);

        // The report of the first step has been lost, and comes last.
        Array.ForEach(["TapHatch", "TapHatch", "TapNest"], step => Assert.True(_player.Lessons.GoOn(Lessons.Hatchery, step)));

        // Three reports add one egg in all, and the late TapNest doesn't move the lesson back from
        // TapSpeedUp.
        Assert.Equal(("TapSpeedUp", eggs + 1), (_player.State.Tutorials[1].CurrentStepId, _player.Wallet[ResourceType.Egg]));
        // A repeated step is answered with true, but a step that the lesson doesn't have, or a
        // lesson that doesn't exist, throws.
        Assert.Throws<CommandException>(() => _player.Lessons.GoOn(Lessons.Hatchery, "TapPair"));
        Assert.Throws<CommandException>(() => _player.Lessons.Activate("Juggling"));
    }

    [Fact]
    public void A_check_point_takes_back_what_followed_it_but_not_the_energy_that_has_grown()
    {
        var (coins, eggs) = (_player.Wallet[ResourceType.Coin], _player.Wallet[ResourceType.Egg]);
        // Starting from zero makes the 9 below something that has clearly grown after the check
        // point was taken.
        _player.Wallet[ResourceType.PuzzleEnergy] = 0;
        _player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);
        _player.Lessons.Activate(Lessons.Breeding);

        // The second round shows that a check point survives its first use and restores the same
        // state again.
        for (var start = 0; start < 2; start++)
        {
            _player.Lessons.GoOn(Lessons.Breeding, "Welcome");
            _player.Rewards.GiveDragon("sheep_1");
            _player.Wallet[ResourceType.PuzzleEnergy] = 9;

            Assert.True(_player.Lessons.Rewind());
            // The count of 5 is without the sheep given in this round, whereas the energy stays at
            // 9 instead of falling back to 0.
            Assert.Equal(("Welcome", coins, 5, 9), (_player.State.Tutorials[2].CurrentStepId, _player.Wallet[ResourceType.Coin], _player.Game.Dragons.Count, _player.Wallet[ResourceType.PuzzleEnergy]));
        }

        // Others have attacked him meanwhile.
        (_player.Wallet[ResourceType.Trophy], _player.Wallet[ResourceType.Medal]) = (40, 7);

        // What was bought stays, and what had no room is in the mailbox and nowhere else.
        var (runes, room) = (_player.Wallet[ResourceType.Rune], _player.Wallet.RoomFor(ResourceType.Egg));
        // Adding the result of Give to the check point is what carries the runes through the next
        // Rewind; the sheep above was given without it and was lost.
        _player.State.CheckPoint!.Add(_player.Rewards.Give(new Gift { Resource = ResourceType.Rune, Amount = 80 }));
        // Three eggs more than there is room for: the wallet is filled and the rest is mailed. The
        // expected eggs + room shows that those three don't slip into the wallet through the check
        // point.
        _player.State.CheckPoint.Add(_player.Rewards.Give(new Gift { Resource = ResourceType.Egg, Amount = room + 3 }));
        Assert.True(_player.Lessons.Rewind());
        Assert.Equal((runes + 80, eggs + room), (_player.Wallet[ResourceType.Rune], _player.Wallet[ResourceType.Egg]));
        Assert.Equal((40, 7), (_player.Arena.Trophies, _player.Wallet[ResourceType.Medal]));
    }

    [Fact]
    public void What_a_player_takes_beside_a_lesson_is_neither_lost_nor_had_twice_at_a_check_point()
    {
        _player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);
        _player.Lessons.Activate(Lessons.Breeding);
        _player.Shop.Restock();

        // Nothing is added to the check point by hand here, so the shop and the book have to see
        // to it themselves that their goods outlast the Rewind.
        _player.Shop.Buy("fish_gift");
        _player.Shop.Buy("coins_small");
        _player.Book.Claim("sailwing", 1);
        var purse = ReadPurse();
        Assert.True(_player.Lessons.Rewind());

        Assert.Equal(purse, ReadPurse());

        (int Runes, int Coins, int Fish) ReadPurse() => (_player.Wallet[ResourceType.Rune], _player.Wallet[ResourceType.Coin], _player.Wallet[ResourceType.Fish]);
    }

    /// <summary>Also where the lesson has changed since, and no longer has the step.</summary>
    [Theory]
    [InlineData("TapNest")]
    [InlineData("TapHatchery")]
    public void A_lesson_that_waits_for_the_player_again_takes_back_nothing_that_he_does_meanwhile(string step)
    {
        _player.Lessons.Set(Lessons.Hatchery, TutorialOverallState.Started);
        _player.Lessons.Activate(Lessons.Hatchery);
        // Only the step is exchanged. TapHatchery plays a step that the lesson has lost, and both
        // cases must end at TapNest.
        _player.State.CheckPoint = _player.State.CheckPoint! with { StepId = step };
        _player.Rewards.GiveDragon("sheep_1");
        Assert.True(_player.Lessons.Rewind());
        Assert.Equal(5, _player.Game.Dragons.Count);

        _player.Rewards.GiveDragon("sheep_1");

        // The first Rewind took the sheep back, from 6 dragons to 5. Now there is nothing left to
        // rewind to, so the result is false and the sixth dragon stays.
        Assert.False(_player.Lessons.Rewind());
        Assert.Equal(("TapNest", 6), (_player.State.Tutorials[1].CurrentStepId, _player.Game.Dragons.Count));
    }

    /// <summary>The check points of the first tutorial as it once was, with the battles that were won and the dragons that could fight there.</summary>
    [Theory]
    [InlineData("ReachMap", 0, 3)]
    [InlineData("TapNode2", 0, 3)]
    [InlineData("TapTrain1", 1, 3)]
    [InlineData("TapNode3", 1, 4)]
    [InlineData("TapDailyDraw", 2, 4)]
    [InlineData("TapVillage", 2, 5)]
    [InlineData("TapRoster", 2, 5)]
    public void A_newcomer_whose_lesson_has_changed_since_has_all_its_dragons_and_goes_on_in_the_village(string step, int node, int fighters)
    {
        _world.World.SkipsTutorials = false;
        var player = _world.NewPlayer();
        (player.State.Exploration.CurrentNodeIndex, player.State.Exploration.CurrentNodeState) = (node, NodeState.BattleWon);
        var story = player.Rewards.GiveDragon("kitwi_marigust");
        // The story dragon can fight as it is given. As a baby it doesn't count, which leaves 3
        // fighters; grown it makes 4, and a second gift makes 5.
        if (fighters == 3)
        {
            DragonCare.MakeBaby(story);
        }
        else if (fighters == 5)
        {
            player.Rewards.GiveDragon("ramsw_plumbramble");
        }

        // Taken only after the battles and dragons are set up, so that the check point holds them.
        player.State.CheckPoint = CheckPoint.Of(player, new TutorialState { TutorialId = Lessons.Basic, CurrentStepId = step }) with { Order = 0 };

        // Whether 3, 4 or 5 could fight before, there must be exactly five of tier 1, all in the
        // first team. The second round would reveal dragons handed out again.
        for (var start = 0; start < 2; start++)
        {
            Assert.True(player.Lessons.Rewind());

            Assert.Equal(("ThruskIntroAnimation", node), (player.State.Tutorials[0].CurrentStepId, player.State.Exploration.CurrentNodeIndex));
            Assert.Equal((5, 5), (player.Game.Dragons.Count(dragon => dragon.Tier == 1), player.Game.TeamState.Teams[0].Dragons.Count));
        }
    }

    [Fact]
    public void A_newcomer_finds_gifts_in_the_book_only_for_dragons_that_he_has_won()
    {
        _world.World.SkipsTutorials = false;
        var player = _world.NewPlayer();

        Assert.Equal(1100, player.Wallet[ResourceType.Coin]);
        Assert.Throws<CommandException>(() => player.Book.Claim("sailwing", 2));
        player.Rewards.GiveDragon("kitwi_marigust");
        Assert.Equal(200, player.Book.Claim("kitetail", 1).RawResourcesGiven[(int)ResourceType.Coin]);
    }

    [Fact]
    public void The_dragon_that_a_member_earns_during_a_lesson_still_waits_for_him()
    {
        _player.Wallet[ResourceType.Xp] = _player.Content.Curves.GetXpForPlayerLevel(8);
        _player.Lessons.Set(Lessons.Guilds, TutorialOverallState.Started);
        _player.Lessons.Activate(Lessons.Guilds);

        _player.Membership.Join();
        _player.Membership.State.SubscriptionLevel = 2;
        _player.Membership.CollectRunes();
        // The dragon was earned after the check point, yet its mail must outlast the Rewind.
        // Single below also fails if it were there twice.
        Assert.True(_player.Lessons.Rewind());

        Assert.Equal("coptu_towerlight", _player.Mail.ClaimAll().PlayerDragonsGiven.Single().Id);
    }

    [Fact]
    public void An_upgrade_that_ends_during_a_lesson_stops_its_building_once_though_the_check_point_takes_it_back()
    {
        // The upgrade begins before the check point is taken, so Rewind brings it back as still
        // running and it is completed a second time.
        _player.Village.StartUpgrade(BuildingType.Meadery);
        _player.Lessons.Set(Lessons.Hatchery, TutorialOverallState.Started);
        _player.Lessons.Activate(Lessons.Hatchery);
        var (start, later) = (_player.Village.FindProducer(ResourceType.Coin)!.ZeroTimestamp, _world.Later(_player, TimeSpan.FromHours(1)));

        Assert.True(later.Village.ValidateUpgrade(BuildingType.Meadery, 2));
        Assert.True(later.Lessons.Rewind());
        Assert.True(later.Village.ValidateUpgrade(BuildingType.Meadery, 2));

        // The producer's start moves by one minute, 60000 ms, for the upgrade; counting both
        // completions would move it by two.
        Assert.Equal(start + TimeSpan.MillisecondsPerMinute, later.Village.FindProducer(ResourceType.Coin)!.ZeroTimestamp);
    }

    [Theory]
    [InlineData(Lessons.Hatchery, "TapNest")]
    [InlineData(Lessons.Breeding, "Welcome")]
    public void A_gift_is_had_once_though_its_step_is_ended_at_each_start_without_having_been_shown(string lesson, string step)
    {
        _player.Lessons.Set(lesson, TutorialOverallState.Started);
        List<string> purses = [];

        for (var start = 0; start < 3; start++)
        {
            _player.Lessons.GoOn(lesson, step);
            // Read after the gift and before the Rewind, so a gift paid anew at each start would
            // make the three texts differ.
            purses.Add(string.Join(' ', _player.Game.Resources.Select(held => held.Amount)));
            _player.Lessons.Rewind();
        }

        Assert.Single(purses.Distinct());
    }

    [Fact]
    public void A_gift_for_full_stores_is_handed_over_and_isnt_sent_by_mail_at_each_start()
    {
        // The assignment yields the new amount, so full is the filled store and not what was there
        // before.
        var full = _player.Wallet[ResourceType.Fish] += _player.Wallet.RoomFor(ResourceType.Fish);
        _player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);

        var gifts = new List<(int Fish, int Mailed)>();
        for (var start = 0; start < 2; start++)
        {
            _player.Lessons.GoOn(Lessons.Breeding, "Welcome");
            // Mail that keeps no resource counts as 0. The 250 fish go into the wallet beyond its
            // limit, and none are mailed in either round.
            gifts.Add((_player.Wallet[ResourceType.Fish] - full, _player.State.Mail.Mails.Sum(mail => mail.Kept?.Amount ?? 0)));
            _player.Lessons.Rewind();
        }

        Assert.Equal([(250, 0), (250, 0)], gifts);
    }

    [Fact]
    public void The_breeding_lesson_is_over_for_who_has_built_its_house_without_it()
    {
        (_player.Village.SetLevel(BuildingType.Breedery, 1).NewUnlock, _player.Village.SetLevel(BuildingType.Breedery, 1).NewUpgrade) = (false, false);
        _player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);

        // The lesson was set to Started just above, so it is Rewind that finds the house standing
        // and ends it.
        _player.Lessons.Rewind();

        Assert.Equal(TutorialOverallState.Done, _player.State.Tutorials.Single(static state => state.TutorialId == Lessons.Breeding).OverallState);
    }

    [Fact]
    public void The_pair_of_the_breeding_tutorial_is_there_though_the_player_has_released_it()
    {
        // Leaves him with one of the pair, too young, and without the other.
        _player.Game.Dragons.Clear();
        DragonCare.MakeBaby(_player.Rewards.GiveDragon("saitu_merrymast"));
        _player.Lessons.Set(Lessons.Breeding, TutorialOverallState.Started);

        Assert.True(_player.Lessons.GoOn(Lessons.Breeding, "TapBreedery"));

        // The baby is raised to tier 1 rather than given again, and only the missing partner is
        // added.
        Assert.Equal([("saitu_merrymast", 1), ("ramvo_brandywool", 1)], _player.Game.Dragons.Select(dragon => (dragon.Id, dragon.Tier)));
    }
}
