/*
 * Carries quest signals between senders and listeners that need not know each other, and holds no
 * quest state itself.
 */
using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Quests with tiers.</summary>
public sealed class TieredQuestsEventBus : EventBus
{
    public readonly BusEvent QuestsUpdated = new();
    /// <summary>
    /// TieredQuestsModel raises it after storing and sorting the state, if both updateSync and
    /// triggersBus are set, so listeners already read the new list.
    /// </summary>
    public readonly BusEvent QuestsReceived = new();

    /// <summary>Payload: tieredQuestEconomyData, repetitionCount.</summary>
    public readonly BusEvent<TieredQuestEconomyData, int> AutoCompleteQuestExploration = new();
    public readonly BusEvent AutoCompleteQuestCompleted = new();
    public readonly BusEvent ResetEventProgressDone = new();

    /// <summary>Payload: earlyAccessId.</summary>
    public readonly BusEvent<string> BuyEarlyAccess = new();

    /// <summary>Payload: questId.</summary>
    public readonly BusEvent<string> StartQuest = new();
    public readonly BusEvent QuestStarted = new();
    /// <summary>
    /// Follows QuestsReceived, but needs no updateSync: it repeats with each announced state until
    /// QuestMigrationDone is true.
    /// </summary>
    public readonly BusEvent MigrateQuests = new();
    public readonly BusEvent RepairQuests = new();

    /// <summary>Payload: tieredQuestState, tierId, completion.</summary>
    public readonly BusEvent<TieredQuestState, string, int> GoToQuestBattle = new();
    /// <summary>
    /// Payload: tieredQuestState.
    /// </summary>
    public readonly BusEvent<TieredQuestState> ResetEventProgress = new();
}
