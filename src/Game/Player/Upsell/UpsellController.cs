using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Checks before a spending that the player has enough, and otherwise offers a way to get it.</summary>
public sealed partial class UpsellController : IController
{
    private readonly BusConnections _connections = new();

    public UpsellController()
    {
        var checks = ApplicationFacade.GetEventBus<UpsellEventBus>();
        _connections.Connect(checks.CheckHasEnoughResources, CheckHasEnoughResources);
        _connections.Connect(checks.CheckHasEnoughResourceList, CheckHasEnoughResourceList);
        _connections.Connect(checks.CheckHasEnoughCapacity, CheckHasEnoughCapacity);
        _connections.Connect(checks.CheckHasEnoughDragonCopies, CheckHasEnoughDragonCopies);
        _connections.Connect(checks.CheckHasEnoughStorageCapacity, CheckHasEnoughStorageCapacity);
        _connections.Connect(checks.ForceCapacityUpsell, ForceCapacityUpsell);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void CheckHasEnoughResources(ResourceType resource, int amount, Action? proceed, Action? cancel) =>
        CheckHasEnoughResourceList(new Dictionary<ResourceType, int> { [resource] = amount }, proceed, cancel);

    /// <summary>Any number of scales, and at most one other resource. Scales can't be had for runes, so that what lacks of them comes first.</summary>
    private static void CheckHasEnoughResourceList(IReadOnlyDictionary<ResourceType, int> resources, Action? proceed, Action? cancel)
    {
        var others = resources.Where(needed => !needed.Key.IsScale()).ToList();
        if (resources.Any(needed => needed.Key.IsScale() && Player.GetResourceAmount(needed.Key) < needed.Value))
        {
            ShowDragonScaleUpsellPopup(cancel);
        }
        else if (others.Count > 1)
        {
            NetworkUtil.ShowError(new BackendError(ErrorType.UpsellRequiredResources, "Not supposed to have more than one \"non-dragon-scale\" resource"), null);
        }
        else if (others.Count == 1)
        {
            CheckHasEnough(others[0].Key, others[0].Value, proceed, cancel);
        }
        else
        {
            proceed?.Invoke();
        }
    }

    private static void CheckHasEnough(ResourceType resource, int amount, Action? proceed, Action? cancel)
    {
        var missing = amount - Player.GetResourceAmount(resource);
        switch (resource)
        {
            case var _ when missing <= 0:
                Confirm(resource, amount, proceed, cancel);
                break;
            case ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy:
                ShowNotEnoughEnergyPopup(resource, missing, proceed, cancel);
                break;
            case ResourceType.Rune:
                ShowBuyRunesPopup(missing, cancel);
                break;
            case ResourceType.Medal:
                ShowNotEnoughMedalPopup(cancel);
                break;
            default:
                ShowResourceUpsellPopup(resource, missing, proceed, cancel);
                break;
        }
    }

    private static UpsellPopupHandler ShowUpsellPopup(UpsellPopupHandler.PopupState state, Action? cancel)
    {
        Navigation.ShowPopup<UpsellPopupHandler>(out var popup);
        (popup.State, popup.CloseCallback) = (state, cancel);
        return popup;
    }

    /// <summary>Tells of a dead end. Whoever asked learns of it however the popup is left.</summary>
    private static ConfirmationPopupHandler ShowRefusal(string titleKey, string messageKey, Action? cancel)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey, popup.ButtonLocalizationKey) = (titleKey, messageKey, "global_ok");
        popup.ButtonCallback = popup.CloseCallback = cancel;
        return popup;
    }

    private static void OnBackendError(BackendError error) => NetworkUtil.HandleOnlyIfServerError(error, null);

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    private static string Format(string key, object value) => string.Format(Localize(key), value);
}
