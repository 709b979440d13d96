/*
 * Checks the queue of navigation operations and the stacks of views and popups it changes, using
 * small test screens instead of the game's own. Stand builds a stack from initials, a move is run
 * to its end with Finish, and the result is compared as a string of initials together with the
 * story that the screens record in TestScreen. That story and the number of frames a screen takes
 * to enter are static, so they are reset before they matter.
 */
using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Ui;

public sealed class NavigationTests : IDisposable
{
    /// <summary>
    /// The first letter of a type name identifies a screen in Stand, in Stack and in the stories,
    /// so no two names here may begin alike.
    /// </summary>
    private static readonly Type[] Screens = [typeof(ATestView), typeof(BTestView), typeof(CTestView), typeof(DTestView), typeof(SmallTestView)];

    /// <summary>
    /// Gives each screen a template that bears its type name and holds a canvas and the screen
    /// component. LostTestView gets none, which one test relies on to make an operation fail.
    /// </summary>
    private readonly TestNavigation _game = new(Screens.Select(screen =>
        (screen.Name, $"<template name=\"{screen.Name}\"><component type=\"Canvas\"/><component type=\"{screen.Name}\"/></template>")));

    /// <summary>
    /// The field is static and one test sets it to 5. The test class is constructed anew for each
    /// test, so this keeps that value from reaching the others.
    /// </summary>
    public NavigationTests() => TestScreen.FramesToEnter = 0;

    private KelvarNavigationManager Navigation => _game.Manager;

    /// <summary>The initials of the views, top first; those in lower case are hidden.</summary>
    private string Stack => string.Concat(Navigation.Model.ViewStack.Select(
        view => view.GameObject.Active ? view.GetType().Name[0] : char.ToLowerInvariant(view.GetType().Name[0])));

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// A row holds the stack before, the move, the stack after and the story. The stack before is
    /// written bottom first, the one after top first: "AB" and a move to C give "Cba", with C shown
    /// and the two below it hidden. An empty story means that no screen was told anything, as when
    /// a view already on the stack is added again.
    /// </summary>
    public static TheoryData<string, Func<KelvarNavigationManager, PromiseBase?>, string, string> Moves => new()
    {
        { "ABC", navigation => navigation.GoToView<ATestView>(), "A", "C leave, B gain, B leave, A gain, A top" },
        { "ABC", navigation => navigation.GoToView<CTestView>(), "Cba", "C top" },
        { "AB", navigation => navigation.GoToView<CTestView>(), "Cba", "C resolve, B lose, C enter" },
        { "ABC", navigation => navigation.AddView<ATestView>(), "Cba", "" },
        { "ABC", navigation => navigation.RemoveView<BTestView>(), "A", "C leave, B gain, B leave, A gain" },
        { "AB", navigation => navigation.RemoveTopView(), "A", "B leave, A gain" },
        { "", navigation => navigation.RemoveTopView(), "", "" },
        { "AS", navigation => navigation.RemoveTopView(), "A", "S leave, A gain" },
        { "AB", navigation => navigation.AddView<SmallTestView>(), "SBa", "S resolve, B lose, S enter" },
        { "ABC", navigation => navigation.GoToViewFrom<ATestView, BTestView>(), "Ba", "C leave, B gain, B top" },
        { "ABC", navigation => navigation.GoToViewFrom<ATestView, DTestView>(), "Da", "C leave, B gain, B leave, A gain, A top, D resolve, A lose, D enter" },
        { "ABC", navigation => navigation.GoToViewFrom<CTestView, DTestView>(), "Dcba", "D resolve, C lose, D enter" },
        { "C", navigation => navigation.GoToViewFrom<ATestView, BTestView>(), "Bac", "A resolve, C lose, A enter, B resolve, A lose, B enter" },
        { "ABC", navigation => navigation.ClearContext(), "", "C leave, B gain, B leave, A gain, A leave" },
    };

    [Theory]
    [MemberData(nameof(Moves), DisableDiscoveryEnumeration = true)]
    public void Moves_change_the_stack(string before, Func<KelvarNavigationManager, PromiseBase?> move, string after, string story)
    {
        Stand(before);

        _game.Finish(move(Navigation));

        Assert.Equal((after, story), (Stack, string.Join(", ", TestScreen.Story)));
    }

    [Fact]
    public void A_view_that_left_comes_back_without_being_made_anew()
    {
        Stand("AB");
        var view = Navigation.Model.GetView<BTestView>();
        _game.Finish(Navigation.RemoveTopView());
        // Drops what building and removing B has recorded, so that a "B resolve" found later could
        // only come from the second adding.
        TestScreen.Story.Clear();

        var operation = Navigation.AddView<BTestView>()!;
        _game.Finish(operation);

        Assert.Same(view, operation.Payload);
        Assert.DoesNotContain("B resolve", TestScreen.Story);
    }

