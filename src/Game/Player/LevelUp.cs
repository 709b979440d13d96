using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes over what a new level has changed on the server, and knows which of them the player has yet to celebrate.</summary>
internal static class LevelUp
{
    private static Dictionary<long, int> Celebrated => ApplicationFacade.GetResource<LocalSaveFile>().CelebratedLevels;

    private static long Account => SocialManager.Services.GetAccountId();

    /// <summary>
    /// The level that was celebrated last, if the player has grown since: the game may have been cut off from a victory. Who plays for the
    /// first time on this device has nothing to catch up on.
    /// </summary>
    public static int? FindLevelBeforeMissedOnes()
    {
        var level = ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel();
        if (Celebrated.TryGetValue(Account, out var celebrated) && celebrated < level)
        {
            return celebrated;
        }

        Remember(level);
        return null;
    }

    public static void Remember(int level)
    {
        if (Celebrated.GetValueOrDefault(Account) != level)
        {
            Celebrated[Account] = level;
            ApplicationFacade.GetResource<LocalSaveFile>().Save();
        }
    }

    public static void OnMessageReceived(PlayerLeveledUp news)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        player.BuildingsState = news.BuildingState;
        player.ShopState = news.ShopState;
        player.SetResources(news.UpdatedResources);
        player.UpdateDragons(news.Rewards.PlayerDragonsGiven, updateCache: true);
        player.TakeServerTeams(news.TeamState?.Teams ?? []);
        ApplicationFacade.GetModel<RewardSequenceModel>().LeftOfLevel = [.. news.Rewards.ResourcesOverflow.Where(static left => left.Value > 0)];
        if (ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && !tutorials.IsInBasicTutorial())
        {
            tutorials.UpdateTutorialStates(news.TutorialStateList);
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        if (player.GetCurrentLevel() == Data.DatabaseManager.Content.Options.RateConfig?.PlayerLevelRate)
        {
            ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
        }

        // Most levels of a newcomer bring quests of their own, and some offers and draws.
        var sync = ApplicationFacade.GetModel<GameSyncModel>();
        sync.ForceSync(GameSyncType.TieredQuests);
        sync.ForceSync(GameSyncType.Brimlo);
        SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().RefreshMessageCenter.Invoke(true);
    }
}
