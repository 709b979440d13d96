/*
 * Offers four age answers and turns the one pressed into an underage or overage state for the
 * legal gate. AgeQuestion.OfCountry words the two answers around the legal limit, and Show adds
 * two fixed ones that both count as overage. A press runs Answer, which reports the button's text,
 * closes this popup and opens the gate with the state.
 */
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks the player's age, and leads on to the terms.</summary>
public sealed partial class CoppaPopupHandler : LoginPopup
{
    [Authored] private MultiButtonBlock _multiButtons;

    public void Show(AgeQuestion question) => _multiButtons.ShowButtons(
    [
        Button(question.Below, LegislationState.Underage),
        Button(question.Above, LegislationState.Overage),
        Button(Localize("coppa_popup_age3_button"), LegislationState.Overage),
        Button(Localize("coppa_popup_age4_button"), LegislationState.Overage),
    ]);

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    /// <summary>
    /// The text is already localized, so the key argument stays null.
    /// </summary>
    private ButtonsComponentBlock.ButtonDefinition Button(string text, LegislationState state) => new(() => Answer(text, state), null, text);

    private void Answer(string ageRange, LegislationState state)
    {
        LoginEvents.AgeGateButtonPressed.Invoke(ageRange);
        Close();
        Open<LegalGatePopupHandler>().Show(state);
    }

    /// <summary>The two answers around the limit that the law of the player's country sets.</summary>
    public readonly record struct AgeQuestion(string Below, string Above)
    {
        public static AgeQuestion OfCountry()
        {
            // Read before the branch, so the Gdpr service must be registered even when the Coppa
            // texts are chosen.
            var limit = ApplicationFacade.GetService<Gdpr>()!.ChildLegalAgeLimit;
            // A limit of 16 puts 15 in the lower answer and 16 in the upper one, leaving no age
            // between them. A null question takes this numbered branch too.
            return CoppaGdprUtil.FindOpenQuestion() is Coppa
                ? new AgeQuestion(Localize("coppa_popup_age1_button"), Localize("coppa_popup_age2_button"))
                : new AgeQuestion(
                    Numbers.Fill(Localize("coppa_popup_age5_button"), limit - 1), Numbers.Fill(Localize("coppa_popup_age6_button"), limit));
        }
    }
}
