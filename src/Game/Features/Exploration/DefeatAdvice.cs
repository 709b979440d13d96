using Kelvar.Battle;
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
    /// <param name="reason">What he could have done better, if it is known.</param>
    public static void Show(bool hadGuests = false, string? reason = null)
    {
        if (Player.IsFeatureUnlocked(Feature.Quests) && !Player.Dragons.AllDragons.Any(static dragon => dragon.IsInTeam && CanGrow(dragon)))
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionQuestsPopupHandler>(out var quests);
            quests.Reason = reason;
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DefeatRedirectionRosterPopupHandler>(out var popup);
        (popup.HadGuests, popup.Reason) = (hadGuests, reason);
        popup.Way = (hadGuests ? null : FindExchange()) ?? WayToGrow.Find(Player.Dragons.AllDragons.Where(static dragon => dragon.IsInTeam));
        popup.BestDragonsUids =
        [
            .. Player.Dragons.AllDragons.OrderByDescending(static dragon => dragon.GetPowerRating()).Take(DragonsShown).Select(static dragon => dragon.Uid),
        ];
    }

    /// <summary>It costs nothing and helps at once.</summary>
    private static WayToGrow? FindExchange()
    {
        var team = BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams())[Player.CurrentlySelectedTeamIndex];
        return Exchange.Find(team, restriction: null) is { } exchange ? new(exchange.Text, "popup_goto_team", BookOfDragonsView.OpenTeams) : null;
    }

    private static bool CanGrow(PlayerDragonData dragon) => dragon.IsReadyToTrain
        ? DragonUtils.CanPlayerAffordTrain(dragon)
        : dragon.CanReleaseDragons && Player.GetResourceAmount(ResourceType.Fish) >= dragon.Data!.GetFishCostToRelease(dragon.Level);
}
