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

    /// <summary>For a second button, where it isn't plain what closing the popup does. It means the same.</summary>
    public string? DeclineLocalizationKey { get; set; }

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
        ShowButtons(new(OnConfirm, ButtonLocalizationKey, ButtonText, ButtonColor));
        if (ShowClose)
        {
            PopupView.Close.Show();
        }

        OnShowCallback?.Invoke(this);
        RebuildLayout();
        base.OnShow();
    }

    private void ShowButtons(ButtonsComponentBlock.ButtonDefinition confirm)
    {
        if (DeclineLocalizationKey != null)
        {
            PopupView.YesNoButtons.ShowButtons(confirm, new(() => Close(), DeclineLocalizationKey, ButtonColor: Swatches.Buttons.GetConfirmActive()));
            return;
        }

        PopupView.ConfirmationButton.ShowButton(confirm);
        PopupView.ConfirmationButton.Interactable = true;
    }
}
