using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says something and has one button. Exactly one of the two callbacks runs.</summary>
public sealed class ConfirmationPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    public Color? ButtonColor { get; set; }

    /// <summary>After the player has confirmed.</summary>
    public Action? ButtonCallback { get; set; }

    /// <summary>When the popup closes without that.</summary>
    public Action? CloseCallback { get; set; }

    /// <summary>Lets the caller add to the popup once it is filled.</summary>
    public Action<ConfirmationPopupHandler>? OnShowCallback { get; set; }

    public bool ShowClose { get; set; }

    public bool Confirmed { get; private set; }

    /// <summary>Further taps are ignored.</summary>
    public bool ConsumeInput { get; set; }

    /// <summary>For <see cref="OnShowCallback"/>: room for more than a message, above the button.</summary>
    public InfoBoxComponentBlock InfoBlock => PopupView.InfoBox;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        Confirmed = false;
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        if (!string.IsNullOrEmpty(MessageLocalizationKey) || !string.IsNullOrEmpty(MessageText))
        {
            PopupView.Message.Show(MessageLocalizationKey, MessageText);
        }

        PopupView.InfoBox.Hide();
        var button = PopupView.ConfirmationButton;
        button.ShowButton(new(OnConfirm, ButtonLocalizationKey, ButtonText, ButtonColor));
        button.Interactable = true;
        if (ShowClose)
        {
            PopupView.Close.Show();
        }

        OnShowCallback?.Invoke(this);
        RebuildLayout();
        base.OnShow();
    }

    public override void OnClose()
    {
        if (!Confirmed)
        {
            CloseCallback?.Invoke();
        }
    }

    public void OnConfirm()
    {
        if (ConsumeInput)
        {
            return;
        }

        Confirmed = ConsumeInput = true;
        Close();
        ButtonCallback?.Invoke();
    }
}
