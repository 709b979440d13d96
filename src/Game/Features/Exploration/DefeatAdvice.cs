using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Points a player who has lost a battle to a way of getting stronger.</summary>
public static class DefeatAdvice
{
    private const int DragonsShown = 5;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <param name="hadGuests">Whether he fought with dragons that others had lent him.</param>
    public static void Show(bool hadGuests = false)
    {
        if (Player.IsFeatureUnlocked(Feature.Quests) && !Player.Dragons.AllDragons.Any(static dragon => dragon.IsInTeam && CanGrow(dragon)))
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionQuestsPopupHandler>();
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionRosterPopupHandler>(out var popup);
        popup.HadGuests = hadGuests;
        popup.Way = WayToGrow.Find(Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam));
        popup.BestDragonsUids =
        [
            .. Player.Dragons.AllDragons.OrderByDescending(static dragon => dragon.GetPowerRating()).Take(DragonsShown).Select(static dragon => dragon.Uid),
        ];
    }

    private static bool CanGrow(PlayerDragonData dragon) => dragon.IsReadyToTrain
        ? DragonUtils.CanPlayerAffordTrain(dragon)
        : dragon.CanReleaseDragons && Player.GetResourceAmount(ResourceType.Fish) >= dragon.Data!.GetFishCostToRelease(dragon.Level);
}
