namespace Kelvar.Data.OnlineOptions;

/// <summary>The guild raid against the alpha.</summary>
[Record]
public partial class AlphaConfig
{
    [Field(1), Positive] public partial int TotalMatchTurns { get; set; }

    /// <summary>Hits that stun the alpha.</summary>
    [Field(2), Positive] public partial int StunValue { get; set; }
    [Field(4), Positive] public partial double CritChanceMulti { get; set; }

    /// <summary>In turns of the enemy.</summary>
    [Field(5), Positive] public partial int StunDuration { get; set; }
    [Field(6)] public partial List<AlphaChestConfig>? ChestConfigs { get; set; }
    [Field(7)] public partial int NumParticipationKeys { get; set; }
    [Field(8), Positive(AtLeast = 3600)] public partial int WorldAlphaDuration { get; set; }
    [Field(9)] public partial int WorldAlphaRefreshHour { get; set; }
    [Field(10)] public partial int WorldAlphaTimeoutDelay { get; set; }
    [Field(11), Positive] public partial int WorldAlphaBattleCost { get; set; }
}
