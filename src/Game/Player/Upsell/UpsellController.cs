using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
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
        _connections.Connect(checks.ForceCapacityUpsell, ForceCapacityUpsell);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void CheckHasEnoughResources(ResourceType resource, int amount, Action? proceed, Action? cancel) =>
        CheckHasEnoughResourceList(new Dictionary<ResourceType, int> { [resource] = amount }, proceed, cancel);

    /// <summary>Any number of scales, and at most one other resource. Scales can't be had for runes, so that what lacks of them comes first.</summary>
    private static void CheckHasEnoughResourceList(IReadOnlyDictionary<ResourceType, int> resources, Action? proceed, Action? cancel)
    {
        var missingScales = resources
            .Where(needed => needed.Key.IsScale() && Player.GetResourceAmount(needed.Key) < needed.Value)
            .ToDictionary(needed => needed.Key, needed => needed.Value - Player.GetResourceAmount(needed.Key));
        var others = resources.Where(needed => !needed.Key.IsScale()).ToList();
        if (missingScales.Count > 0)
        {
            ShowMissing("popup_title_dragon_scales", missingScales, cancel).ShowConfirmButton = false;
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
        if (missing <= 0)
        {
            Confirm(resource, amount, proceed, cancel);
        }
        else if (resource == ResourceType.Rune)
        {
            ShowMissingRunes(missing, cancel);
        }
        else
        {
            ShowResourceUpsellPopup(resource, Math.Max(missing, GetRoomForEnergy(resource)), proceed, cancel);
        }
    }

    /// <summary>Energy is sold until it is full; 0 for anything else.</summary>
    private static int GetRoomForEnergy(ResourceType resource) =>
        resource is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy
            ? Player.GetEnergyCapacity(resource) - Player.GetResourceAmount(resource)
            : 0;

    /// <summary>Great spendings of runes are asked about, until the player wants no more questions.</summary>
    private static void Confirm(ResourceType resource, int amount, Action? proceed, Action? cancel)
    {
        if (resource != ResourceType.Rune
            || !GameSettings.Settings.RuneConfirmationEnabled
            || amount < OrvaneConfig.LoadedConfig?.GeneralConfig?.MinPurchaseConfirmationCost)
        {
            proceed?.Invoke();
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RuneConfirmationPopupHandler>(out var popup);
        (popup.RuneCost, popup.ButtonCallback, popup.CancelCallback) = (amount, proceed, cancel);
    }
}
