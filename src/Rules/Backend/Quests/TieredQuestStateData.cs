using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The quest lines that the player can see now. It always travels as a whole.</summary>
public sealed class TieredQuestStateData
{
    [SfcParameter("questList")] public List<TieredQuestState> QuestList { get; set; } = [];
    [SfcParameter("earlyAccessList")] public List<string> EarlyAccessList { get; set; } = [];

    /// <summary>False while progress in the older quests still waits to be moved into quest lines.</summary>
    [SfcParameter("questMigrationDone")] public bool QuestMigrationDone { get; set; }

    /// <summary>The unlocked tiers of each quest.</summary>
    [SfcParameter("unlockedList")] public Dictionary<string, List<string>> UnlockedState { get; set; } = [];
}
