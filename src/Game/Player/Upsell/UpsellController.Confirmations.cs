/*
 * Decides whether a spending needs the player's consent first. Confirm compares the amount with a
 * limit from the loaded config and either opens the medal or the rune popup, or goes on at once.
 * The popups receive proceed and cancel as their callbacks, so the spending waits for the answer.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>The question before a great spending of what is hard to come by.</content>
public sealed partial class UpsellController
{
    /// <summary>The player can switch off the questions about runes, but not those about medals.</summary>
    private static void Confirm(ResourceType resource, int amount, Action? proceed, Action? cancel)
    {
        // Without a loaded config both limits are null, and a comparison with null is false, so
        // nothing is asked. The limit itself counts: at 500, a cost of 500 is asked about and 499
        // isn't.
        var rules = OrvaneConfig.LoadedConfig?.GeneralConfig;
        if (resource == ResourceType.Medal && amount >= rules?.MinMedalConfirmationCost)
        {
            ShowMedalConfirmationPopup(amount, proceed, cancel);
        }
        else if (resource == ResourceType.Rune && GameSettings.Settings.RuneConfirmationEnabled && amount >= rules?.MinPurchaseConfirmationCost)
        {
            ShowRuneConfirmationPopup(amount, proceed, cancel);
        }
        else
        {
            // Other resources, smaller amounts and runes with the question switched off go on
            // within this call.
            proceed?.Invoke();
        }
    }

    private static void ShowMedalConfirmationPopup(int cost, Action? proceed, Action? cancel)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("popup_medal_confirmation_title", "popup_medal_confirmation_description");
        popup.ButtonText = Format("popup_medal_confirmation_btn", cost);
        (popup.ShowClose, popup.ButtonCallback, popup.CloseCallback) = (true, proceed, cancel);
    }

    /// <summary>
    /// The checkbox in this popup clears RuneConfirmationEnabled, after which Confirm no longer
    /// comes here.
    /// </summary>
    private static void ShowRuneConfirmationPopup(int cost, Action? proceed, Action? cancel)
    {
        Navigation.ShowPopup<RuneConfirmationPopupHandler>(out var popup);
        (popup.RuneCost, popup.ButtonCallback, popup.CancelCallback) = (cost, proceed, cancel);
    }
}
