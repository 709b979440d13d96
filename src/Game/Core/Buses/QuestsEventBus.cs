/*
 * Passes quest requests and their results between features. GoToQuestBattle and ResetEventProgress
 * carry the QuestState they concern; the others are bare signals, so their listeners have to look
 * up the states themselves.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Quests of the older kind.</summary>
public sealed class QuestsEventBus : EventBus
{
    public readonly BusEvent GetQuestStates = new();
    public readonly BusEvent QuestStatesReceived = new();
    public readonly BusEvent UpdateNotifcations = new();
    public readonly BusEvent ResetEventProgressDone = new();
    public readonly BusEvent QuestStatesUpdated = new();
    public readonly BusEvent QuestBrimloLoaded = new();
    public readonly BusEvent<QuestState> GoToQuestBattle = new();
    public readonly BusEvent<QuestState> ResetEventProgress = new();
}
