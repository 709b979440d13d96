namespace Kelvar.Data;

/// <summary>One battle of a tier.</summary>
[Record]
public partial class TieredQuestCompletionInfo
{
    [Field(1)] public partial int CompletionNumber { get; set; }
    [Field(2)] public partial string? TieredQuestEconomyId { get; set; }
    [Field(3)] public partial bool IsVip { get; set; }
    [Field(4)] public partial string? TieredQuestBattleId { get; set; }
    [Field(5)] public partial bool HasChallenge { get; set; }
    [Field(6)] public partial string? ChallengeId { get; set; }
    [Field(7)] public partial string? ChallengeRewardId { get; set; }
}
