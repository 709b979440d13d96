/*
 * Plays through hatching, breeding, teaching and training and checks that the game's roster and
 * the server's hold the same dragons afterwards. A test arrives, prepares the kept player with
 * Change, acts through taps or event buses, and often ends in AssertRoster, which compares both
 * sides. World.ChangePlayer plays another device, as the game doesn't hear of it at once, and a
 * Cable between game and server cuts the connection at a chosen command. Further tests cover the
 * advice on whom to teach and where to find scales or sheep, and the questions asked before a
 * dragon is given away.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Missions;
using Kelvar.Game.Tests.Quests;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Breeding.NurseryWalks;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Breeding;

/// <summary>The game and the server agree on the roster, whatever the fingers and the connection do.</summary>
public sealed class NoDragonIsLostTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for every test, so each one has its own tourist and
    /// world, and Dispose ends them before the next begins.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    /// <summary>
    /// This is the game's own picture of the player. The lambdas given to Change and
    /// World.ChangePlayer get the server's player instead, so the same dragon is a different object
    /// on each side and has to be looked up again by its Uid or kind.
    /// </summary>
    private static PlayerModel Player => Tourist.Player;

    private static NurturingModel Care => ApplicationFacade.GetModel<NurturingModel>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_full_roster_keeps_the_eggs_and_one_free_place_takes_them_all_once()
    {
        _tourist.Arrive();
        var capacity = Player.GetRosterCapacity();
        _tourist.Change(player =>
        {
            LayHatchedEggs(player, 3);
            // Eggs take no place in the roster, so the sheep fill it to the last one. With three
            // dragons waiting in the nest, the tap on it can then only lead to the offer of more
            // room.
            Enumerable.Range(0, capacity - player.Game.Dragons.Count).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        // The id is read while the nest is ready, because both calls further down need it and the
        // nest is empty after the first of them.
        var (collect, nests) = (ApplicationFacade.GetEventBus<HatcheryEventBus>().Collect, Player.Hatchery.GetSlotReadyToCollectId());

        _tourist.Tap("HomeView/nest");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.ClosePopups();
        AssertRoster(capacity);

        // There is more to do in the hatchery than to take dragons out.
        _tourist.WaitFor<HatcheryView>();

        _tourist.Change(player => player.Game.Dragons.RemoveAt(capacity - 1));
        // With one dragon removed the roster stands at capacity - 1, and the three from the nest
        // bring it to capacity + 2: one free place is enough for all of them. The second call must
        // add nothing, or the count would be higher or an error would follow.
        collect.Invoke(nests);
        collect.Invoke(nests);
        _tourist.SeeRewards();
        AssertRoster(capacity + 2);
    }

    [Fact]
    public void A_dragon_comes_also_from_a_nest_in_which_another_device_has_laid_more()
    {
        _tourist.Arrive();
        _tourist.Change(static player => LayHatchedEggs(player, 1));
        var count = Player.Dragons.Count;
        // These two eggs reach the server's nest behind the game's back. The game still believes
        // that the nest holds one finished egg, and collecting it has to bring that one and leave
        // the roster agreed, though the server's nest isn't empty afterwards.
        _tourist.World.ChangePlayer(1, static player =>
        {
            var nest = player.Nests.State.Slots[0].Id;
            player.Nests.AddEgg(nest);
            player.Nests.AddEgg(nest);
        });

        ApplicationFacade.GetEventBus<HatcheryEventBus>().Collect.Invoke(Player.Hatchery.GetSlotReadyToCollectId());
        _tourist.SeeRewards();

        AssertRoster(count + 1);
    }

    [Fact]
    public void Who_holds_the_plus_lays_egg_after_egg_until_the_last()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.Tap("button");
        _tourist.Until(Player.Hatchery.HasPendingHatch);
        _tourist.Settle();
        // The first egg is already in the nest when the rest are counted, which is why the sum at
        // the end is eggs + 1.
        var eggs = Player.GetResourceAmount(ResourceType.Egg);

        _tourist.MoveTo(Inspection.MiddleOf(_tourist.FindAll("queue/add").Find(_tourist.IsWithinReach)!.Transform));
        _tourist.Stage.Hands.PressButton();
        _tourist.Until(static () => Player.GetResourceAmount(ResourceType.Egg) == 0, "the last egg to be laid");
        // The button stays pressed for another second with no egg left. In this time neither a
        // further egg nor a popup about missing ones may turn up.
        _tourist.Pass(1);
        _tourist.Stage.Hands.ReleaseButton();
        _tourist.Settle();

        Assert.Equal(eggs + 1, Player.Hatchery.Slots.Sum(static slot => slot.Rewards.Count));
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void An_error_ends_the_laying_of_eggs_also_while_the_plus_is_still_held()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.Tap("button");
        _tourist.Until(Player.Hatchery.HasPendingHatch);
        _tourist.Settle();
        var (eggs, commands) = (Player.GetResourceAmount(ResourceType.Egg), 0);
        // The doorkeeper is set after the first egg was laid, so that one isn't counted. The
        // counter goes up with each start command that arrives, and the first is refused; a second
        // one would show that the held button went on after the error.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.hatchery.start" && ++commands == 1)
            {
                throw new CommandException("The egg could not be laid.", CommandException.ServerError);
            }
        };

        _tourist.MoveTo(Inspection.MiddleOf(_tourist.FindAll("queue/add").Find(_tourist.IsWithinReach)!.Transform));
        _tourist.Stage.Hands.PressButton();
        _tourist.Until(static () => CorePopup.OpenCount > 0);
        _tourist.Pass(2);
        _tourist.Stage.Hands.ReleaseButton();

        // One command means that the laying stopped, and the unchanged number of eggs means that
        // the refused one was given back.
        Assert.Equal((eggs, 1), (Player.GetResourceAmount(ResourceType.Egg), commands));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nests_that_are_opened_in_a_row_all_give_their_dragons(bool isServerSlow)
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        var (dragons, answers) = (Player.Dragons.Count, new TaskCompletionSource());
        // The nests are put into the state by hand, each with an egg that was finished a minute
        // ago. This happens with the hatchery already open, so nothing is collected on the way in
        // and three buttons are there to be tapped.
        _tourist.Change(static player => player.Content.Slots.GetTable<SlotData>().Take(3).ToList().ForEach(nest => player.Nests.State.Slots.Add(new()
        {
            Id = nest.Guid!,
            Rewards = [new() { Reward = nest.RewardId!, EndTime = player.Now - 60_000 }],
        })));
        _tourist.World.Doorkeeper = command =>
        {
            if (isServerSlow && command == "n.hatchery.collect")
            {
                // The collect command waits here until the test releases it, so that all taps fall
                // before the first answer. The limit of a minute keeps a test that failed halfway
                // from holding the server for good.
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };

        // The places are all worked out before the first tap, because the nests may change as soon
        // as one is opened. Eight frames between the taps are like a quick finger.
        _tourist.FindAll("nests/collect").ConvertAll(static button => Inspection.MiddleOf(button.Transform)).ForEach(place =>
        {
            _tourist.TapAt(place);
            _tourist.Stage.Run(frames: 8);
        });
        _tourist.Stage.Run(frames: isServerSlow ? 120 : 1);
        answers.SetResult();
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        _tourist.SeeRewards();

        _tourist.WaitFor<HatcheryView>();
        AssertRoster(dragons + 3);
    }

    [Fact]
    public void Runes_for_one_of_two_eggs_that_are_hurried_at_once_bring_one_dragon_and_no_error()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        var dragons = Player.Dragons.Count;
        _tourist.Change(static player =>
        {
            player.Content.Slots.GetTable<SlotData>().Take(2).ToList().ForEach(nest => player.Nests.AddEgg(nest.Guid!));
            // The price is reckoned for the egg with the longest wait, so the runes are enough for
            // either nest but not for both. A second later both waits are shorter than the one
            // that was priced.
            player.Wallet[ResourceType.Rune] = player.Content.Options.GetSpeedUpCost(player.Nests.State.Slots.Max(nest => nest.GetEndTime()) - player.Now);
        });
        _tourist.Pass(1);

        // Both buttons are tapped although the first tap spends the runes. The second must neither
        // hatch an egg for nothing nor end in an error, so the roster grows by exactly one.
        _tourist.FindAll("speedUp/runes").ConvertAll(static button => Inspection.MiddleOf(button.Transform)).ForEach(place =>
        {
            _tourist.TapAt(place);
            _tourist.Stage.Run(frames: 20);
        });
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        _tourist.SeeRewards();

        _tourist.WaitFor<HatcheryView>();
        AssertRoster(dragons + 1);
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
    }

    [Fact]
    public void What_the_hatchery_offered_before_an_earlier_tap_was_answered_is_not_asked_of_the_server()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        var nests = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).Select(nest => nest.GetComponent<SlotData>()!).ToList();
        var start = ApplicationFacade.GetEventBus<HatcheryEventBus>().Start;
        // All nests that may be in use at once are filled, which leaves the two calls below
        // without a valid target: the first wants a nest more than the capacity allows, the second
        // wants to take an egg out of a nest with a single one. Going through the event bus stands
        // for a tap on a button that was drawn earlier.
        _tourist.Change(player => nests.Take(Player.GetHatchingCapacity()).ToList().ForEach(nest => player.Nests.AddEgg(nest.Guid!)));

        start.Invoke(nests[Player.GetHatchingCapacity()], HatcheryController.HatchQueueOperation.Add);
        start.Invoke(nests[0], HatcheryController.HatchQueueOperation.Remove);
        _tourist.Settle();

        // The game itself has to turn both down. No answer is awaited, no error is open and the
        // number of nests in use is as before.
        Assert.False(_tourist.IsAnswerDue);
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
        Assert.Equal(Player.GetHatchingCapacity(), Player.Hatchery.Slots.Count);
    }

    [Fact]
    public void A_nest_that_was_offered_before_an_upgrade_began_stays_cold_without_an_error()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.WaitForPopup<HatchingPopupHandler>();

        // The popup is open before the upgrade starts, so its button offers something that is no
        // longer possible. The tap has to be ignored quietly: no egg is laid and no error appears.
        _tourist.Change(player => player.Village.StartUpgrade(BuildingType.Hatchery));
        _tourist.Tap("button");
        _tourist.Settle();

        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
        Assert.Empty(Player.Hatchery.Slots);
    }

    [Fact]
    public void Nothing_is_built_while_an_egg_is_on_its_way_into_a_nest()
    {
        _tourist.Arrive();
        _tourist.EnterHatchery();
        _tourist.Tap("action");
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();

        // The egg is sent off and the upgrade confirmed directly after it, without any frame being
        // run between the two calls. The egg came first, so it has to win: one nest is taken and
        // the building is not being upgraded.
        var nest = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).First().GetComponent<SlotData>()!;
        ApplicationFacade.GetEventBus<HatcheryEventBus>().Start.Invoke(nest, HatcheryController.HatchQueueOperation.Add);
        ((GenericPopupView)Tourist.Screen.CurrentPopup!).ConfirmationButton.ButtonGroups[0].Button.Click.Invoke();
        _tourist.Settle();

        Assert.Equal((1, false), (Player.Hatchery.Slots.Count, BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery)));
        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
    }

    [Fact]
    public void Who_is_sent_to_a_dragon_that_has_hatched_meets_it_though_others_still_lie_in_its_nest()
    {
        _tourist.Arrive();
        var dragons = Player.Dragons.Count;
        _tourist.Change(static player =>
        {
            var nest = player.Content.Slots.GetTable<SlotData>()[0].Guid!;
            player.Nests.AddEgg(nest);
            // Two eggs lie in the same nest, and only the first is set to a minute ago. The nest
            // therefore has a dragon to give and an egg still to wait for, which is the mixture
            // that this test is about.
            player.Nests.AddEgg(nest).Rewards[0].EndTime = player.Now - 60_000;
        });
        _tourist.OpenRoster();

        // With an empty team there is no pupil to advise, so the way that is found leads to the
        // nest. Following it brings one dragon, and HasPendingHatch shows that the other egg was
        // left to lie.
        WayToGrow.Find([])!.Go();
        _tourist.SeeRewards();
        _tourist.WaitFor<HatcheryView>();
        AssertRoster(dragons + 1);
        Assert.True(Player.Hatchery.HasPendingHatch());
    }

    [Fact]
    public void An_egg_is_spoken_of_only_while_an_empty_nest_would_take_it()
    {
        _tourist.Arrive();
        var nests = SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery).ConvertAll(static nest => nest.GetComponent<SlotData>()!.Guid!);
        AssertNest(eggs: 0, isFree: false);
        AssertNest(eggs: 1, isFree: true);

        // The nests of one colour want two eggs.
        _tourist.Change(player => player.Nests.AddEgg(nests[0]));
        AssertNest(eggs: 1, isFree: false);
        AssertNest(eggs: 2, isFree: true);

        _tourist.Change(player => player.Nests.AddEgg(nests[1]));
        AssertNest(eggs: 2, isFree: false);

        // Each call sets the number of eggs anew, so the results depend on the nests filled
        // between the calls and not on what an earlier call left in the wallet. With one nest
        // taken, for example, one egg is too few and two are enough.
        void AssertNest(int eggs, bool isFree)
        {
            _tourist.Change(player => player.Wallet[ResourceType.Egg] = eggs);
            Assert.Equal(isFree, Player.HasNestForEgg());
        }
    }

    [Theory]
    [InlineData("HomeView/nest", true)]
    [InlineData("HomeView/nest", false)]
    [InlineData("breedingHouse", false)]
    public void Who_empties_a_nest_to_build_gets_the_dragons_and_is_offered_the_upgrade_again(string house, bool hasHatched)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            if (!hasHatched)
            {
                player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
            }
        });
        _tourist.Tap(house);
        // The view has to be open and nothing else queued for navigation, or the next tap could
        // hit a screen that is about to be replaced.
        _tourist.Until(() => Tourist.Screen is { CurrentView: HatcheryView or BreedingView, NavigationQueue.Count: 0 });
        _tourist.Settle();
        // Hatched eggs are laid only once the hatchery is open, since entering it with finished
        // eggs would collect them at once and leave nothing for the upgrade popup to clear away.
        if (hasHatched)
        {
            _tourist.Change(static player => LayHatchedEggs(player, 2));
        }

        var dragons = Player.Dragons.Count;
        _tourist.Tap("action");
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        _tourist.Tap("button");
        // An unfinished egg or pair has to be hurried first. The popup gets 0.4 seconds before its
        // last button is clicked directly, and for the breeding house the payment is confirmed
        // once more.
        if (!hasHatched)
        {
            _tourist.WaitForPopup<SpeedUpPopupHandler>();
            _tourist.Pass(0.4f);
            _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();
        }

        if (house == "breedingHouse")
        {
            _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        }

        // The dragons arrive first, then their show is watched, and only after it does the upgrade
        // popup come back by itself. By then the building has to be free, so that the same button
        // which had to clear it before now starts the upgrade.
        _tourist.Until(() => Player.Dragons.Count > dragons);
        _tourist.SeeRewards();
        var building = _tourist.WaitForPopup<BuildingUpgradePopupHandler>().BuildingType;
        Assert.False(BuildingUtil.IsNestTaken(building));
        _tourist.Tap("button");
        _tourist.Until(() => BuildingUtil.IsBuildingUpgrading(building));
    }

    [Fact]
    public void Who_cannot_pay_to_empty_a_nest_is_not_offered_the_upgrade_on_the_way_back_from_another_screen()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
            // Without runes the egg can't be hurried, so the attempt ends in an offer to buy some.
            // Closing that offer has to end the plan to upgrade as well.
            player.Wallet[ResourceType.Rune] = 0;
        });
        _tourist.EnterHatchery();
        _tourist.Tap("action");
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<SpeedUpPopupHandler>();
        _tourist.Pass(0.4f);
        _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.ClosePopups();

        // Leaving for the profile and coming back gives the hatchery a chance to resume an upgrade
        // that it still remembers. No popup may show up after this.
        ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<KelvarPlayerProfileView>();
        _tourist.WaitFor<KelvarPlayerProfileView>();
        _tourist.Back();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    /// <summary>
    /// The nest and the pair are occupied in every row, so what differs is the obstacle that comes
    /// before them: a builder at the fishery, or no coins. Paying to empty the building would be
    /// wasted in both cases, as the upgrade couldn't start afterwards anyway.
    /// </summary>
    [Theory]
    [InlineData("HomeView/nest", true)]
    [InlineData("breedingHouse", true)]
    [InlineData("HomeView/nest", false)]
    public void While_the_builder_is_busy_elsewhere_or_unpaid_nobody_is_asked_to_pay_for_an_egg_or_a_pair_in_his_way(string building, bool isBusy)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            if (isBusy)
            {
                player.Village.StartUpgrade(BuildingType.Fishery);
            }
            else
            {
                player.Wallet[ResourceType.Coin] = 0;
            }
        });
        _tourist.Tap(building);
        _tourist.Until(() => Tourist.Screen is { CurrentView: HatcheryView or BreedingView, NavigationQueue.Count: 0 });
        _tourist.Settle();
        _tourist.Tap("action");
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        Assert.Equal(!isBusy, _tourist.Read().Contains("Every nest has to be empty first."));
        _tourist.Tap("button");

        if (isBusy)
        {
            // The popup is about the other building site and not about the egg. Once that is paid
            // for, no site is left, and the upgrade that was wanted is offered again.
            Assert.Equal("popup_upgrade_active_nest", _tourist.WaitForPopup<SpeedUpPopupHandler>().MessageLocalizationKey);
            _tourist.Pass(0.4f);
            _tourist.FindAll("button")[^1].GetComponent<Button>()!.Click.Invoke();
            _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
            _tourist.Until(static () => BuildingUtil.FindBuildingSite() == null);
            _tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        }
        else
        {
            // Coins are all that may be asked for here. A rune among the keys would mean that the
            // egg or the pair was charged as well.
            Assert.Equal([ResourceType.Coin], _tourist.WaitForPopup<UpsellPopupHandler>().ResourceList.Keys);
        }
    }

    /// <summary>
    /// The flag says whether the command still reaches the server before the cable is pulled. If it
    /// does, just the answer is lost, and a repeated release must not take a second dragon; if it
    /// doesn't, the repetition has to do the work. In the third row the release went through and
    /// the cut hits the level that follows from it.
    /// </summary>
    [Theory]
    [InlineData("n.nurturing.release", false)]
    [InlineData("n.nurturing.release", true)]
    [InlineData("n.nurturing.level_up", true)]
    public void A_release_counts_once_and_is_celebrated_when_the_connection_is_cut(string command, bool afterTheServerHasActed)
    {
        using var cable = Connect();
        var (dragons, level) = (Player.Dragons.Count, Owned("foatu_brinebell").Level);
        OpenSelection("foatu_brinebell");
        _tourist.Pick("sheep_3");

        cable.PullAt(command, afterTheServerHasActed);
        _tourist.Tap("action");
        Reconnect(cable, () => Tourist.Screen.CurrentPopup?.CurrentHandler is LevelUpPopupHandler);

        AssertRoster(dragons - 1);
        Assert.True(Owned("foatu_brinebell").Level > level);
        // Celebrating needs to know who was released, so the teacher has to be listed once, even
        // if the command was sent twice.
        Assert.Equal("sheep_3", Assert.Single(Care.ReleasedDragons).DragonId);
        _tourist.Tap("button");
        _tourist.ClosePopups();
        _tourist.Tap("leave");
        _tourist.WaitFor<BookOfDragonsView>();
    }

    [Fact]
    public void Teachers_that_nobody_would_miss_come_first_and_a_lesson_without_one_says_what_it_needs()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Rewards.GiveDragon("twifo_fenlight"));
        OpenSelection("foatu_brinebell");

        // The cards are sorted by where they stand on the stage, because it is the visible order
        // that counts. The first five are then sorted by name, so the test fixes who is among them
        // but not their order.
        var offered = _tourist.FindAll<DragonSelection>().SelectMany(static strip => strip.GetComponentsInChildren<DragonCardUI>())
            .OrderBy(static card => card.Transform.Position.X).Select(static card => Player.Dragons[card.DragonUid].Id).ToList();
        Assert.Equal(["sheep_1", "sheep_1", "sheep_3", "twifo_fenlight", "twifo_fenlight"], offered.Take(5).Order(StringComparer.Ordinal));

        // The same button has just opened the strip, and who taps it twice means only that.
        _tourist.Pass(1.2f);
        _tourist.Tap("action");
        Assert.Equal("Pick below who brings it a new level.", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void The_button_promises_a_level_only_when_the_teachers_bring_one()
    {
        _tourist.Arrive();
        OpenSelection("foatu_brinebell");

        // The first sheep alone is worth less than a level. The second is added to the choice and
        // doesn't replace the first, and together they are enough, so the label has to be worked
        // out anew with each pick.
        _tourist.Pick("sheep_1");
        Assert.StartsWith("Give XP", _tourist.Read("action"), StringComparison.Ordinal);
        _tourist.Pick("sheep_3");
        Assert.StartsWith("Level up", _tourist.Read("action"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_lesson_that_brought_no_level_is_told_as_none()
    {
        _tourist.Arrive();
        OpenSelection("foatu_brinebell");
        _tourist.Pick("sheep_1");
        _tourist.Tap("action");

        // A lesson with too little XP for a level ends in a short notice instead of the level-up
        // popup.
        _tourist.Until(() => _tourist.FindAll<FloatingNotification>().Count > 0);
        Assert.Matches("^On the way to level", _tourist.Read("FloatingNotification"));
    }

    [Fact]
    public void At_the_top_level_only_a_better_ability_is_promised()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // Highest level and tier with ability rank 1 leave the ability as the one thing that
            // can still get better. That is why the button speaks of nothing else.
            var pupil = player.Game.Dragons.Find(static dragon => dragon.Id == "foatu_brinebell")!;
            (pupil.Level, pupil.Tier, pupil.ExpPoints, pupil.AbilityRank) = (pupil.Data!.MaxLevel, pupil.Data!.MaxTier, 0, 1);
        });
        // There is a better pupil than this one, and opening the selection would ask about it.
        // Listing it as already asked about keeps that question from covering the strip.
        ApplicationFacade.GetResource<LocalSaveFile>().PupilsAskedAbout.Add(BetterPupil.Find(Owned("foatu_brinebell"))!.Uid);
        OpenSelection("foatu_brinebell");

        Assert.Equal("Ability", _tourist.Read("action"));
        _tourist.Pick("sheep_1");
        Assert.StartsWith("Try it", _tourist.Read("action"), StringComparison.Ordinal);
    }

    [Fact]
    public void What_would_be_taught_in_vain_is_told_and_who_could_teach_nothing_more_stays()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // Rank 10 leaves the ability with nothing to gain, and at level 1 of tier 1 the dragon
            // has room for only so much XP. One sheep_3 is already more than it can use.
            var pupil = player.Game.Dragons.Find(static dragon => dragon.Id == "foatu_brinebell")!;
            (pupil.Level, pupil.Tier, pupil.ExpPoints, pupil.AbilityRank) = (1, 1, 0, 10);
        });
        OpenSelection("foatu_brinebell");

        _tourist.Pick("sheep_3");
        Assert.Contains("XP too much", _tourist.Read(), StringComparison.Ordinal);
        Assert.DoesNotContain("Top level", _tourist.Read(), StringComparison.Ordinal);
        // The dragon is full at this point, so a further teacher has to be turned away with a
        // notice. The choice stays as it was, with the first sheep alone in it.
        _tourist.Pick("sheep_1");
        Assert.Equal("It needs no more right now.", _tourist.Read("FloatingNotification"));
        Assert.Equal("sheep_3", Assert.Single(Care.ConsumedDragons).DragonId);
    }

    [Fact]
    public void A_teacher_without_whom_the_others_teach_as_much_goes_only_after_a_question()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            var pupil = player.Game.Dragons.Find(static dragon => dragon.Id == "foatu_brinebell")!;
            (pupil.Level, pupil.Tier, pupil.ExpPoints) = (1, 1, 0);
        });
        var dragons = Player.Dragons.Count;
        OpenSelection("foatu_brinebell");
        // The order matters: the weaker sheep is chosen while it is still of use, and the stronger
        // one then makes it superfluous.
        _tourist.Pick("sheep_1");
        _tourist.Pick("sheep_3");

        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        // Going back releases nobody, but it takes the superfluous sheep out of the choice. The
        // next tap therefore goes through without a question and costs a single dragon.
        _tourist.Back();
        _tourist.Settle();
        Assert.Equal("sheep_3", Assert.Single(Care.ConsumedDragons).DragonId);
        AssertRoster(dragons);

        _tourist.Tap("action");
        _tourist.WaitForPopup<LevelUpPopupHandler>();
        AssertRoster(dragons - 1);
    }

    /// <summary>
    /// The number of copies given decides both texts: after one the player is told to keep it,
    /// after two that one can nest. In either case it isn't offered as a teacher to be taken
    /// lightly, and picking it opens a warning whose title differs too.
    /// </summary>
    [Theory]
    [InlineData(1, "keep it", "nur_ros_lock_needed_title")]
    [InlineData(2, "one can nest", "nur_ros_lock_trained_title")]
    public void A_rare_double_is_called_no_teacher_and_goes_only_after_a_warning(int doubles, string greeting, string warning)
    {
        const string Legend = "belfo_mosschime";
        _tourist.Arrive();
        _tourist.Change(player => Enumerable.Range(0, doubles).ToList().ForEach(_ => player.Rewards.GiveDragon(Legend)));
        // The copies are already in the roster, and this plays their show, in which the note with
        // the greeting appears.
        RewardTour.Play(RewardTour.Gain(kinds: Legend));
        _tourist.Until(() => _tourist.Shows("RewardSequenceView/note", greeting), greeting);
        _tourist.SeeRewards();

        OpenSelection("skytu_bobbin");
        _tourist.Pick(Legend);
        Assert.Equal(warning, _tourist.WaitForPopup<ConfirmationPopupHandler>().TitleLocalizationKey);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(10, true)]
    public void A_teacher_who_is_sure_to_raise_the_ability_goes_for_nothing_only_when_it_can_rise_no_more(int rank, bool isSpare)
    {
        _tourist.Arrive();
        // These dragons are made by hand and belong to no roster. The copy has the pupil's kind
        // and so raises its ability, which makes it useful at rank 1 whatever XP it brings. At
        // rank 10 it has only XP to offer and the sheep brings enough, so the copy is spare.
        var pupil = new PlayerDragonData { Uid = "pupil", Id = "foatu_brinebell", Tier = 1, Level = 1, AbilityRank = rank };
        var copy = new PlayerDragonData { Uid = "copy", Id = pupil.Id, Tier = 1, Level = 1 };

        Assert.Equal(isSpare ? [copy] : [], ReleasePreview.FindSpareTeachers(pupil, [copy, new() { Uid = "sheep", Id = "sheep_3", Level = 1 }]));
    }

    [Fact]
    public void Sheep_earn_no_stars_so_none_has_to_stay_for_another()
    {
        _tourist.Arrive();
        // Two sheep of a kind would be enough to make one need the other if they could be trained
        // to a star.
        _tourist.Change(static player => Enumerable.Range(0, 2).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1)));

        Assert.False(Player.Dragons.NeedsOthers("sheep_5"));
    }

    [Fact]
    public void Spare_teachers_are_asked_about_once_and_those_who_are_kept_are_chosen_no_longer()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            var pupil = player.Game.Dragons.Find(static dragon => dragon.Id == "skytu_bobbin")!;
            // The pupil is one level short of its next training, so it has little left to learn
            // and most of the ten sheep are more than it needs.
            pupil.Level = pupil.NextTrainLevel - 1;
            Enumerable.Range(0, 10).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_5", 1, 1));
        });
        var teachers = Player.Dragons.AllDragons.Where(static dragon => dragon.Id == "sheep_5").ToList();
        OpenSelection("skytu_bobbin");
        _tourist.Pick(teachers[0].Uid);
        // The first teacher is picked on the screen, and the others go straight into the choice,
        // past the check that a tap on a card goes through. Only so can there be spare ones when
        // the button is pressed.
        teachers[1..].ForEach(static teacher => Care.ConsumedDragons.Add(new(teacher.Uid, teacher.Id)));
        _tourist.Tap("action");
        Assert.Equal("nur_spare_teachers_title", _tourist.WaitForPopup<ConfirmationPopupHandler>().TitleLocalizationKey);

        // No means that the spare ones are to be kept. They leave the choice and stay in the
        // roster, those still chosen are all needed, and no second question follows.
        _tourist.Tap("no");
        _tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.NotEmpty(Care.ConsumedDragons);
        Assert.Empty(ReleasePreview.FindSpareTeachers(Owned("skytu_bobbin"), Care.ConsumedDragons.ConvertAll(static chosen => Player.Dragons[chosen.DragonUid])));
        Assert.All(teachers, static teacher => Assert.True(Player.Dragons.ContainsKey(teacher.Uid)));
    }

    [Fact]
    public void Levels_that_were_earned_when_the_game_ended_are_there_at_the_next_start()
    {
        using var cable = Connect();
        var level = Owned("foatu_brinebell").Level;
        OpenSelection("foatu_brinebell");
        _tourist.Pick("sheep_3");
        // The cable is pulled before the level-up command arrives. The release that comes before
        // it has gone through, so the sheep is gone while the server hasn't yet been told of the
        // level.
        cable.PullAt("n.nurturing.level_up", arrives: false);
        _tourist.Tap("action");
        _tourist.Game.RunUntil(() => cable.IsPulled);

        // The override points to the port of the pulled cable. It has to go before the restart, so
        // that the new game finds the server directly.
        ConfigurationOverrides.Clear();
        _tourist.Restart();

        Assert.True(Owned("foatu_brinebell").Level > level);
    }

    [Fact]
    public void A_petted_dragon_counts_for_its_mission_at_once_and_even_when_the_window_closes()
    {
        var said = new List<string>();
        _tourist.Arrive();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => said.Add(notice.Text));
        _tourist.Change(static player => player.Missions.Slots.Replace(0, MissionType.DragonPet));
        _tourist.CareFor("foatu_brinebell");

        // Two strokes, there and back, belong to the same dragon. The mission counts it once, so
        // there is a single notice, and it reads 1.
        _tourist.Drag(new(-100, 200), new(100, 200));
        _tourist.Drag(new(100, 200), new(-100, 200));
        Assert.Matches(": 1[ /]", Assert.Single(said));

        // The window closes soon after the petting. The game may quit only once the count is with
        // the server, which is then asked directly.
        _tourist.Stage.Stage.AskToClose();
        _tourist.Until(() => _tourist.Stage.Stage.HasQuit);

        _tourist.World.ChangePlayer(1, static player => Assert.Equal(1, player.Missions.Slots.All[0].CurrentCount));
    }

    [Fact]
    public void The_last_dragon_to_be_petted_for_a_mission_is_said_to_be_the_last()
    {
        var said = new List<string>();
        _tourist.Arrive();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => said.Add(notice.Text));
        // The mission is pinned so that one more stroke finishes it. The notice has to announce
        // the end at once instead of a count.
        _tourist.Change(static player => MissionWalks.Pin(player, 0, MissionType.DragonPet, 1, "2"));
        _tourist.CareFor("foatu_brinebell");

        _tourist.Drag(new(-100, 200), new(100, 200));
        Assert.EndsWith(" done!", Assert.Single(said), StringComparison.Ordinal);
    }

    [Fact]
    public void A_dragon_that_has_gone_on_another_device_holds_nobody_up()
    {
        using var cable = Connect();
        _tourist.EnterBreedery();
        // A dragon is lost in three situations here: while a popup about it is open, while it is
        // chosen as a parent, and while it is being cared for. In none of them may the screen go
        // on waiting for it.
        _tourist.Pick("foavo_coralsnap");
        _tourist.WaitForPopup<TrainingRequiredPopupHandler>();
        ReleaseElsewhere(cable, "foavo_coralsnap");
        _tourist.Tap("button");
        _tourist.Settle();

        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saitu_merrymast");
        ReleaseElsewhere(cable, "twivo_scorchkin");
        // The lost parent leaves its place free, so this pick fills it and the pair is ready to
        // breed. If the vanished one were still held, the new one would find both places taken.
        _tourist.Pick("saisw_duskpennant");
        Assert.Equal(BreederyState.ReadyToBreed, _tourist.FindAll<BreedingSelectPanel>()[0].State);

        _tourist.CareFor("foatu_brinebell");
        ReleaseElsewhere(cable, "foatu_brinebell");
        // No tap leads here: the view of a dragon that no longer exists closes itself, and the
        // book of dragons appears.
        _tourist.WaitFor<BookOfDragonsView>();
    }

    [Theory]
    [InlineData("HomeView/nest", "n.hatchery.collect")]
    [InlineData("breedingHouse", "n.breeding.collect")]
    public void A_baby_whose_answer_is_lost_arrives_and_is_shown_all_the_same(string building, string command)
    {
        using var cable = Connect();
        var dragons = Player.Dragons.Count;
        _tourist.Change(player =>
        {
            // Both an egg and a pair are finished, but only the building that is tapped is to be
            // emptied. The command reaches the server and its answer is lost, so the baby exists
            // there before the game knows of it.
            LayHatchedEggs(player, 1);
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now - 60_000;
        });

        cable.PullAt(command, true);
        _tourist.Tap(building);
        Reconnect(cable, () => Tourist.Screen.CurrentView is RewardSequenceView);
        _tourist.SeeRewards();

        AssertRoster(dragons + 1);
        // One of the two has to be done and the other untouched. After the nest no egg is pending
        // but the pair is still there, and after the breeding house it is the other way round.
        Assert.NotEqual(Player.Hatchery.HasPendingHatch(), Player.IsBreeding());
    }

    [Fact]
    public void A_pair_that_a_video_has_hurried_is_as_far_as_the_rest_of_its_time_says()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Wallet[ResourceType.VideoRwdBreedSpeed] = 1;
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            // The wait is set to exactly 34 minutes, so that the share at the end has a known
            // base.
            var spot = player.Breeding.FindSpot(BreedingPair.SpotId);
            (spot.BreedStartTime, spot.ExpectedEndTime) = (player.Now, player.Now + (34 * TimeModel.MinutesToMsLong));
        });

        ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreedingVideo.Invoke(BreedingPair.SpotId);
        _tourist.Until(static () => Player.GetResourceAmount(ResourceType.VideoRwdBreedSpeed) == 0);
        var spot = Player.BreedSpots[BreedingPair.SpotId];
        // Between 5 and 15 percent of 34 minutes are 1.7 to 5.1 minutes. The whole time has to
        // stay at its old length: if it shrank together with the rest, the share would be close to
        // 1 and the bar would look as if the wait had just begun.
        Assert.InRange(spot.TimeLeft / (double)spot.GetTotalTime(), 0.05, 0.15);
    }

    [Fact]
    public void A_video_during_which_a_wait_ends_leaves_its_token_for_another()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now + 60_000;
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
            // The egg needs 120 seconds and the pair 60, so the egg is still waiting after the
            // first leap has gone past the end of the pair's time.
            player.Nests.State.Slots[0].Rewards[0].EndTime = player.Now + 120_000;
        });

        ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreedingVideo.Invoke(BreedingPair.SpotId);
        Outlast(Player.BreedSpots[BreedingPair.SpotId].TimeLeft, ResourceType.VideoRwdBreedSpeed);
        ApplicationFacade.GetEventBus<HatcheryEventBus>().SpeedUpHatchingVideo.Invoke(Player.Hatchery.Slots[0].Id);
        Outlast(Player.Hatchery.Slots[0].GetTimeLeft(), ResourceType.VideoRwdHatchSpeed);
        _tourist.SeeRewards();

        Assert.Equal((1, 1), (Player.GetResourceAmount(ResourceType.VideoRwdBreedSpeed), Player.GetResourceAmount(ResourceType.VideoRwdHatchSpeed)));

        // Leaps one millisecond past the end of the wait while the video is running. The token for
        // the video then arrives but has nothing left to shorten, so it has to be still there
        // after the game has settled.
        void Outlast(long wait, ResourceType token)
        {
            _tourist.Leap(TimeSpan.FromMilliseconds(wait + 1));
            _tourist.Until(() => Player.GetResourceAmount(token) == 1);
            _tourist.Settle();
        }
    }

    /// <summary>Copies of a member keep theirs.</summary>
    [Fact]
    public void Parents_lose_their_padlock_with_the_egg_while_a_team_is_chosen()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // Every grown dragon is paired with every other, and the first two that can breed with
            // each other are taken. The test thus doesn't depend on who in particular is grown.
            var grown = player.Game.Dragons.FindAll(static dragon => dragon.Tier > 1);
            var (first, second) = grown.SelectMany(_ => grown, static (one, other) => (one, other))
                .First(pair => pair.one != pair.other && BreedingPair.Of(player.Content, player.KindOf(pair.one), player.KindOf(pair.other)) != null);
            player.Breeding.Start(BreedingPair.SpotId, first, second);
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now + (10 * TimeModel.MinutesToMsLong);
        });
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        var locked = _tourist.FindAll("padlock").Count;

        // The leap is as long as the wait that was set, so the egg is due right after it. The
        // padlocks have to become fewer than before rather than vanish, since others may be locked
        // for reasons of their own.
        _tourist.Leap(TimeSpan.FromMinutes(10));
        _tourist.Until(() => _tourist.FindAll("padlock").Count < locked);
    }

    [Fact]
    public void Who_taps_through_the_card_of_a_baby_doesnt_pay_for_the_next_egg()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Content.Slots.GetTable<SlotData>().Take(2).ToList().ForEach(nest => player.Nests.AddEgg(nest.Guid!));
            // The first egg is done after two minutes, and the second still has ten to go by then,
            // so its button for runes remains on the screen below the show.
            var nests = player.Nests.State.Slots;
            (nests[0].Rewards[0].EndTime, nests[1].Rewards[0].EndTime) = (player.Now + (2 * 60_000), player.Now + (12 * 60_000));
        });
        _tourist.EnterHatchery();
        // The place of the second nest's button is kept from before, and the taps that hurry the
        // show along all land on it. The one that closes the show could otherwise fall through and
        // buy the second egg.
        var place = Inspection.MiddleOf(_tourist.FindAll("speedUp/runes")[1].Transform);
        _tourist.Leap(TimeSpan.FromMinutes(2));
        _tourist.Tap("nests/collect");
        _tourist.Until(static () => Tourist.Screen.CurrentView is RewardSequenceView);
        var runes = Player.GetResourceAmount(ResourceType.Rune);
        while (Tourist.Screen.CurrentView is RewardSequenceView)
        {
            _tourist.TapAt(place);
            _tourist.Pass(0.15f);
        }

        // One more tap follows 0.3 seconds after the show has ended, as from a finger that didn't
        // stop in time. It must not cost runes either.
        _tourist.Pass(0.3f);
        _tourist.TapAt(place);
        _tourist.Pass(1);
        Assert.Equal(runes, Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void A_video_that_comes_back_while_an_egg_is_watched_is_offered()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>()[0].Guid!);
            // Three hours are longer than the leap of one hour, so the egg is still waiting when
            // the video comes back. The time of the last video is set to now, which is why none is
            // offered at first.
            player.Nests.State.Slots[0].Rewards[0].EndTime = player.Now + (3 * TimeModel.HoursToMsLong);
            player.Videos.State.RewardVideoPlacementStates[PlacementCategory.HatcherySpeedup.Value] = new() { LastWatchedTimestamp = player.Now };
        });
        _tourist.EnterHatchery();
        Assert.Empty(_tourist.FindAll("speedUp/video"));

        _tourist.Leap(TimeSpan.FromHours(1));
        _tourist.Until(() => _tourist.FindAll("speedUp/video").Count > 0);
    }

    [Fact]
    public void Who_breeds_or_defends_alone_stays_and_who_goes_leaves_team_and_defence()
    {
        _tourist.Arrive();
        var (member, guard) = (Owned("ramwi_butterhoof").Uid, Owned("twifo_fenlight").Uid);
        _tourist.Change(player =>
        {
            player.Game.Dragons.RemoveAll(static dragon => dragon.Id.StartsWith("sheep", StringComparison.Ordinal));
            // Three dragons are held by something: a pair that breeds, and a member and a guard
            // who make up the whole defence. The sheep are removed so that the teachers are to be
            // looked for among the others.
            player.Breeding.Start(BreedingPair.SpotId, player.Game.Dragons.Find(dragon => dragon.Id == "twivo_scorchkin")!, player.Game.Dragons.Find(dragon => dragon.Id == "saitu_merrymast")!);
            (player.Game.ArenaPrivateData ??= new()).DefensiveTeam = [new() { Uid = member }, new() { Uid = guard, Position = 1 }];
        });
        var dragons = Player.Dragons.Count;
        OpenSelection("vansw_nightvane");

        // The parent isn't added to the choice. The member is, but only after three answers, the
        // last of them about the defence that it leaves.
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("ramwi_butterhoof");
        _tourist.Tap("button");
        _tourist.Settle();
        _tourist.Tap("button");
        _tourist.WaitForPopup<DefenseTeamReleasePopupHandler>();
        _tourist.Tap("button");
        _tourist.Settle();
        _tourist.Pick("twifo_fenlight");
        // The guard is refused as well, because with the member already chosen it would be the
        // last one in the defence. So a single dragon is in the choice after three picks.
        Assert.Equal([member], Care.ConsumedDragons.Select(chosen => chosen.DragonUid));

        _tourist.Tap("action");
        _tourist.Until(() => Care.ConsumedDragons.Count == 0);
        AssertRoster(dragons - 1);
        // The game has to take the released dragon out of every team and out of the defence, or a
        // battle would begin with somebody who no longer exists.
        Assert.DoesNotContain(Player.GetTeams(), team => team.ContainsDragon(member));
        Assert.Equal([guard], Player.ArenaData.Private!.DefensiveTeam.Select(defender => defender.Uid));
    }

    [Fact]
    public void The_last_of_a_kind_teaches_only_after_a_question()
    {
        _tourist.Arrive();
        // A second copy is given, so that the first pick goes through without a question and
        // leaves the other one as the last of its kind.
        _tourist.Change(static player => player.Rewards.GiveDragon("twifo_fenlight"));
        OpenSelection("foatu_brinebell");

        _tourist.Pick("twifo_fenlight");
        var chosen = Assert.Single(Care.ConsumedDragons).DragonUid;
        var last = Player.Dragons.AllDragons.Single(dragon => dragon.Id == "twifo_fenlight" && dragon.Uid != chosen);
        // The card is looked up by its Uid, since two cards of this kind are on the screen and the
        // kind alone wouldn't tell them apart.
        _tourist.Tap(_tourist.FindAll<DragonCardUI>().Find(card => card.DragonUid == last.Uid)!);
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        Assert.False(Care.IsConsumed(last.Uid));
        _tourist.Tap("button");
        _tourist.Until(() => Care.IsConsumed(last.Uid));
    }

    [Fact]
    public void Who_has_just_joined_a_team_before_a_battle_is_neither_released_nor_given_up_for_a_star_without_a_question()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 4, static player =>
        {
            // Place 4 is cleared in every team so that the newcomer finds room. After that the
            // roster is reduced to the first team, and the new dragons are added last, or the
            // removal would take them as well.
            player.Game.TeamState.Teams.ForEach(static team => team.Dragons.RemoveAll(static member => member.Position == 4));
            player.Game.Dragons.RemoveAll(dragon => dragon.Id == "skytu_bobbin" || !player.Game.TeamState.Teams[0].ContainsDragon(dragon.Uid));
            player.Care.Defenders!.Clear();
            player.Rewards.GiveDragon("tiltu_slateshell", level: 1, tier: 1);
            // The pupil stands at the level for its fifth star and has tier 4, and the wallet is
            // full, so the training lacks nothing but a copy to be given up. There are two of
            // these, at levels 1 and 5.
            player.Rewards.GiveDragon("skytu_bobbin", player.Content.GetTrainLevel(5), tier: 4);
            player.Rewards.GiveDragon("skytu_bobbin", level: 1, tier: 1);
            player.Rewards.GiveDragon("skytu_bobbin", level: 5, tier: 1);
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).ToList().ForEach(scale => player.Wallet[scale] = 100);
            player.Wallet[ResourceType.Coin] = player.Wallet[ResourceType.Fish] = 100_000;
        });
        var (newcomer, spare, pupil) = (Copy(level: 1), Copy(level: 5), Player.Dragons.AllDragons.Single(static dragon => dragon is { Id: "skytu_bobbin", Tier: 4 }).Uid);
        // The newcomer joins the team on the screen before the battle, and no battle has begun
        // with it yet. Its place there has to protect it all the same.
        _tourist.Pick(newcomer);

        Visit("tiltu_slateshell");
        _tourist.Tap("action");
        _tourist.Settle();
        // Two questions are expected, and the second is the one about the team. Both are left
        // without a release, and going back twice leads to the screen before the battle.
        _tourist.Pick(newcomer);
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.Settle();
        Assert.Equal("nur_ros_lock_team_title", _tourist.WaitForPopup<ConfirmationPopupHandler>().TitleLocalizationKey);
        _tourist.ClosePopups();
        _tourist.Back();
        _tourist.Back();
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);

        Visit(pupil);
        _tourist.Tap("action");
        _tourist.WaitForPopup<TrainPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.Until(() => Player.Dragons[pupil].Tier == 5);
        // The copy with more levels was given up and the newcomer is still there. Choosing by the
        // lowest level alone would have torn the team apart.
        Assert.Equal((true, false), (Player.Dragons.ContainsKey(newcomer), Player.Dragons.ContainsKey(spare)));

        static string Copy(int level) => Player.Dragons.AllDragons.Single(dragon => dragon is { Id: "skytu_bobbin", Tier: 1 } && dragon.Level == level).Uid;

        // Takes a Uid or a kind: what isn't found among the Uids is looked up as a kind.
        void Visit(string dragon)
        {
            ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(Player.Dragons.ContainsKey(dragon) ? dragon : Owned(dragon).Uid, true);
            _tourist.WaitFor<NurturingView>();
            _tourist.Settle();
        }
    }

    /// <summary>Such a team is saved nowhere.</summary>
    [Fact]
    public void Who_stands_beside_the_guest_of_a_quest_is_not_released_without_a_question()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Quests.Start("lantern_night");
            // The first team is asked for its members here, so this has to come before the teams
            // are cleared in the next step. Clearing them also makes sure that no saved team can
            // be the reason for the question.
            player.Game.Dragons.RemoveAll(dragon => dragon.Level > 1 && !player.Game.TeamState.Teams[0].ContainsDragon(dragon.Uid));
            player.Game.TeamState.Teams.ForEach(static team => team.Dragons.Clear());
            player.Care.Defenders!.Clear();
            player.Rewards.GiveDragon("tiltu_slateshell", level: 1, tier: 1);
            // Two are given, so being the last of its kind can't be what the question is about.
            player.Rewards.GiveDragon("tilfo_gardengable", level: 1, tier: 1);
            player.Rewards.GiveDragon("tilfo_gardengable", level: 1, tier: 1);
        });
        var member = Owned("tilfo_gardengable").Uid;
        _tourist.OpenQuests();
        _tourist.Choose("lantern_night", 0);
        _tourist.Tap(_tourist.FindAll<TeamPanel>().Single().Cards.First());
        _tourist.Settle();
        _tourist.Pick(member);

        _tourist.CareFor("tiltu_slateshell");
        _tourist.Tap("action");
        _tourist.Settle();
        _tourist.Pick(member);
        Assert.Equal("nur_ros_lock_team_title", _tourist.WaitForPopup<ConfirmationPopupHandler>().TitleLocalizationKey);
    }

    /// <summary>
    /// The first two rows have the copy in a team, the second of them without the coins for the
    /// training. In the third it is in no team, and what it has learned is reason enough to ask.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_training_takes_nobody_who_fights_in_a_team_or_has_learned_something_without_a_question(bool isInTeam, bool isPoor)
    {
        _tourist.Arrive();
        var member = Owned("skytu_bobbin").Uid;
        _tourist.Change(player =>
        {
            player.Care.Defenders!.RemoveAll(defender => defender.Uid == member);
            // The condition on isInTeam stands inside the search, so nobody is removed from the
            // teams in the rows where the copy is to remain a member.
            player.Game.TeamState.Teams.ForEach(team => team.Dragons.RemoveAll(other => other.Uid == member && !isInTeam));
            player.Rewards.GiveDragon("skytu_bobbin", player.Content.GetTrainLevel(5), tier: 4);
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).ToList().ForEach(scale => player.Wallet[scale] = 100);
            player.Wallet[ResourceType.Coin] = isPoor ? 0 : player.Wallet[ResourceType.Coin];
        });
        var pupil = Player.Dragons.AllDragons.Single(dragon => dragon.Id == "skytu_bobbin" && dragon.Uid != member);
        _tourist.CareFor(pupil.Uid);
        _tourist.Tap("action");
        _tourist.WaitForPopup<TrainPopupHandler>();

        _tourist.Tap("button");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        // The copy has to be still there while the question is open; it goes only with the
        // training itself. Without coins the way there is longer, through the offer and the
        // confirmation of runes.
        Assert.True(Player.Dragons.ContainsKey(member));
        _tourist.Tap("button");
        if (isPoor)
        {
            _tourist.WaitForPopup<UpsellPopupHandler>();
            _tourist.Tap("button");
            _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        }

        _tourist.Until(() => Player.Dragons[pupil.Uid].Tier == 5);
        Assert.False(Player.Dragons.ContainsKey(member));
    }

    [Fact]
    public void Who_calls_teachers_for_a_dragon_with_all_its_stars_is_asked_about_one_with_more_to_win_until_he_has_answered()
    {
        _tourist.Arrive();
        // The better one can still win a star while the grown one has all of them. The advice for
        // the two together therefore names the better one.
        var (grown, better) = (Owned("kitwi_marigust"), BetterPupil.Find(Owned("kitwi_marigust"))!);
        Assert.Contains(LocalizationUtils.GetDragonName(better.Id), WayToGrow.Find([grown, better])!.Text, StringComparison.Ordinal);

        // Nobody speaks against what he was advised.
        Protege.Remember(grown);
        Assert.Null(BetterPupil.Find(grown));
        Protege.Remember(better);

        // Closing it is no answer.
        OpenSelection("kitwi_marigust");
        _tourist.WaitForPopup<YesNoPopupHandler>();
        _tourist.ClosePopups();
        _tourist.Tap("action");
        _tourist.WaitForPopup<YesNoPopupHandler>().OnConfirm();
        _tourist.Settle();
        Assert.Equal(NurturingViewMode.LevelUp, Care.CurrentMode);
        // The answer yes moves the care from the grown dragon to one of the team that has a star
        // before it, and goes straight to the choice of teachers.
        Assert.True(Care.CurrentPlayerDragonData is { IsInTeam: true, NextTier: >= 1 });

        // Nobody hears of the same one again, whomever he chooses.
        var chosen = Care.CurrentPlayerDragonData.Uid;
        Assert.All(Player.Dragons.TrainableDragons, dragon => Assert.NotEqual(chosen, BetterPupil.Find(dragon)?.Uid));
        OpenSelection("kitwi_marigust");
        Assert.Equal(("kitwi_marigust", NurturingViewMode.LevelUp), (Care.CurrentPlayerDragonData!.Id, Care.CurrentMode));
    }

    /// <summary>The only sheep is as yellow as the chosen one, and nobody else in the team is.</summary>
    [Fact]
    public void Nobody_speaks_up_for_a_dragon_that_gains_less_than_the_one_that_was_chosen()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // The other sheep are removed before the new one is given, or it would be lost with
            // them.
            player.Game.Dragons.RemoveAll(dragon => player.KindOf(dragon).Species == DragonSpecies.Sheep || dragon.Id == "ramwi_butterhoof");
            player.Rewards.GiveDragon("sheep_5", 1, 1);
        });

        Assert.Null(BetterPupil.Find(Owned("kitwi_marigust")));
    }

    [Fact]
    public void Advice_stays_with_the_dragon_that_has_been_taught_until_it_gets_its_star()
    {
        _tourist.Arrive();
        var team = Player.Dragons.AllDragons.Where(static dragon => dragon is { IsInTeam: true, IsReadyToTrain: false }).ToList();
        // The pupil is the strongest of those with a star before them, so it can't be advised just
        // for being weak. One level short of its star, it has to be named although others are in
        // the team.
        var taught = team.Where(static dragon => dragon.NextTier >= 1).MaxBy(static dragon => dragon.GetPowerRating())!;
        taught.Level = taught.NextTrainLevel - 1;

        Assert.Equal(taught, WayToGrow.FindPupil(team));
    }

    [Fact]
    public void Nobody_is_sent_to_a_sheep_that_brings_only_a_part_of_a_level()
    {
        _tourist.Arrive();
        var sheep = Player.Dragons.AllDragons.First(static dragon => dragon.Data!.Species == DragonSpecies.Sheep);
        _tourist.Change(player => player.Game.Dragons.RemoveAll(dragon => dragon.Uid != sheep.Uid && player.KindOf(dragon).Species == DragonSpecies.Sheep));
        // The members are sorted by whether this one sheep would raise them by at least a level. A
        // lookup answers with an empty group for a missing key, so the first assertion below makes
        // sure that the group without a level isn't empty and the check on it means something.
        var pupils = Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam && WayToGrow.CanLearn(dragon)).ToLookup(dragon => ReleasePreview.Of(dragon, [sheep]).Walk.Level > dragon.Level);

        Assert.NotEmpty(pupils[false]);
        Assert.All(pupils[false], static pupil => Assert.DoesNotContain(WayToGrow.FindAll([pupil]), static way => way.Dragon != null));
        Assert.All(pupils[true], static pupil => Assert.Equal(pupil, WayToGrow.Find([pupil])!.Dragon));
    }

    [Fact]
    public void Scales_of_every_colour_are_found_at_the_weekend_and_else_on_the_day_of_their_own()
    {
        _tourist.Arrive();
        Assert.Equal(DayOfWeek.Saturday, ApplicationFacade.GetModel<TimeModel>().GetToday());
        Assert.EndsWith("(today)", Find(), StringComparison.Ordinal);
        // Three days after Saturday it is Tuesday, which isn't among the days for these scales.
        // The text then lists the days instead of saying today.
        _tourist.Restart(TimeSpan.FromDays(3));
        Assert.EndsWith("(Mon, Sat, Sun)", Find(), StringComparison.Ordinal);

        static string Find() => WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text;
    }

    /// <summary>A battle that the player comes to anyway is no detour.</summary>
    [Theory]
    [InlineData(0, 1, "For its next star: Scale Hunt")]
    [InlineData(1, 1, "For its next <sprite=7>")]
    [InlineData(1, 3, "Map battle 13 brings 5<sprite=67>")]
    public void Nobody_is_sent_for_scales_before_the_dragon_has_reached_the_level_for_its_star(int missingLevels, int chapter, string told)
    {
        _tourist.Arrive();
        MapWalks.GoTo(_tourist, 1, chapter, 1);
        _tourist.Change(player =>
        {
            Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).ToList().ForEach(scale => player.Wallet[scale] = 0);
            // The dragon is put exactly at the level for its second star or one below it. At the
            // level only scales are missing, so the hunt for them is named. One below, the line
            // just shows what is needed, unless the next battle on the map brings it anyway.
            player.Rewards.GiveDragon("tiltu_slateshell", player.Content.GetTrainLevel(2) - missingLevels, tier: 1);
        });
        _tourist.CareFor("tiltu_slateshell");

        Assert.StartsWith(told, _tourist.Read("needed"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_banner_leaves_the_head_of_a_dragon_in_sight_that_is_cared_for()
    {
        const string Horned = "belfo_mosschime";
        _tourist.Arrive();
        _tourist.Change(static player => player.Rewards.GiveDragon(Horned));
        _tourist.CareFor(Horned);
        _tourist.Settle();
        ServedGame.Navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
        banner.TitleText = "Done";
        ServedGame.Navigation.DoShowAllTopBanners();
        _tourist.Until(static () => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });

        var figure = _tourist.FindAll<NurturingView>().Single().Figure!;
        var (head, place) = (StageSpace.ToStage(figure.Transform, figure.GetPaintedArea("head")), banner.TopBannerView.Notification.Place);
        // The smaller upper edge minus the larger lower edge is the height that both share, and it
        // is negative when they are apart, so there is no lower limit. A head from 100 to 400 and
        // a banner from 380 to 500 share 20, which is within the allowed sixth of 300, that is 50.
        Assert.InRange(Math.Min(head.Max.Y, place.Max.Y) - Math.Max(head.Min.Y, place.Min.Y), float.MinValue, head.Height / 6);
    }

    [Fact]
    public void Scales_that_the_arena_sells_are_named_with_the_way_there_until_they_are_sold_out()
    {
        _tourist.Arrive();
        // Two days after Saturday it is Monday. Exactly one kind of scale has to be on sale for
        // medals then, and the rest of the test follows that one.
        _tourist.Restart(TimeSpan.FromDays(2));
        MapWalks.GoTo(_tourist, 1, 1, 1);
        var shop = ApplicationFacade.GetModel<ShopModel>();
        var sold = Assert.Single(Enum.GetValues<ResourceType>(), resource => resource.IsScale() && shop.SellsForMedals(resource));
        Assert.Contains("arena shop", Find(), StringComparison.Ordinal);

        var offer = shop.GetArenaSupplies().First(offer => RewardsDatabase.Get().CanGive(RewardsDatabase.Get().GetEntity(offer.Rewards), sold));
        // The offer is marked as bought as often as its limit allows, in the game's own state
        // alone. That is enough for the advice, which is worked out from there.
        Player.ShopState!.PvpMisc.Add(new() { Id = offer.Id!, BuyCount = offer.PurchaseLimit });
        Assert.DoesNotContain("arena shop", Find(), StringComparison.Ordinal);

        string Find() => WayToScales.Find(PlayerModel.GetScaleClass(sold), sold).Text;
    }

    [Fact]
    public void A_battle_that_brings_scales_is_named_until_it_is_won_and_from_the_quests_the_way_leads_back_to_the_dragon()
    {
        _tourist.Arrive();
        // The same question is asked from three places on the map. At the first two nodes of
        // chapter 3 the battle with the scales lies ahead, and in chapter 2 it is still too far
        // off, so the hunt of the day is named.
        foreach (var (chapter, node, text) in new[] { (3, 1, "battle 13 "), (3, 2, "battle 13 "), (2, 1, "(today)") })
        {
            MapWalks.GoTo(_tourist, 1, chapter, node);
            Assert.Contains(text, WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text, StringComparison.Ordinal);
        }

        // Who has lost on his way to that battle may need the scales to win.
        MapWalks.GoTo(_tourist, 1, 3, 1);
        MapWalks.Map.IsBarred = true;
        Assert.Contains("(today)", WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text, StringComparison.Ordinal);

        var pupil = Player.Dragons.AllDragons.First(static dragon => dragon.Data!.ClassType == DragonClass.Defender);
        ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(pupil.Uid, true);
        _tourist.WaitFor<NurturingView>();
        // From the care for a dragon the way leads to the quests, through a whole battle and its
        // rewards. Going back from there has to end at the same dragon, so the view must remember
        // whom it showed.
        WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Go!();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Settle();
        _tourist.Choose("quest_coins", 0);
        BattleWalks.Begin(_tourist).Play(isCareful: true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        _tourist.ClosePopups();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Settle();
        _tourist.Back();
        _tourist.WaitFor<NurturingView>();
        Assert.Equal(pupil.Uid, ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData!.Uid);

        // Whose battles are all won is not to be hunted for today.
        _tourist.Change(static player => player.Quests.Renew().QuestList.ForEach(static line => line.TierStates.ForEach(static tier => tier.CompletionCount = tier.CompletionStates.Count)));
        Assert.EndsWith("(Mon, Sat, Sun)", WayToScales.Find(DragonClass.Defender, ResourceType.ScaleDefenderStandard).Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Who_has_no_sheep_is_led_to_the_next_battle_or_to_the_quest_that_brings_some()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Game.Dragons.RemoveAll(dragon => player.KindOf(dragon).Species == DragonSpecies.Sheep));
        var pupil = Player.Dragons.AllDragons.First(static dragon => dragon is { IsInTeam: true, IsReadyToTrain: false, IsAtMaxLevel: false });
        MapWalks.GoTo(_tourist, 2, 2, 3);
        // The way to a sheep comes last in the list, after whatever else the pupil could do. From
        // this place on the map a battle nearby brings one.
        Assert.Contains("Battle 9 ", WayToGrow.FindAll([pupil]).Last().Text, StringComparison.Ordinal);

        MapWalks.GoTo(_tourist, 2, 2, 1);
        Assert.Contains("Practice Flight", WayToSheep.Find()!.Text, StringComparison.Ordinal);
        WayToSheep.Find()!.Go();
        _tourist.WaitFor<TieredQuestView>();
        _tourist.Settle();
        // The quest may lie far down in the list, so it isn't enough that its panel exists: it has
        // to be scrolled to where a finger can reach it.
        Assert.True(_tourist.IsWithinReach(_tourist.FindAll<TieredQuestPanel>().Single(static panel => panel.QuestId == "quest_xp").GameObject));
    }

    [Fact]
    public void Of_two_that_are_as_far_from_their_stars_the_one_of_the_sheep_s_colour_is_taught()
    {
        _tourist.Arrive();
        var sheep = Player.Dragons.AllDragons.Where(static dragon => dragon.Data!.Species == DragonSpecies.Sheep).Select(static dragon => dragon.Data!.ClassType).ToHashSet();
        var pupils = Player.Dragons.AllDragons.Where(static dragon => dragon is { Tier: > 0, NextTier: >= 1 } && dragon.Data!.Species.CanBeTrained()).ToList();
        // All are set to four levels below their next star, so the distance can't decide between
        // them. What differs is the colour, which has to match that of a sheep in the roster.
        pupils.ForEach(static dragon => dragon.Level = dragon.NextTrainLevel - 4);
        // The stranger is the weakest of its group and the friend the strongest of his, so it
        // can't be for weakness that the friend is chosen.
        var (stranger, friend) = (pupils.Where(dragon => !sheep.Contains(dragon.Data!.ClassType)).MinBy(static dragon => dragon.GetPowerRating())!,
            pupils.Where(dragon => sheep.Contains(dragon.Data!.ClassType)).MaxBy(static dragon => dragon.GetPowerRating())!);

        Assert.Equal(friend, WayToGrow.FindPupil([stranger, friend]));
    }

    /// <summary>The one that the player was advised to raise is yellow, and the only sheep is purple. The other purple one is closer to its star, but gains less.</summary>
    [Fact]
    public void Advice_turns_to_another_dragon_that_gains_clearly_more()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            // All three are removed and given again at known levels, so that the roster has
            // exactly one of each and the calls to Owned below can't find another. The sheep is
            // given last for the same reason.
            player.Game.Dragons.RemoveAll(dragon => player.KindOf(dragon).Species == DragonSpecies.Sheep || dragon.Id is "vanwi_sunweather" or "foasw_inkripple" or "twisw_gloamtail");
            player.Rewards.GiveDragon("vanwi_sunweather", 5, 1);
            player.Rewards.GiveDragon("foasw_inkripple", 5, 1);
            player.Rewards.GiveDragon("twisw_gloamtail", 9, 1);
            player.Rewards.GiveDragon("sheep_1", 1, 1);
        });
        List<PlayerDragonData> team = [Owned("vanwi_sunweather"), Owned("foasw_inkripple"), Owned("twisw_gloamtail")];
        // The first dragon is remembered as the one advised so far. The advice has to leave it for
        // the second, and not for the third, which at level 9 is nearer to its star than the
        // second at level 5.
        Protege.Remember(team[0]);

        Assert.Equal(team[1], WayToGrow.Find(team)!.Dragon);
    }

    [Fact]
    public void The_defence_that_is_left_without_a_second_dragon_is_also_without_the_first()
    {
        _tourist.Arrive();
        var guards = new[] { "ramwi_butterhoof", "twifo_fenlight", "lamtu_moonwick" }.Select(Owned).ToList();
        _tourist.Change(player => (player.Game.ArenaPrivateData ??= new()).DefensiveTeam = [.. guards.Select(static guard => new PlayerTeamData.Member { Uid = guard.Uid })]);
        OpenSelection("vansw_nightvane");
        Care.ConsumedDragons.Add(new(guards[0].Uid, guards[0].Id));

        DefenseTeamReleasePopupHandler.Show([Owned(guards[1].Id)]);

        var question = _tourist.WaitForPopup<DefenseTeamReleasePopupHandler>();
        // The first guard is already chosen as a teacher, so the old power counts the second and
        // third, and the new power the third alone. Counting the first would promise a defence
        // that is about to go.
        Assert.Equal((PowerOf(guards[1..]), PowerOf(guards[2..])), (question.OldPower, question.NewPower));
        static string PowerOf(List<PlayerDragonData> team) => Numbers.Write(ArenaModel.GetArenaTeamPower([.. team]));
    }

    [Fact]
    public void Parents_stand_in_their_usual_order_again_once_nobody_is_chosen()
    {
        _tourist.Arrive();
        _tourist.EnterBreedery();
        var offered = ReadRow();
        _tourist.Pick("twivo_scorchkin");
        Assert.NotEqual(offered, ReadRow());

        _tourist.Pick("twivo_scorchkin");
        Assert.Equal(offered, ReadRow());

        // An entry can be a dragon that the player owns or merely a kind. The first is known by
        // its Uid and the second by its Id, so that the order of both can be compared.
        List<string> ReadRow() => [.. _tourist.FindAll<BreedingSelectPanel>()[0].GetComponentInChildren<DragonSelection>()!.ButtonDatas.Select(static entry => entry.PlayerDragon?.Uid ?? entry.Dragon!.Id!)];
    }

    [Fact]
    public void Babies_are_offered_as_parents_after_all_who_can_breed_at_once()
    {
        _tourist.Arrive();
        // Every second dragon is turned into a baby by setting its tier to 0. The one that is
        // chosen in the second round is left out, because it has to be able to breed.
        _tourist.Change(static player => player.Game.Dragons.Where(static (dragon, place) => place % 2 == 1 && dragon.Id != "twivo_scorchkin").ToList().ForEach(static dragon => dragon.Tier = 0));
        foreach (var chosen in new[] { null, Owned("twivo_scorchkin") })
        {
            // Entries that can't be bred at all or have no partner are left out first. The rest
            // become true or false for whether they can breed at once, and true sorts before false
            // when descending, so an ordered list has all the babies at its end.
            var canBreedAtOnce = BreedingCandidates.Find(chosen, SortDragons.SortStrategy.RarityHighToLow)
                .Where(static entry => BreedingCandidates.DragonCanBeBred(entry.PlayerDragon, out _) && BreedingCandidates.HasPartner(entry.PlayerDragon))
                .Select(Player.DragonCanBeBred).ToList();
            // Without a baby among them the order would be right by itself and prove nothing.
            Assert.Contains(false, canBreedAtOnce);
            Assert.Equal(canBreedAtOnce.OrderDescending(), canBreedAtOnce);
        }
    }

    [Fact]
    public void A_quick_tap_for_the_second_parent_takes_nobody_who_has_just_come_to_that_place()
    {
        _tourist.Arrive();
        _tourist.EnterBreedery();
        _tourist.Settle();
        var row = _tourist.FindAll<BreedingSelectPanel>()[0].GetComponentInChildren<DragonSelection>()!;
        // The places are kept from before the first pick, because the row is sorted anew after it
        // and somebody else then stands there.
        var places = row.ButtonDatas.Take(4).Select(static entry => Inspection.MiddleOf(entry.Button!.Transform)).ToList();
        _tourist.TapAt(places[0]);
        _tourist.Pass(0.4f);
        // This tap comes 0.4 seconds after the first and has to be ignored, as the player aimed at
        // whoever stood there before. Half a second later the same place is tapped again and the
        // pick counts.
        _tourist.TapAt(places[3]);
        _tourist.Pass(0.5f);

        var spot = Player.BreedSpots[BreedingController.BreedSpotId];
        Assert.False(string.IsNullOrEmpty(spot.CurrentDragonAId));
        Assert.True(string.IsNullOrEmpty(spot.CurrentDragonBId));
        _tourist.TapAt(places[3]);
        Assert.False(string.IsNullOrEmpty(spot.CurrentDragonBId));
    }

    /// <summary>
    /// Lays the eggs one after another into the common nest and sets all of them to have been
    /// finished a minute ago. It takes the first nest in the state for the common one, so the nests
    /// should be empty when it is called.
    /// </summary>
    private static void LayHatchedEggs(KeptPlayer player, int count)
    {
        var nest = player.Content.Slots.GetTable<SlotData>().Find(slot => slot.HatchType == HatchSlotType.Common)!.Guid!;
        Enumerable.Range(0, count).ToList().ForEach(_ => player.Nests.AddEgg(nest));
        player.Nests.State.Slots[0].Rewards.ForEach(egg => egg.EndTime = player.Now - 60_000);
    }

    private void OpenSelection(string kind)
    {
        _tourist.CareFor(kind);
        _tourist.Tap("action");
        _tourist.Settle();
    }

    /// <summary>
    /// Puts a cable between the game and its server. The port has to be overridden before the
    /// tourist arrives, since that is when the game connects, so tests that call this don't call
    /// Arrive themselves. The caller has to dispose of the cable.
    /// </summary>
    private Cable Connect()
    {
        var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        return cable;
    }

    /// <summary>
    /// Lets all dragons of a kind vanish on the server while the game is cut off, as if another
    /// device had released them. The listener is connected before the cable is broken, so that the
    /// new login can't be missed. The game learns of the loss when it has logged in again.
    /// </summary>
    private void ReleaseElsewhere(Cable cable, string kind)
    {
        var isBack = false;
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.ConnectOnce(() => isBack = true);
        cable.Break();
        _tourist.World.ChangePlayer(1, player => player.Game.Dragons.RemoveAll(dragon => dragon.Id == kind));
        AgreeUntil(() => isBack);
        _tourist.Settle();
    }

    /// <summary>
    /// Needs a cable that was told with PullAt where to give way. It waits until that has happened,
    /// plugs the cable in again and lets the game recover until the expected state is reached.
    /// </summary>
    private void Reconnect(Cable cable, Func<bool> isOver)
    {
        _tourist.Game.RunUntil(() => cable.IsPulled);
        cable.PlugIn();
        AgreeUntil(isOver);
    }

    /// <summary>
    /// Runs the game until the condition holds and presses the first usable button of an open error
    /// popup on the way. The press is part of the check itself, so it is repeated for every popup
    /// that comes up; with none open, nothing is pressed.
    /// </summary>
    private void AgreeUntil(Func<bool> isOver) => _tourist.Game.RunUntil(
        () =>
        {
            _tourist.FindAll<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.GetComponentsInChildren<Button>().Find(static button => button.Interactable)?.Click.Invoke();
            return isOver();
        },
        pace: 20);

    /// <summary>
    /// Settles first, so that no command is still under way, and then reads the server's roster.
    /// The Uids are sorted because the two sides may keep them in a different order. Agreement
    /// alone isn't enough, as both could have lost or doubled the same dragon, so the number is
    /// checked too.
    /// </summary>
    private void AssertRoster(int count)
    {
        _tourist.Settle();
        List<string> kept = [];
        _tourist.World.ChangePlayer(1, player => kept.AddRange(player.Game.Dragons.Select(dragon => dragon.Uid)));
        Assert.Equal(kept.Order(), Player.Dragons.AllDragonUids.Order());
        Assert.Equal(count, kept.Count);
    }
}
