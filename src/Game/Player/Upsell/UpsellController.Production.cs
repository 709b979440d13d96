using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar;

/// <content>Room for coins and fish, which grows with the building that produces them.</content>
public sealed partial class UpsellController
{
    /// <summary>The runes for having a building's next level now: for the rest of a running upgrade, or else for its coins and all its time.</summary>
    public static int GetRuneUpgradeOrSpeedUpPrice(BuildingType building)
    {
        var next = BuildingUtil.GetNextLevel(building)?.Upgrade ?? throw new ArgumentException($"The {building} has no further level.", nameof(building));
        return BuildingUtil.FindWorker(building) is { } worker
            ? OrvaneConfig.GetSpeedUpCost(BuildingUtil.GetTimeLeft(worker, next))
            : ConvertToRunes(ResourceType.Coin, next.Cost) + OrvaneConfig.GetSpeedUpCost(next.Time * TimeModel.MinutesToMsLong);
    }

    /// <param name="buy">Upgrades the building.</param>
    /// <param name="goOnWithout">Also runs when there is room enough, or no upgrade to offer.</param>
    private static void CheckHasEnoughStorageCapacity(ResourceType resource, int amount, Action? buy, Action? goOnWithout)
    {
        if (resource is not (ResourceType.Coin or ResourceType.Fish))
        {
            throw new ArgumentException($"No building stores {resource}; only coins and fish have a storage.", nameof(resource));
        }

        var building = BuildingUtil.GetGeneratorBuildingTypeForResource(resource);
        var level = BuildingUtil.GetLevel(building);
        var (current, next) = (BuildingDatabase.Get().GetGenerator(resource, level), BuildingDatabase.Get().GetGenerator(resource, level + 1));
        if (current?.Generator is { PlayerStorage: var currentMax }
            && next?.Generator is { PlayerStorage: var nextMax }
            && BuildingUtil.IsUpgradeAvailable(next, Player.GetCurrentLevel())
            && (long)Player.GetResourceAmount(resource) + amount > currentMax)
        {
            ShowResourceCapacityPopup(new CapacityStruct(resource, amount, 0, currentMax, nextMax), GetRuneUpgradeOrSpeedUpPrice(building), buy, goOnWithout);
        }
        else
        {
            goOnWithout?.Invoke();
        }
    }

    private static void ShowResourceCapacityPopup(CapacityStruct capacity, int cost, Action? buy, Action? goOnWithout)
    {
        var popup = ShowUpsellPopup(PopupState.ResourceStorage, goOnWithout);
        popup.Capacity = capacity;
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        popup.ButtonCallback = () => CheckHasEnough(ResourceType.Rune, cost, buy, () => ShowResourceCapacityPopup(capacity, cost, buy, goOnWithout));
    }
}
