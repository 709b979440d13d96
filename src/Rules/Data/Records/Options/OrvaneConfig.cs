/*
 * Gathers the configuration sections in one record and answers questions that need a rule on top
 * of the raw values. Sections can be null, so the methods read them through null checks and mostly
 * end in a neutral value: 0 for bonuses, 1 for prices and multipliers, -1 for levels that do not
 * exist. GetSpeedUpCost is the exception and throws when it needs price steps and finds none.
 * Small private helpers hold the shared rules: ForStreak and PriceAfter for lists, ForStorage for
 * storage types and SubscriptionLevel for VIP levels. The methods keep no state and change
 * nothing.
 */
using Kelvar.Engine;

namespace Kelvar.Data.OnlineOptions;

/// <summary>The game configuration that the server hands out.</summary>
[Record]
public partial class OrvaneConfig
{
    /// <summary>Milliseconds to minutes.</summary>
    public const float ToMinutes = 1f / 60000f;

    /// <summary>
    /// These two amounts stand in for an unknown storage type and for a missing storage section.
    /// </summary>
    private const int UnknownStorageCost = 100;
    private const int UnknownStorageAmount = 5;
    /// <summary>
    /// Returned by GetKeysRequiredForAlphaChest when the chest list is null or empty.
    /// </summary>
    private const int KeysWithoutChests = 500;

    [Field(1)] public partial BattleConfig? BattleConfig { get; set; }
    [Field(2)] public partial EnergyConfig? EnergyConfig { get; set; }
    /// <summary>
    /// Supplies the minimum time and the price steps that GetSpeedUpCost reads.
    /// </summary>
    [Field(3)] public partial GeneralConfig? GeneralConfig { get; set; }
    [Field(4)] public partial NurturingConfig? NurturingConfig { get; set; }
    /// <summary>
    /// Without this section the conversion rates are 0, so GetCostInRunes gives 0 as well.
    /// </summary>
    [Field(5)] public partial CurrencyConversionConfig? CurrencyConversionConfig { get; set; }
    [Field(6)] public partial PlayerConfig? PlayerConfig { get; set; }
    [Field(7)] public partial BreedingConfig? BreedingConfig { get; set; }
    [Field(8)] public partial QuestConfig? QuestConfig { get; set; }
    [Field(9)] public partial AlphaConfig? AlphaConfig { get; set; }
    [Field(11)] public partial SocialConfig? SocialConfig { get; set; }
    [Field(12)] public partial RewardConfig? RewardConfig { get; set; }
    [Field(13)] public partial ExplorationConfig? ExplorationConfig { get; set; }
    [Field(14)] public partial MissionsConfig? MissionsConfig { get; set; }
    [Field(15)] public partial HelpshiftTierConfig? HelpshiftConfig { get; set; }
    [Field(16)] public partial AssetBundleConfig? AssetBundleConfig { get; set; }
    [Field(17)] public partial ProgressionConfig? ProgressionConfig { get; set; }
    [Field(18)] public partial StorageCapacityConfig? StorageCapacityConfig { get; set; }
    [Field(19)] public partial TapjoyConfig? TapjoyConfig { get; set; }
    [Field(20)] public partial RateConfig? RateConfig { get; set; }
    [Field(21)] public partial CoppaConfig? CoppaConfig { get; set; }
    [Field(22)] public partial GoToGachaConfig? GoToGachaConfig { get; set; }
    [Field(23)] public partial PerformanceConfig? PerformanceConfig { get; set; }
    [Field(24)] public partial AvailabilityConfig? AvailabilityConfig { get; set; }
    [Field(25)] public partial SubscriptionConfig? SubscriptionConfig { get; set; }
    [Field(26)] public partial ArenaConfig? ArenaConfig { get; set; }
    /// <summary>
    /// Supplies the standing bonuses and the protection prices, while the other arena methods read
    /// ArenaConfig.
    /// </summary>
    [Field(27)] public partial ArenaMatchmakingConfig? ArenaMatchmakingConfig { get; set; }
    [Field(28)] public partial BattleAuthorityConfig? BattleAuthorityConfig { get; set; }
    [Field(29)] public partial ShopConfig? ShopConfig { get; set; }
    [Field(30)] public partial NotificationConfig? NotificationConfig { get; set; }
    [Field(31)] public partial DraftConfig? DraftConfig { get; set; }
    [Field(32)] public partial AnalyticsConfig? AnalyticsConfig { get; set; }
    [Field(33)] public partial RewardVideoConfig? RewardVideoConfig { get; set; }
    [Field(34)] public partial SKAdNetworkTrackingConfig? SkAdNetworkTrackingConfig { get; set; }

    /// <summary>
    /// A streak of 0 earns nothing, and one beyond the list earns its last bonus; see ForStreak.
    /// </summary>
    public int GetMedalBonusForWinStreak(int streak) => ForStreak(ArenaConfig?.WinStreakMedalBonus, streak);

