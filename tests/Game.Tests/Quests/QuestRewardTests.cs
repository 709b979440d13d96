/*
 * Tests which reward, and how much of it, TieredQuestsModel picks to stand for a quest battle. The
 * constructor registers the databases and fills in single rewards, weighted choices and a chest.
 * Each case then joins some of them to one list, "whole", and asks the model through an economy
 * that names the list and the kind played for.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Player;

namespace Kelvar.Game.Tests.Quests;

/// <summary>Which of its rewards stands for a quest battle.</summary>
public sealed class QuestRewardTests : IDisposable
{
    private readonly RewardContent _rewards = new();
    private readonly TieredQuestsDatabase _quests = new();

    public QuestRewardTests()
    {
        DatabaseManager.Content.Add(_quests);
        DatabaseManager.Content.Add(new DragonDatabase());
        _rewards.AddResource(ResourceType.Coin, 50);
        _rewards.AddResource(ResourceType.Fish, 7);
        _rewards.AddResource(ResourceType.ScaleSavageStandard);
        _rewards.AddResource(ResourceType.ScaleCunningStandard);
        _rewards.AddTrust("trust", "ramtu_frostfleece", 30);
        // A choice hands out a fixed amount whichever entry is drawn, here 2 scales and below 3
        // fish or coins.
        _rewards.AddWeighted("scales", 2, ("ScaleSavageStandard", 1), ("ScaleCunningStandard", 1));
        _rewards.AddWeighted("catch", 3, ("Fish", 1), ("Coin", 1));
        _rewards.AddList("chest", "Coin").GetComponent<RewardTypeData>()!.IsChest = true;
    }

    public void Dispose() => _rewards.Dispose();

    /// <summary>
    /// Equal entries add up: three times "scales" with 2 each gives 6, marked as any scale because
    /// the kind is drawn. A choice that may bring fish counts as fish. A chest beats the kind and
    /// shows the whole list with amount 0. If nothing fits, there is no reward.
    /// </summary>
    [Theory]
    [InlineData("Coin Fish", QuestRewardType.Fish, "Fish", 7, false)]
    [InlineData("Coin trust", QuestRewardType.Trust, "trust", 30, false)]
    [InlineData("Coin catch", QuestRewardType.Fish, "Fish", 3, false)]
    [InlineData("Coin scales scales scales", QuestRewardType.Special2, "ScaleSavageStandard", 6, true)]
    [InlineData("Fish ScaleCunningStandard", QuestRewardType.BlueScale, "ScaleCunningStandard", 1, false)]
    [InlineData("Fish chest", QuestRewardType.Fish, "whole", 0, false)]
    [InlineData("Coin Fish", QuestRewardType.Egg, null, null, null)]
    public void It_is_a_chest_or_the_first_of_the_kind_that_is_played_for(string rewards, QuestRewardType kind, string? shown, int? amount, bool? isAnyScale)
    {
        _rewards.AddList("whole", rewards.Split(' '));
        _quests.Add("economy", new TieredQuestEconomyData { Id = "economy", RewardId = "whole", QuestRewardType = kind });

        var reward = new TieredQuestsModel().GetRewardForCompletion(new() { TieredQuestEconomyId = "economy" });

        // Least and greatest amount are held against the same number, and a missing reward turns
        // all four values into null.
        Assert.Equal((shown, amount, amount, isAnyScale), (reward?.RewardEntity.Name, reward?.MinAmount, reward?.MaxAmount, reward?.IsAllScaleReward));
    }
}
