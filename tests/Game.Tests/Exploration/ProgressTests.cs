/*
 * Checks what the models of a served game know of the player's progress. One test runs the game
 * until the exploration state has come in; the others put quest data made by hand into the
 * TieredQuestsModel and read back its order, its count of new quests and its locks. The models
 * come from the static ApplicationFacade, while the served game belongs to one test and is
 * disposed after it.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>How far the player is: on the map, in the tutorials and in the quest lines.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void The_boot_learns_where_the_player_is()
    {
        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        _served.Game.RunUntil(() => exploration.ExplorationState != null);

        Assert.NotNull(exploration.GetCurrentRegionData());
        Assert.True(exploration.CanEnterExploration());
        Assert.True(ApplicationFacade.GetModel<TutorialsModel>().TutorialStatesObtained);
    }

    [Fact]
    public void Quest_lines_come_by_priority_and_stay_when_an_answer_has_none()
    {
        // "first" and "second" share priority 5 and keep their order in the list, while "low" with
        // 1 goes behind them.
        var data = new TieredQuestStateData { QuestList = [Quest("low", 1), Quest("first", 5), Quest("second", 5)] };
        var migrations = 0;
        ApplicationFacade.GetEventBus<TieredQuestsEventBus>().MigrateQuests.Connect(() => migrations++);

        Quests.SetTieredQuestState(data, updateSync: true, triggersBus: true);
        // An answer without data must neither empty the list nor call for a migration, so the
        // count below stays at 1.
        Quests.SetTieredQuestState(null, updateSync: false, triggersBus: false);

        Assert.Equal(["first", "second", "low"], Quests.GetTieredQuestState().Select(quest => quest.QuestId));
        Assert.Equal(1, migrations);
    }

    [Fact]
    public void A_quest_line_is_new_until_its_end_has_been_seen()
    {
        // The second quest is of the event type and no event is there for it, so only "coins"
        // counts as new.
        var (quest, unseen) = (Quest("coins", 1), Quest("without its event", 1));
        unseen.QuestType = (int)TieredQuestType.Event;
        Quests.SetTieredQuestState(new TieredQuestStateData { QuestList = [quest, unseen] }, updateSync: false, triggersBus: false);
        Assert.Equal(1, Quests.GetNewQuestCount());

        ApplicationFacade.GetResource<LocalSaveFile>().QuestEndTimestampDict["coins"] = quest.EndTimestamp;
        Assert.Equal(0, Quests.GetNewQuestCount());

        // The end moves from 1000 to 1001 and no longer equals the saved one, which makes the same
        // quest new again.
        quest.EndTimestamp++;
        Assert.Equal(1, Quests.GetNewQuestCount());
    }

    /// <summary>
    /// The last three values tell whether easy, medium and hard are locked. With medium unlocked
    /// for "coins" only hard stays shut; an unlock for another quest leaves medium shut too; an
    /// event quest locks no tier.
    /// </summary>
    [Theory]
    [InlineData(TieredQuestType.Resources, "coins", false, false, true)]
    [InlineData(TieredQuestType.Scales, "unknown", false, true, true)]
    [InlineData(TieredQuestType.Event, "unknown", false, false, false)]
    public void Tiers_open_one_by_one(TieredQuestType type, string unlockedQuest, params bool[] locked)
    {
        var quest = Quest("coins", 1);
        quest.QuestType = (int)type;
        quest.TierStates = [.. new[] { "easy", "medium", "hard" }.Select(id => new TieredQuestTierState { TierId = id, CompletionCount = 1 })];
        var unlocked = new Dictionary<string, List<string>> { [unlockedQuest] = ["medium"] };
        Quests.SetTieredQuestState(
            new TieredQuestStateData { QuestList = [quest], UnlockedState = unlocked }, updateSync: false, triggersBus: false);

        Assert.Equal(locked, quest.TierStates.Select(tier => Quests.IsTierLocked(quest, tier)));
        Assert.Equal(0, Quests.GetCurrentTierIndex(quest));
    }

    private static TieredQuestState Quest(string id, int priority) => new() { QuestId = id, Priority = priority, EndTimestamp = 1000 };
}
