/*
 * Carries one older quest with its missions as plain values; the newer quest lines are kept in
 * TieredQuestState. The short text in each attribute is the key that names a value in the message,
 * so it has to match what the other side uses, whatever the property is called.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A quest of the older kind, which answers still carry.</summary>
public sealed class QuestState
{
    [SfcParameter("qsid")] public string QuestStateId { get; set; } = "";
    [SfcParameter("qt")] public int QuestType { get; set; }
    [SfcParameter("cmi")] public int CurrentMissionIndex { get; set; }
    [SfcParameter("rt")] public int RewardType { get; set; }
    /// <summary>
    /// A long of its own, as is the next free reset below; 0 is what both hold until something sets
    /// them.
    /// </summary>
    [SfcParameter("ets")] public long EndTimestamp { get; set; }
    [SfcParameter("enfrts")] public long EventNextFreeResetTimestamp { get; set; }
    [SfcParameter("eprn")] public int EventPaidResetNumber { get; set; }
    [SfcParameter("qcn")] public int ContinueNumber { get; set; }
    [SfcParameter("qms")] public List<QuestMissionState> QuestMissionStates { get; set; } = [];
}

public sealed class QuestMissionState
{
    [SfcParameter("qbdg")] public string QuestBattleDataGuid { get; set; } = "";
    [SfcParameter("qbii")] public int QuestBattleInfoIndex { get; set; }
    [SfcParameter("qedg")] public string QuestEconomyDataGuid { get; set; } = "";
}
