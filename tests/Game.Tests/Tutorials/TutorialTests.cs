/*
 * Checks how a TutorialsModel picks the current tutorial and step from the states it is given.
 * Each test feeds states through UpdateTutorialStates, then activates steps and moves on with
 * GoToNextTutorialStep, asserting what the model answers in between. The constructor cuts Basic
 * and Arena down to short step lists, while Hatchery and Guilds keep the steps of the database.
 * xUnit builds a new instance for each test and each row of a theory, so the model starts empty
 * every time.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Tutorials;

/// <summary>Which tutorial and which step the player is at.</summary>
public sealed class TutorialTests : IDisposable
{
    private readonly ServedGame _served = new();

    public TutorialTests()
    {
        SetSteps("Basic", "a", "b", "c", "d");
        SetSteps("Arena", "Welcome", "ViewArena");
    }

    /// <summary>Not the game's own, which knows that its player is past them all.</summary>
    private TutorialsModel Tutorials { get; } = new();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void Steps_follow_each_other_and_then_the_next_tutorial_takes_over()
    {
        var wakings = 0;
        // Counts over both updates below: the second brings more states but must not wake the
        // tutorials again.
        ApplicationFacade.GetEventBus<TutorialsEventBus>().ActivateTutorialEvents.Connect(() => wakings++);
        Tutorials.UpdateTutorialStates([State("Basic", "a")]);
        Tutorials.UpdateTutorialStates([State("Hatchery", "gone"), State("Basic", "a"), State("Arena", "Welcome")]);
        Assert.Equal(1, wakings);

        // A step counts for one step longer, except the very first.
        foreach (var (at, reached) in new[] { ("a", "a"), ("b", "ab"), ("bc", "abc"), ("cd", "abcd") })
        {
            // At c, for instance, IsAtStep holds for b and c and IsAtStepOrAfter for a, b and c;
            // at b, a no longer counts.
            Assert.Equal((at, reached), (StepsWhere(Tutorials.IsAtStep), StepsWhere(Tutorials.IsAtStepOrAfter)));
            Assert.False(Tutorials.CanEndCurrentTutorialStep());
            // The elements are evaluated from left to right, so the second call finds the step
            // already active and is refused.
            Assert.Equal([true, false], [Tutorials.ActivateCurrentTutorialStep(), Tutorials.ActivateCurrentTutorialStep()]);
            Assert.True(Tutorials.CanEndCurrentTutorialStep() && Tutorials.IsCurrentStepEndedByUserInput() && Tutorials.IsInTutorialView());
            // True even at d, the last step, because Arena is waiting to take over.
            Assert.True(Tutorials.GoToNextTutorialStep());
        }

        Assert.True(Tutorials.IsInArenaTutorial() && Tutorials.CheckpointStepNotActivatedYet);

        // The x is a step that Basic doesn't have, so it must never turn up in the result.
        static string StepsWhere(Func<string, string, bool> holds) => string.Concat("abcdx".Where(step => holds("Basic", step.ToString())));
    }

    [Fact]
    public void A_check_point_is_shown_once_more_after_a_reset_and_the_last_step_ends_the_tutorial()
    {
        var state = State("Basic", "d");
        state.CurrentStepState = TutorialStepState.Active;
        Tutorials.UpdateTutorialStates([state]);
        Assert.False(Tutorials.ActivateCurrentTutorialStep());

        // Lets a step that is already active be activated once more; the second call is refused
        // again.
        Tutorials.TutorialProgressWasReset = true;

        Assert.Equal([true, false], [Tutorials.ActivateCurrentTutorialStep(), Tutorials.ActivateCurrentTutorialStep()]);
        // GoToNextTutorialStep runs first and returns false, since no other tutorial waits; the
        // other two then see the state after the end.
        Assert.False(Tutorials.GoToNextTutorialStep() || Tutorials.IsTutorialActive() || Tutorials.IsInTutorialView());
    }

    [Fact]
    public void A_lesson_that_waits_for_the_player_lets_others_pass_and_begins_when_he_comes_unless_another_leads_him()
    {
        Tutorials.UpdateTutorialStates([State("Hatchery", "TapNest")]);
        Assert.True(Tutorials.IsTutorialDue() && !Tutorials.IsTutorialActive());

        Tutorials.UpdateTutorialStates([State("Hatchery", "TapNest"), State("Arena", "Welcome")]);
        Assert.True(Tutorials.ActivateCurrentTutorialStep());
        // Arena's step is active by now, so the visit changes nothing.
        Tutorials.Visit(TutorialView.Hatchery);
        Assert.True(Tutorials.IsInArenaTutorial());

        // New states whose steps aren't activated, so this time the visit hands the lead to
        // Hatchery.
        Tutorials.UpdateTutorialStates([State("Hatchery", "TapNest"), State("Arena", "Welcome")]);
        Tutorials.Visit(TutorialView.Hatchery);
        Assert.True(Tutorials.IsInHatcheryTutorial() && Tutorials.ActivateCurrentTutorialStep());

        while (Tutorials.IsInHatcheryTutorial())
        {
            Assert.True(Tutorials.GoToNextTutorialStep());
        }

        Assert.True(Tutorials.IsInArenaTutorial());
    }

    [Theory]
    [InlineData(TutorialOverallState.Started, "Welcome", false, true)]
    [InlineData(TutorialOverallState.Started, "ViewArena", true, true)]
    [InlineData(TutorialOverallState.Done, "Welcome", true, false)]
    public void Arena_and_guilds_remember_their_tutorials(TutorialOverallState overall, string step, bool isArenaUnlocked, bool areGuildsDue)
    {
        Receive(State("Arena", step, overall), State("Guilds", "", overall == TutorialOverallState.Done ? overall : TutorialOverallState.NotStarted));
        // An update without any states must leave both answers as they were.
        Receive();

        Assert.Equal((isArenaUnlocked, areGuildsDue), (Tutorials.IsArenaUnlocked(), Tutorials.IsInGuildTutorial()));

        void Receive(params TutorialState[] states)
        {
            Tutorials.UpdateTutorialStates(states);
            Tutorials.UpdateGuildTutorial();
            Tutorials.UpdateArenaTutorial();
        }
    }

    private static TutorialState State(string id, string step, TutorialOverallState overall = TutorialOverallState.Started) =>
        new() { TutorialId = id, CurrentStepId = step, OverallState = overall };

    /// <summary>
    /// Replaces the list in the database itself, and throws for an id it doesn't know. The view and
    /// end trigger are what the first test's checks on an activated step build on.
    /// </summary>
    private static void SetSteps(string id, params string[] steps) => TutorialsDatabase.Get().GetTutorialById(id)!.TutorialSteps =
    [
        .. steps.Select(step => new TutorialStepInfo
        {
            Id = step,
            StepView = TutorialView.Home,
            EndTrigger = new() { Type = TutorialEndTriggerType.ClickButton },
        }),
    ];
}
