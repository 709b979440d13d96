/*
 * Sets the length, stun rules, keys, chests and schedule of the raid, with the limits and usual
 * values of its numbers given beside them.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>The guild raid against the alpha.</summary>
[Record]
public partial class AlphaConfig
{
    [Field(1), Positive, Usual(15)] public partial int TotalMatchTurns { get; set; }

    /// <summary>Hits that stun the alpha.</summary>
    [Field(2), Positive, Usual(12)] public partial int StunValue { get; set; }
    [Field(4), Positive, Usual(2)] public partial double CritChanceMulti { get; set; }

    /// <summary>In turns of the enemy.</summary>
    [Field(5), Positive, Usual(2)] public partial int StunDuration { get; set; }
    /// <summary>
    /// One entry for each guild level; AlphaChestConfig holds the keys needed and the reward.
    /// </summary>
    [Field(6)] public partial List<AlphaChestConfig>? ChestConfigs { get; set; }
    [Field(7), Usual(5)] public partial int NumParticipationKeys { get; set; }
    /// <summary>
    /// Counted in seconds, the lower limit is one hour and the usual value 22 hours.
    /// </summary>
    [Field(8), Positive(AtLeast = 3600), Usual(79200)] public partial int WorldAlphaDuration { get; set; }
    [Field(9)] public partial int WorldAlphaRefreshHour { get; set; }
    [Field(10), Usual(300)] public partial int WorldAlphaTimeoutDelay { get; set; }
    [Field(11), Positive, Usual(1)] public partial int WorldAlphaBattleCost { get; set; }
}
