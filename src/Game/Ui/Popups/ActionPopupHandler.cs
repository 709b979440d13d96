using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Runs something that takes a while, and lets the player go on once its outcome is there to read.</summary>
public sealed class ActionPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string? MessageKey { get; set; }

    /// <summary>Shown while there is no key.</summary>
    public string? Message { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    /// <summary>What to run. It calls back on the main thread with the key of the message that tells its outcome.</summary>
    public Action<Action<string>>? Action { get; set; }

    public Action? CloseCallback { get; set; }

    public override bool CanBackOut => true;

    public override bool ClosesByTapBeside => false;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("global_error_generic_title");
        PopupView.Splitter.Show();
        PopupView.Message.Show(MessageKey, Message);
        PopupView.Spinner.Show();
        var button = PopupView.ConfirmationButton;
        button.ShowButton(new(OnConfirm, ButtonLocalizationKey, ButtonText));
        button.Interactable = false;
        base.OnShow();
        Action?.Invoke(OnDone);
    }

    public override void OnClose() => CloseCallback?.Invoke();

    /// <summary>A player who didn't wait sees other popups by now.</summary>
    public void OnDone(string newMessageKey)
    {
        if (PopupView.CurrentHandler != this)
        {
            return;
        }

        MessageKey = newMessageKey;
        PopupView.Message.ShowWithLocalization(newMessageKey);
        PopupView.Spinner.HideAndReset();
        PopupView.ConfirmationButton.Interactable = true;
    }

    public void OnConfirm() => Close();
}
