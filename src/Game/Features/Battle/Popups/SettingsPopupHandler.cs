using Kelvar.Data;

namespace Kelvar;

/// <summary>The menu of a paused battle: a few settings, the rules of a great dragon, the way back into it, and the way out, which is its yes.</summary>
public sealed class SettingsPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string? ButtonLocalizationKey { get; set; }

    public bool ShowFleeButton { get; set; } = true;

    public DragonSpecies Alpha { get; set; } = DragonSpecies.Invalid;

    public string? AlphaId { get; set; }

    public override void OnShow()
    {
        PopupView.Title.Show("global_settings_title", null);
        PopupView.BasicSettings.ShowSettings();
        if (Alpha.IsAlphaSpecies())
        {
            PopupView.AlphaRule.Show(Alpha, AlphaId ?? "", showAlphaName: true);
        }

        ButtonsComponentBlock.ButtonDefinition goOn = new(() => Close(), "popup_continue_btn", ButtonColor: Swatches.Buttons.GetConfirmActive());
        if (ShowFleeButton)
        {
            PopupView.YesNoButtons.ShowButtons(goOn, new(OnConfirm, ButtonLocalizationKey, ButtonColor: Swatches.Buttons.GetDefault()));
        }
        else
        {
            PopupView.ConfirmationButton.ShowButton(goOn);
        }

        PopupView.Close.Show();
        base.OnShow();
    }
}
