using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks a question with two answers. Backing out gives neither.</summary>
public sealed class YesNoPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    /// <summary>The name of a drawing that shows what it is about.</summary>
    public string? Illustration { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ConfirmButtonLocalizationKey { get; set; }

    public string? ConfirmButtonText { get; set; }

    public string? CancelButtonLocalizationKey { get; set; }

    public string? CancelButtonText { get; set; }

    /// <summary>For two answers that both do something: whoever wants neither finds the way out.</summary>
    public bool ShowClose { get; set; }

    protected override Hindrance? Silence => Hindrance.Lost;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        if (Illustration == null)
        {
            PopupView.Splitter.Show();
        }
        else
        {
            PopupView.Illustration.ShowWithImage(Sprites.Get(Illustration), null);
        }

        PopupView.Message.Show(MessageLocalizationKey, MessageText);
        PopupView.YesNoButtons.ShowButtons(
            new(OnConfirm, ConfirmButtonLocalizationKey, ConfirmButtonText),
            new(OnCancel, CancelButtonLocalizationKey, CancelButtonText));
        if (ShowClose)
        {
            PopupView.Close.Show();
        }

        base.OnShow();
    }

    public void OnCancel() => Answer(() => Question.End(Hindrance.Declined));
}
