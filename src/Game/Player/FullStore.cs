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

    /// <summary>Offers a larger store, or where that can't be built now what the shop gives for the goods.</summary>
    /// <returns>Whether there was a reason to.</returns>
    public static bool Use(ResourceType resource)
    {
        if (!IsFull(resource) || KelvarNavigationModel.IsPopupDisplayed() || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive()
            || ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is ShopView)
        {
            return false;
        }

        if (BuildingUtil.GetGeneratorBuildingTypeForResource(resource) is var building && BuildingUtil.IsUpgradable(building))
        {
            BuildingUtil.ShowUpgradePopup(building, validateAction: null);
        }
        else
        {
            ShopView.OpenRuneShop(scrollToRunesSection: false);
        }

        return true;
    }

    public static bool IsFull(ResourceType resource) =>
        resource is ResourceType.Coin or ResourceType.Fish && Player.GetStorage(resource) is > 0 and var storage && Player.GetResourceAmount(resource) >= storage;
}
