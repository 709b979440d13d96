using Kelvar.Data;

namespace Kelvar;

/// <summary>The menu of a paused battle: a few settings, the rules of a great dragon, and the way out, which is its yes.</summary>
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

        if (ShowFleeButton)
        {
            PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonLocalizationKey, null, Swatches.Buttons.GetDefault()));
        }

        PopupView.Close.Show();
        base.OnShow();
    }
}
