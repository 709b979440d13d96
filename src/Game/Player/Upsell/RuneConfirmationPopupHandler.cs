namespace Kelvar;

/// <summary>Asks before many runes are spent. The player can say that no more questions are wanted.</summary>
public sealed class RuneConfirmationPopupHandler : RunePricePopupHandler
{
    public RuneConfirmationPopupHandler() => RebuildLayoutOnShow = true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_rune_confirmation_title");
        PopupView.Message.ShowWithLocalization("popup_rune_confirmation_description");
        var checkbox = PopupView.InfoBox.DoNotShowAgain;
        checkbox.Toggle.IsOn = false;
        checkbox.Text.SetLocalizedText("popup_rune_confirmation_donot");
        checkbox.Show();
        PopupView.InfoBox.Show();
        ShowPayButton("popup_rune_confirmation_button");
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
