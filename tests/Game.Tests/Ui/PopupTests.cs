using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

public sealed class PopupTests : IDisposable
{
    private readonly TestGame _game = new();

    public PopupTests() => _game.StartWithViews();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static string Open => string.Concat(Navigation.Model.PopupStack.Select(popup => ((TestPopupHandler)popup.CurrentHandler!).Name));

    private static IEnumerable<string> Titles => Navigation.Model.PopupRoot!.GameObject.GetComponentsInChildren<TitleComponentBlock>()
        .Select(title => title.GetComponentInChildren<Label>()!.Text);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Popups_stack_and_close_in_any_order()
    {
        var (a, b, c) = (Show("A"), Show("B"), Show("C"));
        Assert.Equal("ABC", Open);
        Assert.Equal(["A", "B", "C"], Titles);

        b.Close();
        Settle();
        Assert.Equal("AC", Open);

        a.Close();
        a.Close();
        Settle();
        Assert.Equal("C", Open);
        Assert.Equal((1, 1, 0), (a.TimesClosed, b.TimesClosed, c.TimesClosed));
        Assert.Equal(["C"], Titles);
    }

    [Fact]
    public void A_handler_closes_its_own_showing_and_no_other()
    {
        var old = Show("A");
        old.Close();
        Settle();
        Navigation.ShowPopup<TestPopupHandler>(out var hasty);
        Navigation.ShowPopup<TestPopupHandler>(out _);
        hasty.Close();
        Settle();

        old.Close();
        Settle();

        Assert.Single(Navigation.Model.PopupStack);
    }

    [Fact]
    public void Back_closes_the_top_popup_only_if_that_lets_it()
    {
        Show("A");
        Show("B").MayBackOut = false;
        Navigation.BackOut();
        Settle();
        Assert.Equal("AB", Open);

        ((TestPopupHandler)Navigation.Model.CurrentPopup!.CurrentHandler!).MayBackOut = true;
        _game.Stage.Press(Key.Back);
        Settle();
        Assert.Equal("A", Open);
    }

    [Fact]
    public void The_screen_is_blurred_while_the_top_popup_or_an_error_wants_it()
    {
        Show("A");
        Assert.True(IsBlurred());

        Navigation.ShowPopup<ClearTestPopupHandler>(out var clear);
        Settle();
        Assert.False(IsBlurred());

        var error = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        error.Show(Kelvar.Data.ErrorType.Unknown);
        Settle();
        Assert.True(IsBlurred());

        error.ClosePopup();
        clear.Close();
        Settle();
        Assert.True(IsBlurred());

        Navigation.BackOut();
        Settle();
        Assert.False(IsBlurred());
    }

    [Fact]
    public void A_popup_that_breaks_down_stands_in_nobody_s_way()
    {
        var operation = Navigation.ShowPopup<TestPopupHandler>(out var broken);
        broken.BreaksDown = true;
        Settle();

        Assert.NotNull(operation.FailReason);
        Show("A");
        Assert.Equal("A", Open);
        Assert.Single(_game.TakeErrors());
    }

    [Fact]
    public void Confirming_and_closing_run_one_callback_each()
    {
        var heard = new List<string>();
        foreach (var button in (string[])["button", "CloseBlock"])
        {
            Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.ButtonCallback, popup.CloseCallback, popup.ShowClose) = (() => heard.Add("yes"), () => heard.Add("no"), true);
            Settle();
            _game.Stage.Tap(button);
            _game.Stage.Stage.Input.PressPointer();
            _game.Stage.Stage.Input.ReleasePointer();
            Settle();
        }

        Assert.Equal(["yes", "no"], heard);
    }

    private static bool IsBlurred() => Navigation.Model.PopupBlur!.GameObject.Active;

    private TestPopupHandler Show(string name)
    {
        Navigation.ShowPopup<TestPopupHandler>(out var handler);
        handler.Name = name;
        Settle();
        return handler;
    }

    /// <summary>Lets all operations and animations come to their end.</summary>
    private void Settle()
    {
        _game.RunUntil(() => Navigation.Model.NavigationQueue.Count == 0);
        _game.Stage.Run(frames: 30);
    }
}
