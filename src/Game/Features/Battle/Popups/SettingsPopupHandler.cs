using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The menu of a paused battle: a few settings, the rules of a great dragon, and the way out.</summary>
public sealed class SettingsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _flee;

    public string? ButtonLocalizationKey { get; set; }

    public bool ShowFleeButton { get; set; } = true;

    public Action? FleeButtonCallback { get; set; }

    /// <summary>When the popup closes and the player stays.</summary>
    public Action? CloseCallback { get; set; }

    public DragonSpecies Alpha { get; set; } = DragonSpecies.Invalid;

    public string? AlphaId { get; set; }

    public override bool CanBackOut => true;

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
            PopupView.ConfirmationButton.ShowButton(new(OnFleeButtonPressed, ButtonLocalizationKey, null, Swatches.Buttons.GetDefault()));
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnClose()
    {
        if (!_flee)
        {
            CloseCallback?.Invoke();
        }
    }

    public void OnFleeButtonPressed()
    {
        _flee = true;
        Close();
        FleeButtonCallback?.Invoke();
    }
}
