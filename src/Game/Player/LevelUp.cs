using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes over what a new level has changed on the server.</summary>
internal static class LevelUp
{
    public static void OnMessageReceived(PlayerLeveledUp news)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        player.BuildingsState = news.BuildingState;
        player.ShopState = news.ShopState;
        player.SetResources(news.UpdatedResources);
        player.UpdateDragons(news.Rewards.PlayerDragonsGiven, updateCache: true);
        player.TakeServerTeams(news.TeamState?.Teams ?? []);
        if (ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && !tutorials.IsInBasicTutorial())
        {
            tutorials.UpdateTutorialStates(news.TutorialStateList);
        }

        if (!PostLoginHandler.PlayerConnectedToGame)
        {
            ApplicationFacade.GetModel<ApplicationModel>().LevelReachedInAbsence = player.GetCurrentLevel();
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        if (player.GetCurrentLevel() == Data.DatabaseManager.Content.Options.RateConfig?.PlayerLevelRate)
        {
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        }

        SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().RefreshMessageCenter.Invoke(true);
    }
}
