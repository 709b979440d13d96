/*
 * Builds the popups for a resource that the player lacks, and buys the missing amount for runes.
 * ShowResourceUpsellPopup is the main way: its button leads through BuyResourceRequest, which
 * checks the runes, to SendBuyResource, which asks the server. OnBuyResourceSuccess then stores
 * the new amounts and lets the spending go on. Scales, runes and medals have popups that don't
 * take this way.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar;

/// <content>The ways to a resource that is missing.</content>
public sealed partial class UpsellController
{
    private static void ShowDragonScaleUpsellPopup(Action? cancel) =>
        ShowUpsellPopup(PopupState.DragonScales, cancel).TitleText = Format("popup_not_enough_title_var", Localize("popup_title_dragon_scales"));

    /// <summary>Energy is sold until it is full, and beyond that if the spending asks for more.</summary>
    private static void ShowNotEnoughEnergyPopup(ResourceType energy, int missing, Action? proceed, Action? cancel) =>
        ShowResourceUpsellPopup(energy, Math.Max(missing, Player.GetEnergyCapacity(energy) - Player.GetResourceAmount(energy)), proceed, cancel);

    /// <summary>Offers what is missing for runes, unless it has no price.</summary>
    private static void ShowResourceUpsellPopup(ResourceType resource, int missing, Action? proceed, Action? cancel)
    {
        // What can't be sold still gets a popup that names the missing amount, but without a
        // button, and no price is worked out for it.
        if (!Player.IsResourceUpsellable(resource))
        {
            ShowMissing(resource, missing, "popup_not_for_sale_content", cancel).ShowConfirmButton = false;
            return;
        }

        // Worked out once, so that the price on the button is the one that the runes are checked
        // against.
        var cost = ConvertToRunes(resource, missing);
        var popup = ShowMissing(resource, missing, "popup_purchase_offer_content", cancel);
        popup.ButtonText = Format("popup_rune_cost_btn", cost);
        // The way back from the rune check is this same offer, opened anew with the same
        // callbacks. A player who turns back there can still choose, and cancel isn't run yet.
        popup.ButtonCallback = () =>
            BuyResourceRequest(resource, missing, cost, proceed, back: () => ShowResourceUpsellPopup(resource, missing, proceed, cancel));
    }

    /// <summary>Runes are sold in the shop only, so there is no button for them here.</summary>
    private static void ShowBuyRunesPopup(int missing, Action? cancel) =>
        ShowMissing(ResourceType.Rune, missing, "popup_rune_upsell_subtitle", cancel).ShowConfirmButton = false;

    private static void ShowNotEnoughMedalPopup(Action? cancel) =>
        ShowRefusal("global_arena_shop_not_enough_title", "global_arena_shop_not_enough_description", cancel).ShowClose = true;

    /// <summary>
    /// Fills what the offers have in common and returns the popup, so that the caller can add a
    /// button or hide it. The list shows the missing amount, not the whole cost.
    /// </summary>
    private static UpsellPopupHandler ShowMissing(ResourceType resource, int missing, string messageKey, Action? cancel)
    {
        var popup = ShowUpsellPopup(PopupState.Resource, cancel);
        popup.TitleText = Format("popup_not_enough_title_var", ResourceToString(resource));
        popup.MessageText = Localize(messageKey);
        popup.ResourceList = new Dictionary<ResourceType, int> { [resource] = missing };
        return popup;
    }

    /// <summary>
    /// The runes pass through the same check as any other spending, and the request is sent only
    /// once that goes on.
    /// </summary>
    private static void BuyResourceRequest(ResourceType resource, int amount, int cost, Action? proceed, Action back) =>
        CheckHasEnough(ResourceType.Rune, cost, () => SendBuyResource(resource, amount, proceed), back);

    private static void SendBuyResource(ResourceType resource, int amount, Action? proceed)
    {
        // The server gets both numbers as text, and the invariant culture keeps them the same on
        // every device. The resource goes by its enum number, so renumbering ResourceType would
        // ask for something else.
        var request = new UpsellBuyResourceRequest
        {
            ResourceID = ((int)resource).ToString(CultureInfo.InvariantCulture),
            ResourceAmount = amount.ToString(CultureInfo.InvariantCulture),
        };
        // The spending goes on only from the success handler, so a failed purchase never reaches
        // proceed.
        Backend.UpsellBuyResource(request).AddFulfilled(answer => OnBuyResourceSuccess(answer, proceed)).AddFailed(OnBackendError);
    }

    private static void OnBuyResourceSuccess(UpsellBuyResourceResponse answer, Action? proceed)
    {
        // The order matters: the new amounts are stored before the event and proceed, so that
        // listeners and the spending itself find what was bought.
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        proceed?.Invoke();
    }

    /// <summary>
    /// Rounds up, so that a fraction costs a whole rune: at a rate of 0.25, 5 missing make 1.25 and
    /// cost 2.
    /// </summary>
    private static int ConvertToRunes(ResourceType resource, int amount) =>
        (int)Math.Ceiling(OrvaneConfig.GetCurrencyConversionRateForResource(resource) * amount);

    /// <summary>
    /// Resources without a title key of their own use their enum name in lower case, so Medal
    /// becomes "global_medal". A new resource needs a text under such a key.
    /// </summary>
    private static string ResourceToString(ResourceType resource) => Localize(resource switch
    {
        ResourceType.Rune => "popup_title_runes",
        ResourceType.Coin => "popup_title_coins",
        ResourceType.Fish => "popup_title_fish",
        _ => $"global_{resource.ToString().ToLowerInvariant()}",
    });
}
