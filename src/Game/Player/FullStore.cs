using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A store that has no room left. What is in it wants to be used, so its counter leads to where that is done.</summary>
public static class FullStore
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>What the player can't store any more of, but use.</summary>
    public static ResourceType? Find() =>
        new ResourceType?[] { ResourceType.Coin, ResourceType.Fish }.FirstOrDefault(static resource => IsFull(resource!.Value) && FindUse(resource.Value) != null);

    /// <summary>Leads to where the most of it is of use: coins to a building or a star, fish to a pupil, a star or a pair.</summary>
    /// <returns>Whether there was a reason to, and a place.</returns>
    public static bool Use(ResourceType resource)
    {
        // Whoever buys, trains, breeds or puts a team together is busy with it. The shop may also be the way back into a battle.
        if (!IsFull(resource) || KelvarNavigationModel.IsPopupDisplayed() || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive()
            || ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is ShopView or NurturingView or BreedingView or not BattleInfoView and { AdmitsUnasked: false })
        {
            return false;
        }

        var way = FindUse(resource);
        way?.Invoke();
        return way != null;
    }

    public static bool IsFull(ResourceType resource) =>
        resource is ResourceType.Coin or ResourceType.Fish && Player.GetStorage(resource) is > 0 and var storage && Player.GetResourceAmount(resource) >= storage;

    /// <summary>What makes room for good comes first, and for fish last, because it costs coins.</summary>
    private static Action? FindUse(ResourceType resource) => resource == ResourceType.Coin
        ? FindBuilding(BuildingType.Meadery, BuildingType.Fishery) ?? FindStar(resource)
        : FindPupil() ?? FindStar(resource) ?? FindPair() ?? FindBuilding(BuildingType.Fishery);

    private static Action? FindBuilding(params IEnumerable<BuildingType?> types) => types
        .FirstOrDefault(static type => BuildingUtil.IsUpgradable(type!.Value) && BuildingUtil.HasCoinsForUpgrade(type.Value)) is { } building
        ? () => BuildingUtil.ShowUpgradePopup(building, validateAction: null)
        : null;

    private static Action? FindPupil() => CareFor(WayToGrow.FindPupil(Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam)));

    private static Action? FindStar(ResourceType resource) => CareFor(DragonUtils.GetTrainableDragons()
        .Where(dragon => GrowthMeans.HasStarFor(dragon) && RankUpInfo.Of(dragon).RequiredResources.Any(cost => cost.Key == resource))
        .MaxBy(static dragon => dragon.GetPowerRating()));

    private static Action? FindPair()
    {
        Player.UpdateCanBreed();
        return Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery) && Player.CanBreed ? BreedingView.Visit : null;
    }

    private static Action? CareFor(PlayerDragonData? dragon) =>
        dragon == null ? null : () => ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(dragon.Uid, true);
}
