using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes over what a new level has changed on the server.</summary>
internal static class LevelUp
{
    public static void Take(PlayerLeveledUp news)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        player.BuildingsState = news.BuildingState;
        player.ShopState = news.ShopState;
        player.SetResources(news.UpdatedResources);
        news.Rewards.PlayerDragonsGiven.ForEach(dragon => player.UpdateDragon(dragon, updateCache: false));
        player.UpdateDragonCache();
        player.ClearTeam();
        player.GetTeams().AddRange(news.TeamState?.Teams ?? []);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        if (player.GetCurrentLevel() == Data.DatabaseManager.Content.Options.RateConfig?.PlayerLevelRate)
        {
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        }
    }
}
