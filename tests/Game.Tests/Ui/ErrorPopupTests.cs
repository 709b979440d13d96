/*
 * Checks how errors reach the player and what is run again afterwards. ErrorPopupPool hands out
 * popups and takes them back, NetworkUtil.ShowError joins errors of the same type in one open
 * popup, and HandleErrorWithRetry holds a retry back until a login is complete. The tests read the
 * labels, close the popups or raise the login events, and count the callbacks that ran.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework.Implementation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class ErrorPopupTests : IDisposable
{
    private readonly TestNavigation _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(ErrorType.DisconnectionSocket, null, "The wind has blown you off course. Let's fly back.", "Error 32", true)]
    [InlineData(ErrorType.LoginPermanentBan, null, "This account may not enter because it broke the rules of the village.", "Error 8", false)]
    [InlineData(ErrorType.Unknown, "Own words", "Own words", null, true)]
    [InlineData(ErrorType.DisconnectionOnlineOptionsRebootstrap, null, "The village has changed. The game starts anew to show it.", null, true)]
    public void An_error_says_what_happened_and_offers_a_way_out(ErrorType error, string? ownWords, string message, string? code, bool canClose)
    {
        var closed = 0;
        var popup = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        popup.Show(error, () => closed++, ownWords);
        _game.Stage.Run(frames: 30);

        var texts = popup.GetComponentsInChildren<Label>().Select(label => label.Text).ToList();
        Assert.Contains(message, texts);
        // Find returns null when no label begins with Error, which is what the cases without a
        // code expect.
        Assert.Equal(code, texts.Find(text => text.StartsWith("Error", StringComparison.Ordinal)));
        // A permanent ban offers no confirmation button, yet ClosePopup still works on it below.
        Assert.Equal(canClose, popup.GetComponentInChildren<ConfirmationButtonBlock>() != null);

        popup.ClosePopup();
        // Closing twice must run the callback once.
        popup.ClosePopup();
        _game.Stage.Run(frames: 30);
        Assert.Equal((1, false), (closed, popup.GameObject.Active));
        // The closed popup has gone back to the pool and is the next to be handed out.
        Assert.Same(popup, ApplicationFacade.GetResource<ErrorPopupPool>().Get());
    }

    [Fact]
    public void What_has_failed_twice_for_the_same_reason_is_told_once()
    {
        var (retries, pool) = (0, ApplicationFacade.GetResource<ErrorPopupPool>());
        NetworkUtil.ShowError(new BackendError(ErrorType.Mail, ""), () => retries += 1);
        NetworkUtil.ShowError(new BackendError(ErrorType.Unknown, ""), null);
        // Joins the Mail popup that is already open, so two popups stand for three errors. The
        // steps of 1 and 10 tell the retries apart: a sum of 11 means that both ran once.
        NetworkUtil.ShowError(new BackendError(ErrorType.Mail, ""), () => retries += 10);
        Assert.Equal(2, CorePopup.OpenCount);

        // ToList takes a copy first, because closing a popup changes which ones are open while the
        // loop runs.
        foreach (var popup in CorePopup.AllOpen.OfType<ErrorPopupHandler>().ToList())
        {
            popup.ClosePopup();
        }

        Assert.Equal((11, 0), (retries, CorePopup.OpenCount));
        // Joining ends when the popup closes, so the same error type opens one again.
        pool.Show(ErrorType.Mail);
        Assert.Equal(1, CorePopup.OpenCount);
    }

    [Theory]
    [InlineData("The harbour is open again at noon.", "The harbour is open again at noon.")]
    [InlineData(null, "The builders are at work. Please come back a little later.")]
    public void Closed_services_say_themselves_why(string? reason, string message)
    {
        // Puts the reason where the popup looks for it; with a null message the popup falls back
        // to its own text.
        _game.Services[typeof(StatusInfo)] = new StatusInfo(new DisabledServices()) { Info = new StatusStruct { Message = reason } };
        var popup = ApplicationFacade.GetResource<ErrorPopupPool>().Get();
        popup.Show(ErrorType.StatusOffline);

        Assert.Contains(message, popup.GetComponentsInChildren<Label>().Select(static label => label.Text));
    }

    [Fact]
    public void A_request_that_failed_offline_is_repeated_once_after_the_next_login()
    {
        var retries = 0;
        NetworkUtil.HandleErrorWithRetry(new BackendError(ErrorType.Unknown, ""), () => retries++, inBootstrap: false);
        var login = ApplicationFacade.GetEventBus<LoginEventBus>();

        login.LoginSuccess.Invoke();
        // LoginSuccess comes too early. The first PostLoginSuccess runs the retry and uses it up,
        // so the second leaves the count at 1.
        Assert.Equal(0, retries);
        login.PostLoginSuccess.Invoke();
        login.PostLoginSuccess.Invoke();
        Assert.Equal(1, retries);
    }
}
