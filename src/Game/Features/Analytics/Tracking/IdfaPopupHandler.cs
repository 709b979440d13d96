using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A question about tracking. It is answered once, and closing it without a button is a no.</summary>
public abstract class IdfaPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public void OnRespond(bool userAccepts) => Answer(userAccepts ? Question.Agree : () => Question.End(Hindrance.Declined));

    /// <param name="declineKey">None leaves only the button that accepts.</param>
    protected void Ask(string titleKey, string messageKey, string acceptKey, string? declineKey)
    {
        PopupView.Title.ShowWithLocalization(titleKey);
        PopupView.Message.ShowWithLocalization(messageKey);
        var accept = new ButtonsComponentBlock.ButtonDefinition(() => OnRespond(true), acceptKey, ButtonColor: Swatches.Buttons.GetConfirmActive());
        if (declineKey == null)
        {
            PopupView.ConfirmationButton.ShowButton(accept);
        }
        else
        {
            PopupView.YesNoButtons.ShowButtons(accept, new(() => OnRespond(false), declineKey, ButtonColor: Swatches.Buttons.GetDefault()));
        }

        RebuildLayout();
    }
}
