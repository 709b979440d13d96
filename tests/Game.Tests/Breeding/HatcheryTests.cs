/*
 * Checks what the hatchery shows: its nests, their buttons and texts, and what stands in the way
 * of its upgrade. A test first lets the tourist arrive, then changes the kept player, and only
 * then opens the view or popup, because the screen is expected to be drawn from the changed state.
 * What is shown is found by the names or types of objects on the stage and compared as text,
 * picture or place.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Tutorials;
using Kelvar.LocalServices.Features;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Breeding;

public sealed class HatcheryTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// The nest has to hold an egg before the wallet is emptied: the button for another egg is then
    /// there, but without a badge, and a tap on it opens a question.
    /// </summary>
    [Fact]
    public void A_nest_without_another_egg_to_put_in_promises_none_and_says_where_eggs_are()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            player.Wallet[ResourceType.Egg] = 0;
        });
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        Assert.Empty(_tourist.FindAll("moreBadge"));

        _tourist.Settle();
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("add").Single().Transform));
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
    }

    [Fact]
    public void An_egg_hatches_in_the_nest_in_which_it_has_lain()
    {
        _tourist.Arrive();
        _tourist.Change(static player =>
        {
            var nest = player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!;
            player.Nests.AddEgg(nest);
            // A whole day is taken off the wait, so the egg is ready when the hatchery opens and
            // the scene plays without a tap.
            player.Nests.Shorten(nest, TimeModel.DaysToMsLong);
        });
        HatcheryView.Visit();
        _tourist.Until(() => _tourist.FindAll<HatchingScene>().Count > 0);
        Assert.Equal(Sprites.Get("nursery/nests/common_front"), _tourist.FindAll<HatchingScene>()[0].GetComponentsInChildren<Picture>(includeInactive: true)
            .Find(static picture => picture.GameObject.Name == "front")!.Art);
    }

    /// <summary>There most eggs are hatched.</summary>
    [Fact]
    public void The_first_nest_stays_in_sight_while_a_new_one_is_shown()
    {
        _tourist.Arrive();
        // NewUpgrade brings up the summary popup, and confirming it is what lets the list move to
        // the new nest.
        _tourist.Change(static player => player.Village.SetLevel(BuildingType.Hatchery, 4).NewUpgrade = true);
        HatcheryView.Visit();
        _tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>().OnConfirm();
        _tourist.Settle();

        var list = _tourist.FindAll("scroll").Single().GetComponent<ScrollView>()!.Viewport;
        var slots = _tourist.FindAll<HatchingSlot>();
        // A slot whose middle is no farther from the middle of the list than half the difference
        // of their heights is wholly in sight. With a list of 900 and a slot of 300 that is 300,
        // and 30 more are tolerated.
        Assert.All([slots[0], slots[3]], slot => Assert.InRange(
            Math.Abs(Inspection.MiddleOf(slot.Transform).Y - Inspection.MiddleOf(list).Y), 0, (list.Size.Y - slot.Transform.Size.Y) / 2 + 30));
    }

    /// <summary>It begins only when the player is there, with the nests already drawn.</summary>
    [Fact]
    public void The_egg_of_the_first_lesson_has_no_price()
    {
        TutorialWalks.Begin(_tourist, Lessons.Hatchery);
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.Until(ApplicationFacade.GetModel<TutorialsModel>().IsInHatcheryTutorial);
        _tourist.Settle();

        Assert.NotEmpty(_tourist.FindAll("HatchingSlot/hatch"));
        Assert.Empty(_tourist.FindAll("HatchingSlot/price"));
    }

    /// <summary>
    /// A busy builder is named before an egg in the way, as the third row has both. At level 14 the
    /// player's level 21 is one short of the 22 that is asked for, and at 15 there is nothing left
    /// to build; in both rows the button itself says so and the note is gone.
    /// </summary>
    [Theory]
    [InlineData(false, false, "")]
    [InlineData(false, true, "Empty all")]
    [InlineData(true, true, "Builder free")]
    [InlineData(true, true, "", 14, "Upgrade<br><size=34><sprite=10> From player level 22</size>")]
    [InlineData(true, true, "", 15, "Top level")]
    public void Beside_the_upgrade_stands_what_keeps_the_builder_from_it(bool isBuildingElsewhere, bool hasEgg, string obstacle, int? level = null, string button = "Upgrade")
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            if (isBuildingElsewhere)
            {
                player.Village.StartUpgrade(BuildingType.Fishery);
            }

            if (level is { } reached)
            {
                player.Village.SetLevel(BuildingType.Hatchery, reached);
                player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(21);
            }

            if (hasEgg)
            {
                player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            }
        });
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();

        Assert.StartsWith(obstacle, _tourist.FindAll("obstacle") is [var note] ? note.GetComponent<Label>()!.Text : "");
        Assert.Equal(obstacle != "", _tourist.FindAll("obstacle").Count == 1);
        Assert.Equal(button, _tourist.Read("action/label"));
    }

    /// <summary>
    /// The green nest wants two eggs, so with one in the wallet one is missing. With both there,
    /// the text turns to what has to wait: the upgrade, and at hatchery level 2 the other nests
    /// too.
    /// </summary>
    [Theory]
    [InlineData(0, "2 eggs are missing")]
    [InlineData(1, "1 egg is missing")]
    [InlineData(2, "can't be upgraded")]
    [InlineData(2, "Other nests and the upgrade wait", 2)]
    public void Who_chooses_a_nest_reads_what_is_missing_or_what_has_to_wait_for_it(int eggs, string text, int level = 5)
    {
        _tourist.Arrive();
        _tourist.Change(player =>
        {
            player.Village.SetLevel(BuildingType.Hatchery, level);
            // With coins in plenty, no price can get in the way of the text about eggs.
            player.Wallet[ResourceType.Coin] = int.MaxValue;
            player.Wallet[ResourceType.Egg] = eggs;
        });
        HatcheryView.Visit();
        _tourist.WaitFor<HatcheryView>();
        _tourist.FindAll<HatchingSlot>().Find(static slot => slot.Data.HatchType == HatchSlotType.Green)!.ShowHatchConfirm();
        _tourist.WaitForPopup<HatchingPopupHandler>();

        Assert.Contains(text, Village.VillageGame.Read(_tourist.FindAll<GenericPopupView>()[0].GameObject));
    }

    [Fact]
    public void The_upgrade_says_how_long_the_eggs_in_its_way_need()
    {
        _tourist.Arrive();
        _tourist.Change(static player => player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Green)!.Guid!));
        BuildingUtil.ShowUpgradePopup(BuildingType.Hatchery, null);
        _tourist.WaitForPopup<BuildingUpgradePopupHandler>();

        // The wait runs on between laying and reading, so 14 minutes are as good as 15.
        Assert.Matches("another 1[45]m", Village.VillageGame.Read(_tourist.FindAll<GenericPopupView>()[0].GameObject));
    }
}
