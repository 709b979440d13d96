using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The ways to what is missing.</content>
public sealed partial class UpsellController
{
    /// <summary>Offers what is missing for runes.</summary>
    private static void ShowResourceUpsellPopup(ResourceType resource, int missing, Action? proceed, Action? cancel)
    {
        var cost = (int)Math.Ceiling(OrvaneConfig.GetCurrencyConversionRateForResource(resource) * missing);
        var popup = ShowMissing(resource, missing, cancel);
        popup.ButtonText = Format("popup_rune_cost_btn", cost);
        popup.ButtonCallback = () => BuyResource(resource, missing, cost, proceed, () => ShowResourceUpsellPopup(resource, missing, proceed, cancel));
    }

    private static void BuyResource(ResourceType resource, int amount, int cost, Action? proceed, Action back)
    {
        if (Player.GetResourceAmount(ResourceType.Rune) is var held && held < cost)
        {
            ShowMissingRunes(cost - held, back);
            return;
        }

        Confirm(ResourceType.Rune, cost, () => SendBuyResource(resource, amount, proceed), back);
    }

    private static void SendBuyResource(ResourceType resource, int amount, Action? proceed)
    {
        var promise = ApplicationFacade.GetManager<IBackend>().UpsellBuyResource(new UpsellBuyResourceRequest
        {
            ResourceID = ((int)resource).ToString(CultureInfo.InvariantCulture),
            ResourceAmount = amount.ToString(CultureInfo.InvariantCulture),
        });
        promise.AddFailed(error => NetworkUtil.HandleOnlyIfServerError(error, null));
        promise.AddFulfilled(answer =>
        {
            Player.SetResources(answer.UpdatedResources);
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            proceed?.Invoke();
        });
    }

    /// <summary>Runes are sold in the shop only, so there is no button for them here.</summary>
    private static void ShowMissingRunes(int missing, Action? cancel) => ShowMissing(ResourceType.Rune, missing, cancel).ShowConfirmButton = false;

    private static UpsellPopupHandler ShowMissing(ResourceType resource, int missing, Action? cancel)
    {
        var popup = ShowMissing($"popup_title_{resource.ToString().ToLowerInvariant()}", new Dictionary<ResourceType, int> { [resource] = missing }, cancel);
        popup.MessageLocalizationKey = resource == ResourceType.Rune ? "popup_rune_upsell_subtitle" : "popup_purchase_offer_content";
        return popup;
    }

    private static UpsellPopupHandler ShowMissing(string nameKey, IReadOnlyDictionary<ResourceType, int> missing, Action? cancel)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<UpsellPopupHandler>(out var popup);
        popup.TitleText = Format("popup_not_enough_title_var", LocalizationManager.GetLocalizedValue(nameKey));
        popup.MessageLocalizationKey = "popup_not_enough_scales_content";
        popup.ResourceList = missing;
        popup.CloseCallback = cancel;
        return popup;
    }

    private static string Format(string key, object value) => string.Format(LocalizationManager.GetLocalizedValue(key), value);
}
