/*
 * Holds the progress of a quest line in three levels: the line, its tiers and their battles.
 * QuestRules.CreateLine fills them from the content, and the other rules there read them to find
 * the next battle, the locked tiers and the cost of going on.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>One quest line.</summary>
public sealed class TieredQuestState
{
    [SfcParameter("questId")] public string QuestId { get; set; } = "";
    /// <summary>
    /// A TieredQuestType as a number; the rules cast it before they compare or switch.
    /// </summary>
    [SfcParameter("questType")] public int QuestType { get; set; }

    /// <summary>Lost battles that the player paid to go on with.</summary>
    [SfcParameter("continueCount")] public int ContinueCount { get; set; }

    [SfcParameter("endTimestamp")] public long EndTimestamp { get; set; }
    [SfcParameter("evntFreeResetTime")] public long EventFreeResetTime { get; set; }
    [SfcParameter("evntPaidReset")] public int EventPaidResetCount { get; set; }
    /// <summary>
    /// The order matters: the first tier is never locked, and a tier of an event is judged by the
    /// wins in the one just before it.
    /// </summary>
    [SfcParameter("tierStates")] public List<TieredQuestTierState> TierStates { get; set; } = [];
    [SfcParameter("started")] public bool Started { get; set; }
    [SfcParameter("priority")] public int Priority { get; set; }
}

public sealed class TieredQuestTierState
{
    [SfcParameter("tierId")] public string TierId { get; set; } = "";

    /// <summary>Battles won in this tier.</summary>
    [SfcParameter("completionCount")] public int CompletionCount { get; set; }

    /// <summary>
    /// The next battle is found by its number, not its place: after 2 wins it is the one with
    /// CompletionId 3.
    /// </summary>
    [SfcParameter("completionStates")] public List<TieredQuestCompletionState> CompletionStates { get; set; } = [];
}

/// <summary>One battle of a tier. Content is named by its guid.</summary>
public sealed class TieredQuestCompletionState
{
    /// <summary>Counts from 1.</summary>
    [SfcParameter("completionId")] public int CompletionId { get; set; }

    [SfcParameter("battleGuid")] public string BattleGuid { get; set; } = "";
    [SfcParameter("economyGuid")] public string EconomyGuid { get; set; } = "";
    /// <summary>
    /// Counts from 0 within the set that BattleGuid names. With a start of 7, battle 1 and three
    /// suited places, (7 + 1) % 3 = 2 picks the third of them.
    /// </summary>
    [SfcParameter("battleIndex")] public int BattleIndex { get; set; }
    [SfcParameter("challengeGuid")] public string ChallengeGuid { get; set; } = "";
}
