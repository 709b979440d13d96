/*
 * Checks how popups stack, close, blur the screen behind them and answer questions, on a bare
 * navigation fixture. ShowPopup hands out the handler at once while the popup itself comes in over
 * later frames, so a test can set the handler up, close it or make it fail before Settle lets the
 * frames run. Show does this for the plain case and returns a settled popup. Results are read from
 * the popup stack, from the handlers' counters and from whether the blur object is active.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

public sealed class PopupTests : IDisposable
{
    private readonly TestNavigation _game = new();

    private KelvarNavigationManager Navigation => _game.Manager;

    /// <summary>
    /// The names from the bottom popup to the top one, so opening A, B and C gives "ABC". The cast
    /// limits it to moments when the open popups are TestPopupHandlers.
    /// </summary>
    private string Open => string.Concat(Navigation.Model.PopupStack.Select(popup => ((TestPopupHandler)popup.CurrentHandler!).Name));

    private IEnumerable<string> Titles => Navigation.Model.PopupRoot!.GameObject.GetComponentsInChildren<TitleComponentBlock>()
        .Select(title => title.GetComponentInChildren<Label>()!.Text);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Popups_stack_and_close_in_any_order()
    {
        var (a, b, c) = (Show("A"), Show("B"), Show("C"));
        Assert.Equal("ABC", Open);
        Assert.Equal(["A", "B", "C"], Titles);

        b.Close();
        _game.Settle();
        Assert.Equal("AC", Open);

        a.Close();
        // The second call is deliberate: closing twice before anything has settled must count
        // once, as TimesClosed shows below.
        a.Close();
        _game.Settle();
        Assert.Equal("C", Open);
        Assert.Equal((1, 1, 0), (a.TimesClosed, b.TimesClosed, c.TimesClosed));
        Assert.Equal(["C"], Titles);
    }

    [Fact]
    public void A_handler_closes_its_own_showing_and_no_other()
    {
        var old = Show("A");
        old.Close();
        _game.Settle();
        Navigation.ShowPopup<TestPopupHandler>(out var hasty);
        Navigation.ShowPopup<TestPopupHandler>(out _);
        // Closed before a frame has run, so it goes before it has come in. Of the two popups just
        // asked for, the other one has to remain.
        hasty.Close();
        _game.Settle();

        // The first handler's showing ended long ago. Closing it once more must not take away the
        // popup that is open now, although it is of the same type.
        old.Close();
        _game.Settle();

        Assert.Single(Navigation.Model.PopupStack);
    }

    [Fact]
    public void Back_closes_the_top_popup_only_if_that_lets_it()
    {
        Show("A");
        // Refusing to be backed out of holds for the top popup, and A below isn't closed in its
        // place.
        Show("B").MayBackOut = false;
        Navigation.BackOut();
        _game.Settle();
        Assert.Equal("AB", Open);

        ((TestPopupHandler)Navigation.Model.CurrentPopup!.CurrentHandler!).MayBackOut = true;
        _game.Stage.Run(frames: 60);
        _game.Stage.Press(Key.Back);
        _game.Settle();
        Assert.Equal("A", Open);
    }

    [Fact]
    public void A_tap_beside_it_closes_a_popup_that_only_tells_something_or_has_a_cross()
    {
        Show("A");
        _game.Stage.Run(frames: 60);
        // The middle of the screen lies on the popup, so this tap leaves it open, while the one
        // 950 above the middle falls beside it.
        TapAt(new(0, 0));
        Assert.Equal("A", Open);
        TapAt(new(0, 950));
        Assert.Equal("", Open);

        var answers = new List<string>();
        foreach (var hasCross in new[] { true, false })
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var question);
            question.ShowClose = hasCross;
            question.Question.Then(() => answers.Add("yes")).Otherwise(() => answers.Add("no"));
            _game.Settle();
            _game.Stage.Run(frames: 60);
            TapAt(new(0, 950));
            // With a cross, the tap beside the popup closes it and counts as "no". Without one the
            // question stays open and unanswered, so a single "no" is heard over both rounds.
            Assert.Equal(hasCross ? null : question, Navigation.Model.CurrentPopup?.CurrentHandler);
        }

        Assert.Equal(["no"], answers);
    }

    [Fact]
    public void The_screen_is_blurred_while_the_top_popup_or_an_error_wants_it()
    {
        Show("A");
        Assert.True(IsBlurred());

        // This popup wants no blur, so the blur goes although A, which wants it, is still open
        // below. The error brings it back, and once both are closed A is on top again and keeps
        // it.
        Navigation.ShowPopup<ClearTestPopupHandler>(out var clear);
        _game.Settle();
        Assert.False(IsBlurred());

        var error = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        error.Show(Kelvar.Data.ErrorType.Unknown);
        _game.Settle();
        Assert.True(IsBlurred());

        error.ClosePopup();
        clear.Close();
        _game.Settle();
        Assert.True(IsBlurred());

        Navigation.BackOut();
        _game.Settle();
        Assert.False(IsBlurred());
    }

    [Fact]
    public void The_blur_stays_from_one_popup_to_the_next_and_goes_with_the_last()
    {
        var blur = Navigation.Model.PopupBlur!.GetComponent<CanvasGroup>()!;
        Show("A").Close();
        Navigation.ShowPopup<TestPopupHandler>(out var next);
        // Looks at the blur after each frame, since a flicker between the two popups would be gone
        // by the time things have settled.
        for (var frame = 0; frame < 60; frame++)
        {
            _game.Stage.Run(frames: 1);
            Assert.Equal((1, true), (blur.Alpha, blur.CatchesPointer));
        }

        next.Close();
        _game.Stage.Run(frames: 15);
        Assert.False(IsBlurred());
    }

    [Fact]
    public void A_popup_that_breaks_down_stands_in_nobody_s_way()
    {
        var operation = Navigation.ShowPopup<TestPopupHandler>(out var broken);
        // Set after ShowPopup has returned, yet in time, because the popup is only brought in by
        // the frames that Settle runs.
        broken.BreaksDown = true;
        _game.Settle();

        Assert.NotNull(operation.FailReason);
        Show("A");
        Assert.Equal("A", Open);
        Assert.Single(_game.TakeErrors());
    }

    [Fact]
    public void A_popup_that_never_came_in_has_no_way_out_to_wait_for()
    {
        Navigation.ShowPopup<TestPopupHandler>(out var hasty);
        hasty.Close();
        Navigation.ShowPopup<TestPopupHandler>(out var broken);
        broken.BreaksDown = true;

        _game.Stage.Run(frames: 20);

        // Neither popup came in: one was closed beforehand and the other broke down. An operation
        // still waiting for either to leave would be left in the queue. Only the breakdown counts
        // as an error.
        Assert.Empty(Navigation.Model.NavigationQueue);
        Assert.Single(_game.TakeErrors());
    }

    [Fact]
    public void Confirming_and_closing_each_give_one_answer()
    {
        var heard = new List<string>();
        foreach (var button in (string[])["button", "CloseBlock"])
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            popup.ShowClose = true;
            popup.Question.Then(() => heard.Add("yes")).Otherwise(() => heard.Add("no"));
            _game.Settle();
            _game.Stage.Tap(button);
            // Presses again without letting the popup settle, so the second press comes while the
            // first is still being dealt with. It must not add another answer.
            _game.Stage.Hands.PressButton();
            _game.Stage.Hands.ReleaseButton();
            _game.Settle();
        }

        Assert.Equal(["yes", "no"], heard);
    }

    private void TapAt(Vector2 place)
    {
        _game.Stage.Hands.MoveTo(place);
        _game.Stage.Hands.PressButton();
        // A step between press and release lets the stage see the button held down before it is
        // let go.
        _game.Stage.Run();
        _game.Stage.Hands.ReleaseButton();
        _game.Settle();
    }

    private bool IsBlurred() => Navigation.Model.PopupBlur!.GameObject.Active;

    private TestPopupHandler Show(string name)
    {
        Navigation.ShowPopup<TestPopupHandler>(out var handler);
        // The name is given before the popup settles, so that it is there when the title is filled
        // in.
        handler.Name = name;
        _game.Settle();
        return handler;
    }
}
