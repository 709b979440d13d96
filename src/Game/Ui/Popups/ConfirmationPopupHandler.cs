using Kelvar.Engine;

namespace Kelvar;

/// <summary>Says something and has one button.</summary>
public sealed class ConfirmationPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    /// <summary>The name of a drawing that shows what it is about.</summary>
    public string? Illustration { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    public Color? ButtonColor { get; set; }

    /// <summary>Lets the caller add to the popup once it is filled.</summary>
    public Action<ConfirmationPopupHandler>? OnShowCallback { get; set; }

    public bool ShowClose { get; set; }

    /// <summary>For <see cref="OnShowCallback"/>: room for more than a message, above the button.</summary>
    public InfoBoxComponentBlock InfoBlock => PopupView.InfoBox;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        if (Illustration != null)
        {
            PopupView.Illustration.ShowWithImage(Sprites.Get(Illustration), null);
        }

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
}
