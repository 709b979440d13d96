using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Asks before many runes are spent. The player can say that no more questions are wanted.</summary>
public sealed class RuneConfirmationPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public RuneConfirmationPopupHandler() => RebuildLayoutOnShow = true;

    public int RuneCost { get; set; }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_rune_confirmation_title");
        PopupView.Message.ShowWithLocalization("popup_rune_confirmation_description");
        var checkbox = PopupView.InfoBox.DoNotShowAgain;
        checkbox.Toggle.IsOn = false;
        checkbox.Text.SetLocalizedText("popup_rune_confirmation_donot");
        checkbox.Show();
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(
            OnConfirm,
            ButtonText: Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_rune_confirmation_button"), RuneCost),
            ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButton.Interactable = true;
        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnConfirm()
    {
        if (!IsDismissed && PopupView.InfoBox.DoNotShowAgain.Toggle.IsOn)
        {
            GameSettings.Settings.RuneConfirmationEnabled = false;
            GameSettings.Save();
        }

        base.OnConfirm();
    }
}