    [Fact]
    public void Who_goes_back_twice_while_something_else_is_going_on_leaves_one_view()
    {
        Stand("ABC");
        // Keeps the queue busy for three frames, so that both removals are asked for while C is
        // still on top. Only C goes, and "ABC" ends as "Ba"; two separate removals would have left
        // "A".
        Navigation.PrimeAndQueue(WaitFrames(3), "", recursive: true, addFirst: true);

        Navigation.RemoveTopView();
        _game.Finish(Navigation.RemoveTopView());

        Assert.Equal("Ba", Stack);
    }

    [Fact]
    public void An_operation_that_goes_first_interrupts_the_running_one()
    {
        Stand("A");
        // With five frames to enter, B is still on its way when the urgent operation is queued in
        // front of it.
        TestScreen.FramesToEnter = 5;
        var slow = Navigation.AddView<BTestView>()!;

        var urgent = Navigation.PrimeAndQueue(WaitFrames(3), "", recursive: true, addFirst: true);
        _game.Finish(urgent);

        // The urgent operation is done while the slow one is not, so it didn't wait its turn.
        // Finishing the slow one then shows that it was held up and not cancelled.
        Assert.False(slow.IsDone);
        _game.Finish(slow);
        Assert.Equal("Ba", Stack);
    }

    [Fact]
    public void A_screen_that_comes_closes_the_popups_over_it_but_not_one_that_must_be_answered()
    {
        Stand("A");
        Navigation.ShowPopup<TestPopupHandler>(out var first);
        Navigation.ShowPopup<TestPopupHandler>(out var urgent);
        _game.Finish(Navigation.ShowPopup<TestPopupHandler>(out var last));
        // Set after the popups have been shown but before the screen changes, since the change is
        // what looks for popups to close.
        urgent.MayBackOut = false;

        _game.Finish(Navigation.GoToView<BTestView>());

        Assert.Equal((1, 0, 1), (first.TimesClosed, urgent.TimesClosed, last.TimesClosed));
        Assert.Same(urgent, Navigation.Model.CurrentPopup?.CurrentHandler);
        // With the stubborn popup closed by hand, the second half shows that going back to a view
        // already on the stack closes popups too.
        urgent.Close();
        Navigation.ShowPopup<TestPopupHandler>(out var onTheWayBack);
        _game.Finish(Navigation.GoToView<ATestView>());
        Assert.Equal(("A", 1, null), (Stack, onTheWayBack.TimesClosed, Navigation.Model.CurrentPopup));
    }

    [Fact]
    public void Failures_are_told_and_stop_nobody()
    {
        Stand("A");

        // Three operations fail in different ways: a view without a template, a view that isn't
        // loaded, and a routine that throws. They are queued without waiting, so B arriving
        // afterwards shows that the queue goes on past them.
        NavigationPromise[] failed =
            [Navigation.AddView<LostTestView>()!, Navigation.RemoveView<DTestView>(), Navigation.PrimeAndQueue(Break(), "", true, false)];
        _game.Finish(Navigation.AddView<BTestView>());

        string[] reasons = ["Null view for type <LostTestView>", "View of type <DTestView> is not currently loaded", "broken"];
        Assert.Equal(reasons, failed.Select(promise => promise.FailReason));
        // A type that is no view is turned down at once with null instead of a promise that fails
        // later. Together with the three failed promises this makes the four errors counted below.
        Assert.Null(Navigation.AddView(typeof(NavigationTests)));
        Assert.Equal("Ba", Stack);
        Assert.Equal(4, _game.TakeErrors().Count);
    }

    private static IEnumerator WaitFrames(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            yield return null;
        }
    }

    /// <summary>
    /// The first yield lets the operation get under way, so the exception comes from a later step
    /// and not from its start.
    /// </summary>
    private static IEnumerator Break()
    {
        yield return null;
        throw new InvalidOperationException("broken");
    }

    /// <summary>
    /// Adds the screens in the order of their initials, so the last one ends on top, and finishes
    /// each before the next. Clearing the story at the end leaves only what the tested move causes.
    /// </summary>
    private void Stand(string initials)
    {
        foreach (var initial in initials)
        {
            _game.Finish(Navigation.AddView(Screens.First(screen => screen.Name[0] == initial)));
        }

        TestScreen.Story.Clear();
    }

}
