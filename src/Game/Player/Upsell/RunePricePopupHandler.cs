using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Asks for runes, maybe for something that gets cheaper by waiting. Once there is nothing left to pay for it goes by itself.</summary>
public abstract class RunePricePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    private static readonly WaitForSeconds Second = new(1);

    public Func<int> Price { get; set; } = static () => 0;

    /// <param name="key">The button's text, with "{0}" for the price.</param>
    /// <param name="color">Green unless there is a better way.</param>
    protected void ShowPayButton(string key, PaletteSwatch? color = null)
    {
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonText: GetText(), ButtonColor: color ?? Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButton.Interactable = true;
        PopupView.StartRoutine(FollowPrice());

        string GetText() => Numbers.Fill(LocalizationManager.GetLocalizedValue(key), Price());

        IEnumerator FollowPrice()
        {
            while (Price() > 0)
            {
                yield return Second;
                if (PopupView.CurrentHandler != this)
                {
                    yield break;
                }

                PopupView.ConfirmationButton.SetText(GetText());
            }

            Answer(() => Question.End(Hindrance.Lost));
        }
    }
}
