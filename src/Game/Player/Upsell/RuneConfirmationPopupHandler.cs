using OmbrelNet.Localization;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks before many runes are spent. The player can say that no more questions are wanted.</summary>
public sealed class RuneConfirmationPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _confirmed;

    public RuneConfirmationPopupHandler() => RebuildLayoutOnShow = true;

    public int RuneCost { get; set; }

    public Action? ButtonCallback { get; set; }

    public Action? CancelCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        _confirmed = false;
        PopupView.Title.ShowWithLocalization("popup_rune_confirmation_title");
        PopupView.Message.ShowWithLocalization("popup_rune_confirmation_description");
        var checkbox = PopupView.InfoBox.DoNotShowAgain;
        checkbox.Toggle.IsOn = false;
        checkbox.Text.SetLocalizedText("popup_rune_confirmation_donot");
        checkbox.Show();
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(
            OnConfirm,
            ButtonText: string.Format(LocalizationManager.GetLocalizedValue("popup_rune_confirmation_button"), RuneCost),
            ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButton.Interactable = true;
        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnClose()
    {
        if (!_confirmed)
        {
            CancelCallback?.Invoke();
        }
    }

    public void OnConfirm()
    {
        _confirmed = true;
        if (PopupView.InfoBox.DoNotShowAgain.Toggle.IsOn)
        {
            GameSettings.Settings.RuneConfirmationEnabled = false;
            GameSettings.Save();
        }

        Close();
        ButtonCallback?.Invoke();
    }
}
