/*
 * Puts a simulated player in front of buttons that cannot be used yet and checks the exact
 * sentence shown when one is tapped. The tests bring the player to the right state through the
 * real screens, then hand the button's name to TapAndRead, which taps by position and reads the
 * notification. The energy display is the exception, since its text appears in a panel of its own.
 * Each test creates and disposes its own Tourist, while the player data is reached through the
 * static Tourist.Player.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Game.Tests.Tutorials;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class GreyButtonTests
{
    [Fact]
    public void A_tab_with_a_lock_says_when_it_opens()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        tourist.OpenGuildHall();

        Assert.Equal("Guilds open at level 7. You are at level 2.", TapAndRead(tourist, "raidTab"));
    }

    [Fact]
    public void Nobody_defends_the_arena_with_an_empty_team_and_both_buttons_say_so()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.OpenArena();
        tourist.Tap("defense");
        tourist.WaitFor<EditDefenseTeamView>();
        // The cards are searched afresh on every round because a tap changes which of them are
        // selected. The loop ends when Find returns null, which means that the team is empty.
        while (tourist.FindAll<DragonSelection>().Single().GetComponentsInChildren<DragonCardUI>().Find(card => card.IsSelected) is { } member)
        {
            tourist.Tap(member);
            tourist.Settle();
        }

        Assert.Equal("Your team is empty. Tap a dragon below!", TapAndRead(tourist, "test"));
        // Both buttons give the same sentence, so without this pause the second reading could be
        // met by the first notification.
        tourist.Pass(5);
        Assert.Equal("Your team is empty. Tap a dragon below!", TapAndRead(tourist, "action"));
    }

    [Fact]
    public void An_empty_nest_that_has_to_wait_says_what_lets_more_of_them_hatch_at_once()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.EnterHatchery();
        while (Tourist.Player.CanWarmAnotherNest())
        {
            var busy = Tourist.Player.Hatchery.Slots.Count(static nest => nest.Rewards.Count > 0);
            tourist.Tap("nests/hatch");
            tourist.Tap("button");
            // The loop condition must see the new egg. Going on before the count of filled nests
            // has risen would judge the next round by the old state.
            tourist.Until(() => Tourist.Player.Hatchery.Slots.Count(static nest => nest.Rewards.Count > 0) > busy);
        }

        Assert.Equal("3 nests at once from Hatchery level 14.", TapAndRead(tourist, "nests/hatch"));
    }

    [Fact]
    public void In_the_first_lesson_closed_tabs_say_when_they_open_and_the_energy_what_it_is()
    {
        using var tourist = new Tourist(player: null);
        var pupil = TutorialWalks.Begin(tourist, Lessons.Basic);
        tourist.Until(() => IsOnMap(victories: 1));

        Assert.Equal("The arena opens at level 6. You are at level 1.", TapAndRead(tourist, "ZazAvadadBottomBar/arena"));
        Assert.Equal("Opens after 3 wins. You have 1.", TapAndRead(tourist, "ZazAvadadBottomBar/shop"));
        Assert.Equal("Opens after 3 wins. You have 1.", TapAndRead(tourist, "ZazAvadadTopBar/runes/more"));

        // The explanation of the energy is shown in ResourcePreviewPanel and not as a
        // notification, so TapAndRead would look in the wrong place.
        tourist.TapAt(Inspection.MiddleOf(tourist.FindAll("ZazAvadadBottomBar/contextualEnergy")[0].Transform));
        tourist.Pass(0.3f);
        Assert.Contains("You have 30 of 30", tourist.Read(nameof(ResourcePreviewPanel)), StringComparison.Ordinal);
        tourist.TapAt(Vector2.Zero);

        Tourist.Player.SetFeatureAvailability(new Dictionary<string, bool> { [nameof(Feature.Guild)] = false });
        Assert.Equal("Closed for repairs. Please come back later.", TapAndRead(tourist, "ZazAvadadBottomBar/guild"));

        // The way has led to the first draw and away again.
        tourist.Until(() => IsOnMap(victories: 2));
        // At two wins of three the shop no longer counts but speaks of the next win, while the
        // home tab still counts.
        Assert.Equal("Back after your next win!", TapAndRead(tourist, "ZazAvadadBottomBar/shop"));
        Assert.Equal("Opens after 3 wins. You have 2.", TapAndRead(tourist, "ZazAvadadBottomBar/home"));

        // The condition also drives the lesson: each check that fails lets the pupil act once, so
        // Until would wait in vain without it. Nodes count from 0, so two victories mean that node
        // 1 is won.
        bool IsOnMap(int victories)
        {
            var isOnMap = Tourist.Screen.CurrentView is RootExplorationView && tourist.FindAll(nameof(TutorialAdvice)).Count > 0
                && ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedNode(ExplorationMode.Normal, 1, 0, victories - 1, NodeState.BattleWon);
            if (!isOnMap)
            {
                pupil.Act();
            }

            return isOnMap;
        }
    }

    /// <summary>The usual tap waits for a button that can be used.</summary>
    private static string TapAndRead(Tourist tourist, string button)
    {
        // The screen has to be at rest first, because the position is taken once and tapped
        // blindly. An unknown button name fails at the index.
        tourist.Settle();
        tourist.TapAt(Inspection.MiddleOf(tourist.FindAll(button)[0].Transform));
        tourist.Pass(0.3f);
        return tourist.Read("FloatingNotification");
    }
}
