using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks a question. Backing out answers nothing.</summary>
public sealed class YesNoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ConfirmButtonLocalizationKey { get; set; }

    public string? ConfirmButtonText { get; set; }

    public string? CancelButtonLocalizationKey { get; set; }

    public string? CancelButtonText { get; set; }

    public Action? ConfirmCallback { get; set; }

    public Action? CancelCallback { get; set; }

    /// <summary>For those who have to know that no answer will come.</summary>
    public Action? DismissCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        PopupView.Splitter.Show();
        PopupView.Message.Show(MessageLocalizationKey, MessageText);
        PopupView.YesNoButtons.ShowButtons(
            new(OnConfirm, ConfirmButtonLocalizationKey, ConfirmButtonText),
            new(OnCancel, CancelButtonLocalizationKey, CancelButtonText));
        base.OnShow();
    }

    public override void OnClose() => DismissCallback?.Invoke();

    public void OnConfirm() => Answer(ConfirmCallback);

    public void OnCancel() => Answer(CancelCallback);

    /// <summary>Two quick taps on both buttons give one answer.</summary>
    private void Answer(Action? callback)
    {
        if (Close() != null)
        {
            DismissCallback = null;
            callback?.Invoke();
        }
    }
}
