/*
 * Links one numbered battle of a tier to its economy record and its battles, both by id, and
 * optionally to a challenge with a reward of its own.
 */
namespace Kelvar.Data;

/// <summary>One battle of a tier.</summary>
[Record]
public partial class TieredQuestCompletionInfo
{
    [Field(1)] public partial int CompletionNumber { get; set; }
    [Field(2), Refers(To.QuestEconomy)] public partial string? TieredQuestEconomyId { get; set; }
    [Field(3)] public partial bool IsVip { get; set; }
    [Field(4), Refers(To.QuestBattle)] public partial string? TieredQuestBattleId { get; set; }
    /// <summary>
    /// A flag of its own: the two ids below are nullable and do not set it.
    /// </summary>
    [Field(5)] public partial bool HasChallenge { get; set; }
    [Field(6), Refers(To.Challenge)] public partial string? ChallengeId { get; set; }
    [Field(7), Refers(To.Reward)] public partial string? ChallengeRewardId { get; set; }
}
