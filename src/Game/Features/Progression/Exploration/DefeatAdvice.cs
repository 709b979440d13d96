using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Points a player who has lost a battle to a way of getting stronger.</summary>
public static class DefeatAdvice
{
    private const int DragonsShown = 5;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static void Show()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionRosterPopupHandler>(out var popup);
        popup.BestDragonsUids =
        [
            .. Player.Dragons.AllDragons.OrderByDescending(static dragon => dragon.GetPowerRating()).Take(DragonsShown).Select(static dragon => dragon.Uid),
        ];
    }
}
