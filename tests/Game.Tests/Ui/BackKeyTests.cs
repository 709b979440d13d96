/*
 * Checks what the Back key and a request to close the window do, depending on what is open. The
 * tests open popups and views through the navigation manager, let frames run, send keys or taps to
 * the stage, and read back whether a popup is displayed and whether the quit popup is open. xUnit
 * builds a new instance for each case, so a case gets its own TestNavigation and Dispose tears it
 * down afterwards. The last test leaves the stage aside and asks BackButtonModel directly for its
 * decision.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

public sealed class BackKeyTests : IDisposable
{
    private readonly TestNavigation _game = new(("AskingTestView", "<template name=\"AskingTestView\"><component type=\"Canvas\"/><component type=\"AskingTestView\"/></template>"));

    public BackKeyTests()
    {
        ApplicationFacade.RegisterModel<PlayerModel>();
        ApplicationFacade.RegisterModel<ExplorationModelV2>();
    }

    private KelvarNavigationManager Navigation => _game.Manager;

    /// <summary>
    /// False as well when the stage holds no QuitPopupHandler, since the pattern does not match
    /// null.
    /// </summary>
    private static bool AsksToQuit => Stage.Current.FindComponent<QuitPopupHandler>() is { IsOpen: true };

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_key_closes_what_is_on_top_once_it_can_have_been_read_and_asks_before_it_ends_the_game()
    {
        Navigation.ShowPopup<InfoPopupHandler>();
        _game.Stage.Run(frames: 30);

        // Thirty frames after opening, the key is still ignored. The thirty frames that this Press
        // runs are enough for the next one to close the popup.
        Press();
        Assert.Equal((true, false), (KelvarNavigationModel.IsPopupDisplayed(), AsksToQuit));

        Press();
        Assert.Equal((false, false), (KelvarNavigationModel.IsPopupDisplayed(), AsksToQuit));

        Press();
        Assert.True(AsksToQuit);

        Press();
        Assert.False(AsksToQuit);
    }

    [Fact]
    public void A_popup_that_must_be_answered_and_a_loading_screen_are_not_left_behind()
    {
        Navigation.ShowPopup<TestPopupHandler>(out var popup);
        popup.MayBackOut = false;
        _game.Stage.Run(frames: 30);
        Press();
        // The popup refuses to close, yet the key is not swallowed: the quit popup opens while the
        // other stays, so both values are true.
        Assert.Equal((true, true), (KelvarNavigationModel.IsPopupDisplayed(), AsksToQuit));

        _game.Stage.Tap("stay");
        popup.Close();
        Navigation.ShowLoadingScreen(true);
        _game.Stage.Run(frames: 30);
        Press();
        Assert.True(AsksToQuit);
    }

    [Fact]
    public void Who_wants_to_quit_and_then_stays_for_what_he_would_lose_keeps_his_back_key()
    {
        _game.Finish(Navigation.AddView<AskingTestView>());
        Navigation.ShowPopup<TestPopupHandler>(out var popup);
        popup.MayBackOut = false;
        _game.Stage.Run(frames: 30);
        Press();
        _game.Stage.Tap("quit");
        // Quitting first asks the view, whose pending question ends here with a refusal. The quit
        // popup must be gone by then, and the next press must be able to open it again.
        AskingTestView.Asked!.End(Hindrance.Declined);
        Assert.False(AsksToQuit);

        Press();
        Assert.True(AsksToQuit);
    }

    [Fact]
    public void A_message_is_answered_before_anything_behind_it()
    {
        _game.Finish(Navigation.ShowPopup<TestPopupHandler>());
        var message = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        message.Show(ErrorType.Mail);
        _game.Stage.Run(frames: 60);

        // The message takes the first press although it was opened outside the navigation manager;
        // the popup behind it needs a second one.
        Press();
        Assert.Equal((false, true), (message.IsOpen, KelvarNavigationModel.IsPopupDisplayed()));

        Press();
        Assert.False(KelvarNavigationModel.IsPopupDisplayed());
    }

    [Fact]
    public void The_window_closes_once_the_player_has_agreed_or_insists()
    {
        _game.Finish(Navigation.AddView<AskingTestView>());
        var stage = Stage.Current;

        stage.AskToClose();
        AskingTestView.Asked!.End(Hindrance.Declined);
        // Two more requests straight after the refusal do not close the window. After 25 seconds a
        // single one does, without a new answer from the view.
        stage.AskToClose();
        stage.AskToClose();
        Assert.False(stage.HasQuit);

        _game.Stage.Run(seconds: 25);
        stage.AskToClose();
        Assert.True(stage.HasQuit);
    }

    [Theory]
    [InlineData(typeof(ATestView), false, false, BackButtonAction.ExitView)]
    [InlineData(typeof(ATestView), false, true, BackButtonAction.ShowQuitPopup)]
    [InlineData(typeof(RootExplorationView), true, false, BackButtonAction.TransitionToHomeView)]
    [InlineData(typeof(TieredQuestView), false, false, BackButtonAction.GoToHomeView)]
    [InlineData(typeof(TieredQuestView), true, false, BackButtonAction.ExitView)]
    public void Some_screens_lead_home_and_a_tutorial_is_not_left(Type screen, bool isHomeKept, bool isInTutorial, BackButtonAction expected)
    {
        // TieredQuestView shows the effect of a loaded home view: without it the action is
        // GoToHomeView, with it ExitView.
        var model = new BackButtonModel
        {
            Parameters = new() { ActiveView = (NavigationView?)Activator.CreateInstance(screen), IsHomeViewLoaded = isHomeKept, TutorialActive = isInTutorial },
        };

        Assert.Equal(expected, model.GetAction());
    }

    /// <summary>A second press of a quick double press is dropped.</summary>
    private void Press()
    {
        // Both presses come before the next frame. If the second counted, one call could open the
        // quit popup and close it again.
        _game.Stage.Press(Key.Back);
        _game.Stage.Press(Key.Back);
        _game.Stage.Run(frames: 30);
    }
}
