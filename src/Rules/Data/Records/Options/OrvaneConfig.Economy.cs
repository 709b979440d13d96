/*
 * Answers questions about prices, limits and unlocks by reading the sections of OrvaneConfig,
 * without changing them. A missing section leads to a fallback such as 0, -1, null or one of the
 * constants, but GetSpeedUpCost throws when it needs price steps and has none. The storage methods
 * share ForStorage, and the VIP methods share SubscriptionLevel for their lookups.
 */
using Kelvar.Engine;

namespace Kelvar.Data.OnlineOptions;

/// <content>Prices and limits that follow from the configuration.</content>
public partial class OrvaneConfig
{
    /// <summary>Milliseconds to minutes.</summary>
    public const float ToMinutes = 1f / 60000f;

    /// <summary>
    /// Used for an unknown storage type and also when the storage section is missing.
    /// </summary>
    private const int UnknownStorageCost = 100;
    private const int UnknownStorageAmount = 5;
    private const int KeysWithoutChests = 500;

    /// <summary>The runes that finish a running timer.</summary>
    public int GetSpeedUpCost(long msTimeLeft)
    {
        // Part minutes are dropped before anything is compared: 299,999 ms count as 4 minutes, so
        // a minimum of 5 still gives the price of one rune.
        var minutes = (int)MathF.Floor(msTimeLeft * ToMinutes);
        if (minutes < (GeneralConfig?.MinSpeedUpTime ?? 0))
        {
            return 1;
        }

        // Checked after the minimum, so short timers have a price even without steps.
        if (GeneralConfig?.SpeedUpConfigs is not { Count: > 0 } steps)
        {
            throw new InvalidOperationException("Not enough SpeedUpConfigs available");
        }

        // Finds the first step longer than the time left, which needs steps sorted by rising
        // RemainingTime. An index of -1 means that no step is longer.
        var at = steps.FindIndex(step => step.RemainingTime > minutes);
        var upper = at < 0 ? steps[^1] : steps[at];
        var lower = steps[Math.Max((at < 0 ? steps.Count - 1 : at) - 1, 0)];
        // Past the last step the price stops rising. Below the first step both ends are the same
        // step, and leaving here avoids a division by zero.
        if (upper.RemainingTime < minutes || lower == upper)
        {
            return upper.Cost;
        }

        // Prices between two steps lie on a straight line, rounded down. With 20 minutes for 8
        // runes and 60 minutes for 21, 40 minutes give a share of 0.5 and 14.5, so 14 runes.
        var share = (minutes - lower.RemainingTime) / (float)(upper.RemainingTime - lower.RemainingTime);
        return (int)MathF.Floor(lower.Cost + ((upper.Cost - lower.Cost) * Math.Clamp(share, 0f, 1f)));
    }

    /// <summary>Runes for one unit of a resource; 0 for one that runes cannot buy.</summary>
    public double GetCurrencyConversionRateForResource(ResourceType resourceType) =>
        CurrencyConversionConfig?.CurrencyConversion?.GetValueOrDefault(resourceType) ?? 0;

    /// <summary>
    /// Tells a missing entry from a rate of 0, which GetCurrencyConversionRateForResource returns
    /// in both cases.
    /// </summary>
    public bool HasCurrencyConversionRateForResource(ResourceType resourceType) =>
        CurrencyConversionConfig?.CurrencyConversion?.ContainsKey(resourceType) ?? false;

    /// <summary>The player level that unlocks a feature; -1 for one that never unlocks.</summary>
    public int GetFeatureUnlockLevel(Feature feature) =>
        ProgressionConfig?.FeaturesUnlockLevel is { } levels && levels.TryGetValue(feature, out var level) ? level : -1;

    /// <param name="storageType">"roster" or "egg".</param>
    public int GetCostForExtraStorage(string storageType) =>
        ForStorage(storageType, StorageCapacityConfig?.RosterCost, StorageCapacityConfig?.EggCost, UnknownStorageCost);

    public int GetExtraStorageAmount(string storageType) => ForStorage(
        storageType, StorageCapacityConfig?.IncreaseRosterAmount, StorageCapacityConfig?.IncreaseEggAmount, UnknownStorageAmount);

    /// <summary>
    /// The fallback is 0, so without the storage section no extra storage is allowed.
    /// </summary>
    public int GetMaxExtraStorage(string storageType) =>
        ForStorage(storageType, StorageCapacityConfig?.MaxExtraRoster, StorageCapacityConfig?.MaxExtraEgg, 0);

    /// <summary>The keys that open the guild's chest of a level.</summary>
    public int GetKeysRequiredForAlphaChest(int level) => AlphaConfig?.ChestConfigs is { Count: > 0 } chests
        ? chests[Math.Clamp(level - 1, 0, chests.Count - 1)].RequiredKeys
        : KeysWithoutChests;

    /// <summary>The daily collections that lead to the next VIP level; -1 without such a level.</summary>
    public int GetCollectRequiredToLevelUpSubscription(int currentLevel) => SubscriptionLevel(currentLevel)?.NbrCollectToLevelUp ?? -1;

    public int GetDailyRunesForSubscriptionLevel(int currentLevel) => SubscriptionLevel(currentLevel)?.DailyRunes ?? 0;

    /// <summary>
    /// Levels count from 1, so the last level equals the number of entries.
    /// </summary>
    public bool IsAtMaxDailyRunesLevel(int currentLevel) => currentLevel == (SubscriptionConfig?.LevelConfigs?.Count ?? 0);

    public TieredQuestDayInfo? GetTieredQuestDayInfoForScaleQuest(string questId) =>
        QuestConfig?.TieredQuestDayInfoList?.Find(day => day.QuestId == questId);

    public QuestRewardType GetQuestRewardTypeForScaleQuest(string questId) =>
        GetTieredQuestDayInfoForScaleQuest(questId)?.RewardType ?? QuestRewardType.Special1;

    public RewardVideoPlacementConfig? GetPlacementById(string id) =>
        RewardVideoConfig?.RewardVideoPlacements?.Find(placement => placement.Id == id);

    /// <summary>
    /// Level 1 is the first entry. Level 0 and levels past the end give null, which callers turn
    /// into their own fallback.
    /// </summary>
    private SubscriptionLevelConfig? SubscriptionLevel(int level) => SubscriptionConfig?.LevelConfigs?.ElementAtOrDefault(level - 1);

    /// <summary>
    /// The amounts are null when their section is missing; that case takes the fallback without a
    /// warning.
    /// </summary>
    private static int ForStorage(string storageType, int? roster, int? egg, int fallback)
    {
        switch (storageType)
        {
            case "roster":
                return roster ?? fallback;
            case "egg":
                return egg ?? fallback;
            default:
                Log.Warning("OrvaneConfig - Storage type not handled");
                return fallback;
        }
    }
}
