using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A store that has no room left. What is in it wants to be used, so its counter leads to where that is done.</summary>
public static class FullStore
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>What the player can't store any more of.</summary>
    public static ResourceType? Find() => IsFull(ResourceType.Coin) ? ResourceType.Coin : IsFull(ResourceType.Fish) ? ResourceType.Fish : null;

    /// <summary>Leads to where the most of it is of use: coins to a building or a star, fish to a pupil or a pair.</summary>
    /// <returns>Whether there was a reason to, and a place.</returns>
    public static bool Use(ResourceType resource)
    {
        if (!IsFull(resource) || KelvarNavigationModel.IsPopupDisplayed() || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            return false;
        }

        var way = (resource == ResourceType.Coin ? FindBuilding() : FindPupil()) ?? FindStar(resource) ?? (resource == ResourceType.Fish ? FindPair() : null);
        way?.Invoke();
        return way != null;
    }

    public static bool IsFull(ResourceType resource) =>
        resource is ResourceType.Coin or ResourceType.Fish && Player.GetStorage(resource) is > 0 and var storage && Player.GetResourceAmount(resource) >= storage;

    /// <summary>The larger store comes first.</summary>
    private static Action? FindBuilding() => new BuildingType?[] { BuildingType.Meadery, BuildingType.Fishery }
        .FirstOrDefault(static type => BuildingUtil.IsUpgradable(type!.Value) && BuildingUtil.HasCoinsForUpgrade(type.Value)) is { } building
        ? () => BuildingUtil.ShowUpgradePopup(building, validateAction: null)
        : null;

    private static Action? FindPupil() => CareFor(WayToGrow.FindPupil(Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam)));

    private static Action? FindStar(ResourceType resource) => CareFor(DragonUtils.GetTrainableDragons()
        .Where(dragon => DragonUtils.CanPlayerAffordTrain(dragon) && RankUpInfo.Of(dragon).RequiredResources.Any(cost => cost.Key == resource))
        .MaxBy(static dragon => dragon.GetPowerRating()));

    private static Action? FindPair()
    {
        Player.UpdateCanBreed();
        return Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery) && Player.CanBreed ? BreedingView.Visit : null;
    }

    private static Action? CareFor(PlayerDragonData? dragon) =>
        dragon == null ? null : () => ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
}
