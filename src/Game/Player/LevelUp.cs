using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Takes over what a new level has changed on the server, and knows which of them the player has yet to celebrate.</summary>
internal static class LevelUp
{
    private const string LeftKey = "Left of level";

    private static Dictionary<long, int> Celebrated => ApplicationFacade.GetResource<LocalSaveFile>().CelebratedLevels;

    /// <summary>
    /// What the last new level brought and the stores couldn't take, while the mail keeps it. The player may hear of that level only at the next start.
    /// </summary>
    public static IReadOnlyDictionary<ResourceType, int> LeftInMail =>
        SocialManager.Services.GetPreference<Left>(LeftKey) is { } left && Now < left.Until ? left.Amounts : new Dictionary<ResourceType, int>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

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

    /// <summary>
    /// Leaves the gifts of a new level out of the counters although the server's news of it is still on its way, or was lost with the connection.
    /// </summary>
    /// <param name="resources">What the player is about to have.</param>
    public static void ExpectGifts(IReadOnlyCollection<ResourceData> resources)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var (level, oldLevel) = (FindLevel(resources), player.GetCurrentLevel());

        // At the start of the game everything is new.
        if (player.Exp == 0 || level <= oldLevel)
        {
            return;
        }

        var gifts = PlayerLevelUpPopupHandler.GetLevelUpPayload(level, oldLevel).AddedResources;
        var coming = ApplicationFacade.GetModel<RewardSequenceModel>();
        coming.LevelOfGifts = level;
        foreach (var resource in resources.Where(resource => gifts.ContainsKey(resource.Type)))
        {
            // What the stores had no room for hasn't come.
            var gain = Math.Clamp(resource.Amount - player.GetResourceAmount(resource.Type), 0, gifts[resource.Type]);
            coming.GiftsToCome[resource.Type] = coming.GiftsToCome.GetValueOrDefault(resource.Type) + gain;
        }
    }

    /// <summary>Lets the counters add what the new level has brought.</summary>
    public static void CountGifts()
    {
        ApplicationFacade.GetModel<RewardSequenceModel>().GiftsToCome.Clear();
        ApplicationFacade.GetEventBus<NavigationEventBus>().TopBarUpdate.Invoke(false);
    }

    public static void OnMessageReceived(PlayerLeveledUp news)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        NoteGifts(news);

        player.BuildingsState = news.BuildingState;
        player.ShopState = news.ShopState;
        player.SetResources(news.UpdatedResources);
        player.UpdateDragons(news.Rewards.PlayerDragonsGiven, updateCache: true);
        player.TakeServerTeams(news.TeamState?.Teams ?? []);
        SocialManager.Services.SetPreference(LeftKey, new Left(
            Now + (MessageCenterData.DaysOfKeeping * TimeSpan.MillisecondsPerDay),
            news.Rewards.ResourcesOverflow.Where(static left => left.Value > 0).ToDictionary()));
        SocialManager.Services.SavePreferences();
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

    /// <summary>Those that are expected already aren't counted twice.</summary>
    private static void NoteGifts(PlayerLeveledUp news)
    {
        var coming = ApplicationFacade.GetModel<RewardSequenceModel>();
        var level = FindLevel(news.UpdatedResources);
        if (level <= coming.LevelOfGifts)
        {
            return;
        }

        coming.LevelOfGifts = level;
        foreach (var (type, amount) in news.Rewards.RawResourcesGiven)
        {
            coming.GiftsToCome[(ResourceType)type] =
                coming.GiftsToCome.GetValueOrDefault((ResourceType)type) + amount - news.Rewards.RawResourceOverflow.GetValueOrDefault(type);
        }
    }

    private static int FindLevel(IEnumerable<ResourceData> resources) =>
        PlayerModel.GetLevel(resources.FirstOrDefault(static resource => resource.Type == ResourceType.Xp)?.Amount ?? 0);

    private sealed record Left(long Until, Dictionary<ResourceType, int> Amounts);
}
