/*
 * Holds the settings for the search for opponents, the tokens that shift its difficulty, the
 * limits on revenge and retry, and the sale of protection. Time spans are in minutes, hours or
 * days as each name ends, so convert before comparing two of them.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>How the arena finds opponents, and what revenge and protection cost.</summary>
[Record]
public partial class ArenaMatchmakingConfig
{
    [Field(1)] public partial int NextSeasonPoolEnterInHours { get; set; }
    [Field(2)] public partial int ReEnterDefenseInMinutes { get; set; }
    [Field(3)] public partial int ReEnterOffenseInMinutes { get; set; }
    [Field(4), Usual(5)] public partial int RevengePerSeason { get; set; }
    [Field(5), Usual(5)] public partial int RetryPerSeason { get; set; }
    [Field(6), Usual(1)] public partial int RetryAttemptsPerPlayer { get; set; }
    /// <summary>
    /// Whole numbers by standing, while MedalsMultiplier further down takes fractions.
    /// </summary>
    [Field(7)] public partial OrderedDictionary<ArenaStanding, int>? TrophiesModifier { get; set; }
    /// <summary>
    /// Needs two lookups, first the type of matchmaking and then the attempt, to reach a trophy
    /// range; either key may be missing.
    /// </summary>
    [Field(8)] public partial OrderedDictionary<ArenaMatchmakingTypes, OrderedDictionary<ArenaMatchmakingAttempt, ArenaMatchmakingBoundaries>>? MatchmakingRules { get; set; }
    [Field(9)] public partial int InactivityTokenResetInMinutes { get; set; }
    [Field(10)] public partial int TokenPerWin { get; set; }
    [Field(11)] public partial int TokenPerDefeat { get; set; }
    /// <summary>
    /// Streaks of one, two and three wins have a value each; longer ones have no setting of their
    /// own.
    /// </summary>
    [Field(12)] public partial int TokenForOneWinStreak { get; set; }
    [Field(13)] public partial int TokenForTwoWinStreak { get; set; }
    [Field(14)] public partial int TokenForThreeWinStreak { get; set; }
    [Field(15)] public partial int TokensToEasy { get; set; }
    [Field(16)] public partial int TokensToHard { get; set; }
    [Field(17), Usual(1)] public partial int SameOpponentRematchInHours { get; set; }
    [Field(18), Usual(4)] public partial int SameOpponentRebattleInHours { get; set; }
    /// <summary>
    /// A factor: the usual 1.5 turns 10 medals into 15, while the usual 1 for trophies below
    /// changes nothing.
    /// </summary>
    [Field(19), Usual(1.5)] public partial double RevengeMedalMultiplier { get; set; }
    [Field(20), Usual(1)] public partial double RevengeTrophyMultiplier { get; set; }
    [Field(21)] public partial OrderedDictionary<ArenaStanding, double>? MedalsMultiplier { get; set; }
    [Field(22), Usual(24)] public partial int RevengeMaxInHours { get; set; }
    [Field(23), Usual(24)] public partial int RetryMaxInHours { get; set; }
    [Field(24), Usual(8)] public partial int NewOpponentInHours { get; set; }
    [Field(25)] public partial int PoolDurationInDays { get; set; }
    /// <summary>
    /// Graded and positive, so the order of the entries matters and none may be zero.
    /// </summary>
    [Field(26), Positive, Graded] public partial List<int>? CurveProtectionUpsell { get; set; }
    [Field(27), Usual(8)] public partial int ProtectionDurationUpsell { get; set; }
    /// <summary>
    /// Names an arena bot by id, as does the next member, so both must match existing bots.
    /// </summary>
    [Field(28), Refers(To.ArenaBot)] public partial string? BotIdFtueBeforeReroll { get; set; }
    [Field(29), Refers(To.ArenaBot)] public partial string? BotIdFtueAfterReroll { get; set; }
    /// <summary>
    /// A factor below one reduces: the usual 0.1 leaves 1 medal of 10. The trophy factor below has
    /// no usual value and must be set knowingly.
    /// </summary>
    [Field(30), Usual(0.1)] public partial double CheaterMedalsModifier { get; set; }
    [Field(31)] public partial double CheaterTrophyModifier { get; set; }
    [Field(32), Usual(24)] public partial int ProtectionTimeBetweenUpsell { get; set; }
    [Field(33), Graded] public partial OrderedDictionary<ArenaStanding, int>? StandingMedalBonus { get; set; }
    [Field(34), Refers(To.Adjustment)] public partial string? BotBattleAdjustment { get; set; }
}
