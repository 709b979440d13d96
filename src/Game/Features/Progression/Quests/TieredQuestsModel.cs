using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The quest lines that are open to the player, and how far each has been played.</summary>
public sealed partial class TieredQuestsModel : IModel
{
    private TieredQuestStateData _state = new();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Takes the server's word on all quest lines. Without one the held state stays.</summary>
    /// <param name="data">The state that an answer carried, if any.</param>
    /// <param name="updateSync">Whether the refreshes are to be planned anew.</param>
    /// <param name="triggersBus">Whether anybody is told.</param>
    public void SetTieredQuestState(TieredQuestStateData? data, bool updateSync, bool triggersBus)
    {
        _state = data ?? _state;
        _state.QuestList = [.. _state.QuestList.OrderByDescending(quest => quest.Priority)];
        if (!triggersBus)
        {
            return;
        }

        var bus = ApplicationFacade.GetEventBus<TieredQuestsEventBus>();
        if (updateSync)
        {
            bus.QuestsReceived.Invoke();
        }

        if (!_state.QuestMigrationDone)
        {
            bus.MigrateQuests.Invoke();
        }
    }

    /// <summary>The most important quest line comes first.</summary>
    public IReadOnlyList<TieredQuestState> GetTieredQuestState() => _state.QuestList;

    public IReadOnlyList<string> GetPlayerEarlyAccessList() => _state.EarlyAccessList;

    public TieredQuestState? GetTieredQuestStateById(string questId) => _state.QuestList.Find(quest => quest.QuestId == questId);

    /// <summary>In milliseconds; below 0 once it is due.</summary>
    public long GetFreeTimeRemaining(TieredQuestState quest) => quest.EventFreeResetTime - Now;

    /// <summary>The largest number when there is no quest line.</summary>
    public long GetEarliestQuestEndTime() => GetTieredQuestState().Select(quest => quest.EndTimestamp).DefaultIfEmpty(long.MaxValue).Min();

    /// <summary>A quest line is new again whenever it ends at another time than the one that the player has seen.</summary>
    public bool IsQuestNew(TieredQuestState quest) =>
        !ApplicationFacade.GetResource<LocalSaveFile>().QuestEndTimestampDict.TryGetValue(quest.QuestId, out var seenEnd)
        || seenEnd != quest.EndTimestamp;

    public int GetNewQuestCount() => GetTieredQuestState().Count(IsQuestNew);

    public void Clear() => _state = new TieredQuestStateData();
}
