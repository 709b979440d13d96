/*
 * Holds the current configuration and feature switches in static fields and offers them as static
 * members of their own types, so that features need no instance. The setters fill the fields, and
 * everything else reads them. Before the first configuration arrives the members differ: those
 * that go through Loaded throw, while those that read _loadedConfig directly answer with a
 * fallback. Whoever adds or moves a member has to choose between the two, since callers that run
 * early depend on it.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Gives features the configuration of the running game, as in OrvaneConfig.GetSpeedUpCost(time).</summary>
public static class ConfigAccess
{
    /// <summary>
    /// This and the amount below are the answers for extra storage while no configuration is
    /// loaded.
    /// </summary>
    private const int UnknownStorageCost = 100;
    private const int UnknownStorageAmount = 5;

    private static OrvaneConfig? _loadedConfig;
    private static OrvaneEnvironmentConfig? _environment;
    private static AvailabilityConfig? _availability;

    /// <summary>
    /// For members that have no sensible answer without a configuration; it fails loudly instead of
    /// handing out a made-up value.
    /// </summary>
    private static OrvaneConfig Loaded => _loadedConfig ?? throw new InvalidOperationException("The online options are not loaded yet.");

    /// <summary>
    /// The block names a type without a variable, so its members are called on the type. A call on
    /// an instance, as in _loadedConfig?.GetSpeedUpCost, finds the method of the class itself, so
    /// the members of the same name here don't call themselves.
    /// </summary>
    extension(OrvaneConfig)
    {
        /// <summary>The current configuration; null until the first one has arrived.</summary>
        public static OrvaneConfig? LoadedConfig
        {
            get => _loadedConfig;
            set
            {
                _loadedConfig = value;
                // The content gets an empty configuration in place of null, so code that reads
                // Options needs no null check, while LoadedConfig still shows that nothing is
                // loaded.
                DatabaseManager.Content.Options = value ?? new OrvaneConfig();
            }
        }

        public static OrvaneEnvironmentConfig? OrvaneEnvConfig
        {
            get => _environment;
            set => _environment = value;
        }

        // Two kinds of absence are told apart here and in the members down to GetArenaBattleCost:
        // without a configuration they throw, and with one that lacks the section they give 0.
        public static int BattleContinueCost => Loaded.BattleConfig?.ContinueCost ?? 0;

        public static float BreedBoostIncrement => (float)(Loaded.BreedingConfig?.BreedBoostIncrement ?? 0);

        public static int BreedBoostMaxHours => Loaded.BreedingConfig?.BreedBoostMaxHours ?? 0;

        public static double BreedBoostNotificationHours => Loaded.BreedingConfig?.BreedBoostNotificationHours ?? 0;

        public static int AlphaBattleTurns => Loaded.AlphaConfig?.TotalMatchTurns ?? 0;

        public static int GetWorldAlphaRefreshHour() => Loaded.AlphaConfig?.WorldAlphaRefreshHour ?? 0;

        public static int GetWorldAlphaBattleCost() => Loaded.AlphaConfig?.WorldAlphaBattleCost ?? 0;

        public static int GetArenaBattleCost() => Loaded.ArenaConfig?.ArenaBattleEnergyCost ?? 0;

        // Without a configuration the cost is 1 once at least one whole unit of ToMinutes is left,
        // else 0: a product of 0.9 is floored to 0 and costs nothing, 1.2 is floored to 1 and
        // costs 1.
        public static int GetSpeedUpCost(long msTimeLeft) =>
            _loadedConfig?.GetSpeedUpCost(msTimeLeft) ?? (MathF.Floor(msTimeLeft * OrvaneConfig.ToMinutes) > 0 ? 1 : 0);

        // Gives 0 until the configuration is loaded, so a 0 from here doesn't prove that something
        // is free.
        public static int GetCostInRunes(ResourceType resourceType, int amount) => _loadedConfig?.GetCostInRunes(resourceType, amount) ?? 0;

        public static double GetCurrencyConversionRateForResource(ResourceType resourceType) =>
            _loadedConfig?.GetCurrencyConversionRateForResource(resourceType) ?? 0;

        // Throws before loading, whereas the rate above reads as 0 then. Early callers can ask for
        // the rate but not whether there is one.
        public static bool HasCurrencyConversionRateForResource(ResourceType resourceType) =>
            Loaded.HasCurrencyConversionRateForResource(resourceType);

        public static int GetFeatureUnlockLevel(Feature feature) => Loaded.GetFeatureUnlockLevel(feature);

        public static int GetCostForExtraStorage(string storageType) =>
            _loadedConfig?.GetCostForExtraStorage(storageType) ?? UnknownStorageCost;

        public static int GetExtraStorageAmount(string storageType) =>
            _loadedConfig?.GetExtraStorageAmount(storageType) ?? UnknownStorageAmount;

        // Falls back to 0, unlike the cost and the amount above: before loading they answer 100
        // and 5, but the maximum leaves no room for extra storage.
        public static int GetMaxExtraStorage(string storageType) => _loadedConfig?.GetMaxExtraStorage(storageType) ?? 0;

        // From here to the end of the block the members pass straight to the loaded configuration
        // and throw without one. Ranges and unknown ids are left to its methods.
        public static int GetKeysRequiredForAlphaChest(int level) => Loaded.GetKeysRequiredForAlphaChest(level);

        public static int GetCollectRequiredToLevelUpSubscription(int currentLevel) =>
            Loaded.GetCollectRequiredToLevelUpSubscription(currentLevel);

        public static int GetDailyRunesForSubscriptionLevel(int currentLevel) => Loaded.GetDailyRunesForSubscriptionLevel(currentLevel);

        public static bool IsAtMaxDailyRunesLevel(int currentLevel) => Loaded.IsAtMaxDailyRunesLevel(currentLevel);

        public static int GetMedalBonusForWinStreak(int streak) => Loaded.GetMedalBonusForWinStreak(streak);

        public static int GetTrophyBonusForWinStreak(int streak) => Loaded.GetTrophyBonusForWinStreak(streak);

        public static int GetRuneCostForWinStreakUpsell(int upsellCount) => Loaded.GetRuneCostForWinStreakUpsell(upsellCount);

        public static int GetRuneCostForPvpShopFeaturedRefresh(int count) => Loaded.GetRuneCostForPvpShopFeaturedRefresh(count);

        public static int GetMaxWinStreak() => Loaded.GetMaxWinStreak();

        public static double GetDefenseTeamPowerMultiplier(int index) => Loaded.GetDefenseTeamPowerMultiplier(index);

        public static int GetRuneCostForCurrentProtectionUpsell(int currentCount) =>
            Loaded.GetRuneCostForCurrentProtectionUpsell(currentCount);

        public static string GetAdjustementIdForArenaDragonCount(int numDragons) =>
            Loaded.GetAdjustementIdForArenaDragonCount(numDragons);

        public static int GetMedalBonusForStanding(ArenaStanding arenaStanding) => Loaded.GetMedalBonusForStanding(arenaStanding);

        public static TieredQuestDayInfo? GetTieredQuestDayInfoForScaleQuest(string questId) =>
            Loaded.GetTieredQuestDayInfoForScaleQuest(questId);

        public static QuestRewardType GetQuestRewardTypeForScaleQuest(string questId) => Loaded.GetQuestRewardTypeForScaleQuest(questId);

        // May be null even with a configuration loaded, so the caller has to check.
        public static RewardVideoPlacementConfig? GetPlacementById(string id) => Loaded.GetPlacementById(id);
    }

    extension(AvailabilityConfig)
    {
        /// <summary>The current switches; null until the first ones have arrived.</summary>
        public static AvailabilityConfig? Config
        {
            get => _availability;
            set => _availability = value;
        }

        // Until the switches arrive every feature counts as available; a feature that must stay
        // hidden at the start can't rely on this alone.
        public static bool IsFeatureAvailable(Feature feature) => _availability?.IsAvailable(feature) ?? true;
    }
}
