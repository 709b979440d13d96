namespace Kelvar.Data.OnlineOptions;

/// <content>Prices and bonuses of the arena.</content>
public partial class OrvaneConfig
{
    public int GetMedalBonusForWinStreak(int streak) => ForStreak(ArenaConfig?.WinStreakMedalBonus, streak);

    public int GetTrophyBonusForWinStreak(int streak) => ForStreak(ArenaConfig?.WinStreakTrophyBonus, streak);

    /// <summary>The longest streak that still raises a bonus.</summary>
    public int GetMaxWinStreak() => Math.Min(ArenaConfig?.WinStreakMedalBonus?.Count ?? 0, ArenaConfig?.WinStreakTrophyBonus?.Count ?? 0);

    public int GetRuneCostForWinStreakUpsell(int upsellCount) => PriceAfter(ArenaConfig?.WinStreakRuneCost, upsellCount);

    public int GetRuneCostForPvpShopFeaturedRefresh(int count) => PriceAfter(ArenaConfig?.FeaturedRefreshRuneCost, count);

    public int GetRuneCostForCurrentProtectionUpsell(int currentCount) =>
        PriceAfter(ArenaMatchmakingConfig?.CurveProtectionUpsell, currentCount);

    public double GetDefenseTeamPowerMultiplier(int index) =>
        ArenaConfig?.DefensePowerMultiplier is { } multipliers && index < multipliers.Count ? multipliers[index] : 1;

    /// <summary>The boost for a defence team of so many dragons; empty for none.</summary>
    public string GetAdjustementIdForArenaDragonCount(int numDragons) =>
        ArenaConfig?.DefenseTeamAdjustment?.GetValueOrDefault(numDragons) ?? "";

    public int GetMedalBonusForStanding(ArenaStanding arenaStanding) =>
        ArenaMatchmakingConfig?.StandingMedalBonus?.GetValueOrDefault(arenaStanding) ?? 0;

    private static int ForStreak(List<int>? bonuses, int streak) =>
        bonuses is { Count: > 0 } && streak > 0 ? bonuses[Math.Min(streak, bonuses.Count) - 1] : 0;

    // The last price stays for all further purchases.
    private static int PriceAfter(List<int>? prices, int purchases) =>
        prices is { Count: > 0 } ? prices[Math.Min(purchases, prices.Count - 1)] : 1;
}