    /// <summary>
    /// Reads its own list, which can differ in length from the medal list, so the two bonuses can
    /// stop rising at different streaks.
    /// </summary>
    public int GetTrophyBonusForWinStreak(int streak) => ForStreak(ArenaConfig?.WinStreakTrophyBonus, streak);

    /// <summary>The longest streak that still raises a bonus.</summary>
    public int GetMaxWinStreak() => Math.Min(ArenaConfig?.WinStreakMedalBonus?.Count ?? 0, ArenaConfig?.WinStreakTrophyBonus?.Count ?? 0);

    /// <summary>
    /// Takes the number of purchases already made, so 0 gives the first price. With prices 10, 20
    /// and 50, a count of 1 gives 20 and a count of 7 gives 50. Without a list the price is 1.
    /// </summary>
    public int GetRuneCostForWinStreakUpsell(int upsellCount) => PriceAfter(ArenaConfig?.WinStreakRuneCost, upsellCount);

    /// <summary>
    /// Follows the same rule as the streak upsell, with a price list of its own.
    /// </summary>
    public int GetRuneCostForPvpShopFeaturedRefresh(int count) => PriceAfter(ArenaConfig?.FeaturedRefreshRuneCost, count);

    public int GetRuneCostForCurrentProtectionUpsell(int currentCount) =>
        PriceAfter(ArenaMatchmakingConfig?.CurveProtectionUpsell, currentCount);

    /// <summary>
    /// The index counts from 0 and must not be negative. Past the end the result is 1, which leaves
    /// a product unchanged; the last multiplier is not carried on as the last price is.
    /// </summary>
    public double GetDefenseTeamPowerMultiplier(int index) =>
        ArenaConfig?.DefensePowerMultiplier is { } multipliers && index < multipliers.Count ? multipliers[index] : 1;

    /// <summary>The boost for a defence team of so many dragons; empty for none.</summary>
    public string GetAdjustementIdForArenaDragonCount(int numDragons) =>
        ArenaConfig?.DefenseTeamAdjustment?.GetValueOrDefault(numDragons) ?? "";

    /// <summary>
    /// A standing without an entry earns 0, just as a missing section does.
    /// </summary>
    public int GetMedalBonusForStanding(ArenaStanding arenaStanding) =>
        ArenaMatchmakingConfig?.StandingMedalBonus?.GetValueOrDefault(arenaStanding) ?? 0;

    /// <summary>
    /// Streaks count from 1 but the list from 0, hence the minus 1. With bonuses 5, 10 and 20, a
    /// streak of 2 earns 10 and a streak of 7 earns 20.
    /// </summary>
    private static int ForStreak(List<int>? bonuses, int streak) =>
        bonuses is { Count: > 0 } && streak > 0 ? bonuses[Math.Min(streak, bonuses.Count) - 1] : 0;

    // The last price stays for all further purchases.
    private static int PriceAfter(List<int>? prices, int purchases) =>
        prices is { Count: > 0 } ? prices[Math.Min(purchases, prices.Count - 1)] : 1;

    /// <summary>The runes that finish a running timer.</summary>
    public int GetSpeedUpCost(long msTimeLeft)
    {
        // Rounds down to whole minutes, and all later comparisons use that number: 90,000 ms count
        // as 1 minute.
        var minutes = (int)MathF.Floor(msTimeLeft * ToMinutes);
        if (minutes < (GeneralConfig?.MinSpeedUpTime ?? 0))
        {
            return 1;
        }

        // Comes after the minimum check, so missing steps throw only for timers that reach the
        // minimum.
        if (GeneralConfig?.SpeedUpConfigs is not { Count: > 0 } steps)
        {
            throw new InvalidOperationException("Not enough SpeedUpConfigs available");
        }

        // The steps must be sorted by rising RemainingTime, or this picks the wrong pair. A time
        // equal to a step moves on to the next one, which then serves as the upper end.
        var at = steps.FindIndex(step => step.RemainingTime > minutes);
        var upper = at < 0 ? steps[^1] : steps[at];
        // The lower end is the step before the upper one, held at index 0 so that the first step
        // pairs with itself.
        var lower = steps[Math.Max((at < 0 ? steps.Count - 1 : at) - 1, 0)];
        // Covers times beyond the last step and times below the first, where both ends coincide
        // and the share would divide by zero.
        if (upper.RemainingTime < minutes || lower == upper)
        {
            return upper.Cost;
        }

        // The cast to float keeps the fraction that whole-number division would lose. With 30
        // minutes for 10 runes and 90 minutes for 40, 45 minutes give a share of 0.25 and 17.5,
        // rounded down to 17.
        var share = (minutes - lower.RemainingTime) / (float)(upper.RemainingTime - lower.RemainingTime);
        return (int)MathF.Floor(lower.Cost + ((upper.Cost - lower.Cost) * Math.Clamp(share, 0f, 1f)));
    }

