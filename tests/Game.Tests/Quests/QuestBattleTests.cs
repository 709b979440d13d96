/*
 * Builds quest battles from hand-made content and judges teams against challenges, both through
 * TieredQuestsModel. A ServedGame per test carries the models and databases that the static
 * properties reach. Entries are added to its content first, and then the model is asked to find
 * them by the ids and guids in the quest's state.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Quests;

/// <summary>The battles of quest lines, and what their challenges ask for.</summary>
public sealed class QuestBattleTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    private static TieredQuestsDatabase Content => TieredQuestsDatabase.Get();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_battle_is_put_together_from_the_content()
    {
        // The number 2 ties this entry to the state below, whose CompletionId is 2 as well. From
        // here comes the reward of the challenge, while the challenge itself is named by the
        // state.
        Content.Add("quest_trial", new TieredQuestData
        {
            Id = "quest_trial",
            QuestTierInfoList =
            [
                new() { TierId = "easy", TieredQuestCompletionInfoList = [new() { CompletionNumber = 2, ChallengeRewardId = "extra" }] },
            ],
        });
        RewardsDatabase.Get().Add("pay", new ResourceRewardData { ResourceType = ResourceType.Coin });
        Content.Add("economy", new TieredQuestEconomyData { Guid = "economy", EnergyCost = 4, RewardId = "pay" });
        Content.Add("bring", new ChallengeData { Guid = "challenge", Id = "bring" });
        // Key, Guid and Id differ on purpose: the state points to the Guid, while the assertion
        // looks the same set up by its Id. Two battles are needed so that index 1 can be told from
        // a default of 0.
        Content.Add("battles", new TieredQuestBattleData
        {
            Guid = "battles",
            Id = "set",
            Difficulty = TieredQuestBattleDifficulty.Medium,
            BattleDataList = [new(), new()],
        });
        var last = new TieredQuestCompletionState
        {
            CompletionId = 2,
            BattleGuid = "battles",
            EconomyGuid = "economy",
            BattleIndex = 1,
            ChallengeGuid = "challenge",
        };
        // The first battle has a number but no links to content, which makes it the case that
        // can't be put together.
        var tier = new TieredQuestTierState { TierId = "easy", CompletionStates = [new() { CompletionId = 1 }, last] };
        var quest = new TieredQuestState { QuestId = "quest_trial", TierStates = [tier] };

        var battle = Quests.GetQuestSetupWrapper(quest, "easy", 2)!;

        Assert.Same(Content.GetTieredQuestBattleById("set")!.BattleDataList![1], battle.BattleData);
        var setup = battle.BattleSetupInfo;
        // The battle is the second of two, and its energy cost of 4 comes from the economy.
        Assert.Equal((BattleType.TieredQuest, 4, new BattleModel.BattleProgress(2, 2)), (setup.Type, setup.EnergyCost.Cost, setup.BattleProgress));
        Assert.Equal(BattleModel.DifficultyGraphicSetting.Dusk, setup.GraphicSetting);
        Assert.Equal(ResourceType.Coin, Assert.Single(setup.RewardsToGive).GetComponent<ResourceRewardData>()!.ResourceType);
        // The state held the guid "challenge", but the setup carries the Id "bring" of the entry
        // found by it.
        Assert.Equal(("bring", "extra"), (setup.ChallengeDataId, setup.ChallengeRewardId));
        // A battle whose content is not named gives null and throws nothing.
        Assert.Null(Quests.GetQuestSetupWrapper(quest, "easy", 1));
    }

    /// <summary>
    /// An amount of 0 asks for none at all: it is met for crossbreeds, of which the team has none,
    /// but not for red, as one red dragon is there. Upper and lower case make no difference to a
    /// colour. A name that is not known fails even with 0, so a typing error in the content never
    /// counts as a challenge met.
    /// </summary>
    [Theory]
    [InlineData(ChallengeArgumentType.Crossbreed, "", 0, true)]
    [InlineData(ChallengeArgumentType.Crossbreed, "", 1, false)]
    [InlineData(ChallengeArgumentType.Color, "Red", 1, true)]
    [InlineData(ChallengeArgumentType.Color, "red", 0, false)]
    [InlineData(ChallengeArgumentType.Color, "red", 6, false)]
    [InlineData(ChallengeArgumentType.Color, "mauve", 0, false)]
    [InlineData(ChallengeArgumentType.Species, "nobody", 0, false)]
    [InlineData(ChallengeArgumentType.Rarity, "mythical", 0, false)]
    [InlineData(ChallengeArgumentType.Dragon, "nobody", 0, false)]
    public void A_challenge_counts_the_dragons_that_qualify(ChallengeArgumentType argument, string parameter, int amount, bool isCompleted)
    {
        // The entry can have the same key in each case, since each case gets a game of its own.
        Content.Add("bring", new ChallengeData
        {
            ChallengeType = ChallengeType.Bring,
            ChallengeArgumentType = argument,
            ArgumentParameter = parameter,
            Amount = amount,
        });

        // The first five dragons have a colour each.
        var team = ApplicationFacade.GetModel<PlayerModel>().Dragons.AllDragons;

        Assert.Equal(isCompleted, Quests.HasCompletedChallenge("bring", team));
    }
}