    /// <summary>The runes for which so much of a resource is sold.</summary>
    public int GetCostInRunes(ResourceType resourceType, int amount) => (int)Math.Ceiling(amount * GetCurrencyConversionRateForResource(resourceType));

    /// <summary>Runes for one unit of a resource; 0 for one that runes cannot buy.</summary>
    public double GetCurrencyConversionRateForResource(ResourceType resourceType) =>
        CurrencyConversionConfig?.CurrencyConversion?.GetValueOrDefault(resourceType) ?? 0;

    /// <summary>
    /// Ask this to learn whether a rate is configured at all, since a rate of 0 can also come from
    /// an entry.
    /// </summary>
    public bool HasCurrencyConversionRateForResource(ResourceType resourceType) =>
        CurrencyConversionConfig?.CurrencyConversion?.ContainsKey(resourceType) ?? false;

    /// <summary>The player level that unlocks a feature; -1 for one that never unlocks.</summary>
    public int GetFeatureUnlockLevel(Feature feature) =>
        ProgressionConfig?.FeaturesUnlockLevel is { } levels && levels.TryGetValue(feature, out var level) ? level : -1;

    /// <param name="storageType">"roster" or "egg".</param>
    public int GetCostForExtraStorage(string storageType) =>
        ForStorage(storageType, StorageCapacityConfig?.RosterCost, StorageCapacityConfig?.EggCost, UnknownStorageCost);

    /// <summary>
    /// Gives the size of one increase, while GetMaxExtraStorage gives the limit; this method does
    /// not check that limit.
    /// </summary>
    public int GetExtraStorageAmount(string storageType) => ForStorage(
        storageType, StorageCapacityConfig?.IncreaseRosterAmount, StorageCapacityConfig?.IncreaseEggAmount, UnknownStorageAmount);

    public int GetMaxExtraStorage(string storageType) =>
        ForStorage(storageType, StorageCapacityConfig?.MaxExtraRoster, StorageCapacityConfig?.MaxExtraEgg, 0);

    /// <summary>The keys that open the guild's chest of a level.</summary>
    public int GetKeysRequiredForAlphaChest(int level) => GetAlphaChest(level)?.RequiredKeys ?? KeysWithoutChests;

    /// <summary>All levels beyond the list have its last chest.</summary>
    public AlphaChestConfig? GetAlphaChest(int level) => AlphaConfig?.ChestConfigs is { Count: > 0 } chests ? chests[Math.Clamp(level - 1, 0, chests.Count - 1)] : null;

    /// <summary>The daily collections that lead to the next VIP level; -1 without such a level.</summary>
    public int GetCollectRequiredToLevelUpSubscription(int currentLevel) => SubscriptionLevel(currentLevel)?.NbrCollectToLevelUp ?? -1;

    /// <summary>
    /// A level without an entry, such as 0, gives no runes.
    /// </summary>
    public int GetDailyRunesForSubscriptionLevel(int currentLevel) => SubscriptionLevel(currentLevel)?.DailyRunes ?? 0;

    /// <summary>
    /// True only for the exact last level. Without any level entries, level 0 counts as the last.
    /// </summary>
    public bool IsAtMaxDailyRunesLevel(int currentLevel) => currentLevel == (SubscriptionConfig?.LevelConfigs?.Count ?? 0);

    /// <summary>
    /// Returns the first entry with this quest id, or null when none matches.
    /// </summary>
    public TieredQuestDayInfo? GetTieredQuestDayInfoForScaleQuest(string questId) =>
        QuestConfig?.TieredQuestDayInfoList?.Find(day => day.QuestId == questId);

    /// <summary>
    /// Quests without an entry fall back to Special1, so the result alone does not show whether the
    /// quest is configured.
    /// </summary>
    public QuestRewardType GetQuestRewardTypeForScaleQuest(string questId) =>
        GetTieredQuestDayInfoForScaleQuest(questId)?.RewardType ?? QuestRewardType.Special1;

    /// <summary>
    /// Ids must match exactly; callers must expect null for an unknown one.
    /// </summary>
    public RewardVideoPlacementConfig? GetPlacementById(string id) =>
        RewardVideoConfig?.RewardVideoPlacements?.Find(placement => placement.Id == id);

    /// <summary>
    /// Turns a level that counts from 1 into a list index. With three entries, levels 1 to 3 are
    /// found, while 0 and 4 give null instead of an exception.
    /// </summary>
    private SubscriptionLevelConfig? SubscriptionLevel(int level) => SubscriptionConfig?.LevelConfigs?.ElementAtOrDefault(level - 1);

    /// <summary>
    /// Picks the roster or egg value by exact, case-sensitive name. A null value means a missing
    /// section and quietly takes the fallback; an unknown name also logs a warning.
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
