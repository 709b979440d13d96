/*
 * Checks how reward lists are opened, totalled and searched for what is certain. The constructor
 * fills a small database through Add, AddResource and AddList: "all" holds a chest with coins, an
 * inner list with fish and a dragon, and a name that doesn't exist. xUnit makes a new instance for
 * each test, so a test may change these rewards or add its own without touching the others. Event
 * stands for a running event and a player of level 2.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

public class RewardsDatabaseTests
{
    private readonly RewardsDatabase _rewards = new();
    private readonly GameContent _content = new();

    public RewardsDatabaseTests()
    {
        _content.Add(_rewards);
        AddResource("fish", ResourceType.Fish, 10);
        AddResource("coins", ResourceType.Coin, 5);
        // Dragon and sheep share one guid, so that the totals can show them counted together.
        Add("dragon", RewardType.Dragon).AddComponent<DragonRewardData>()!.DragonGuid = "mossback";
        Add("sheep", RewardType.Sheep).AddComponent<SheepRewardData>()!.SheepGuid = "mossback";
        AddList("inner", "fish", "dragon");
        AddList("chest", "coins").GetComponent<RewardTypeData>()!.IsChest = true;
        AddList("all", "chest", "inner", "missing");
    }

    [Fact]
    public void Lists_open_and_chests_stay_closed()
    {
        // "inner" gives way to its members, "chest" stands for itself, and "missing" adds nothing
        // instead of failing.
        Assert.Equal(["chest", "fish", "dragon"], Names(_rewards.GetRewardsForId("all")));
        Assert.Empty(_rewards.GetRewardsForId("missing"));
        Assert.Equal(["dragon"], _rewards.EvaluateDragonList("all"));
    }

    /// <summary>
    /// The bonus goes directly before the reward that triggers it, here coins before fish, not to
    /// the front of the whole list.
    /// </summary>
    [Fact]
    public void Running_events_add_their_rewards_in_front() =>
        Assert.Equal(["chest", "coins", "fish", "dragon"], Names(_rewards.GetRewardsForId("all", new Event())));

    [Fact]
    public void Totals_count_a_drawn_reward_as_its_first_entry_and_sheep_as_dragons()
    {
        var drawn = Add("drawn", RewardType.Weighted, 3);
        drawn.AddComponent<WeightedRewardData>()!.RewardGuids = new() { ["fish"] = 1, ["coins"] = 9 };

        var totals = _rewards.SplitFlattenReward(["drawn", "inner", "sheep"]);

        // Three draws count as three times the first entry, 3 × 10 fish, although coins weigh
        // more; "inner" adds another 10.
        Assert.Equal(new() { [ResourceType.Fish] = 40 }, totals.Resources);
        Assert.Equal(new() { ["mossback"] = 2 }, totals.Dragons);
    }

    [Fact]
    public void What_is_certain_lies_in_chests_too_and_is_never_drawn()
    {
        Add("drawn", RewardType.Weighted, 3).AddComponent<WeightedRewardData>()!.RewardGuids = new() { ["fish"] = 1 };
        _rewards.GetEntity("coins")!.GetComponent<RewardTypeData>()!.Amount = new Amount { AmountType = AmountType.Range, MinAmount = 4, MaxAmount = 9 };

        // Coins count with the least of their range, 4. Fish stay at 10 from "inner", though
        // "drawn" could give nothing else.
        Assert.Equal(new() { [ResourceType.Coin] = 4, [ResourceType.Fish] = 10 }, _rewards.GetCertainResources(AddList("gift", "all", "drawn")));
    }

    [Fact]
    public void A_list_that_holds_itself_is_told()
    {
        AddList("snake", "snake");
        Assert.Throws<InvalidDataException>(() => _rewards.GetRewardsForId("snake"));
    }

    [Fact]
    public void Amounts_can_follow_the_level_of_the_player()
    {
        var curves = new CurvesDatabase();
        _content.Add(curves);
        // Level 2 takes the second value, 8. Without a context the first one counts.
        curves.CreateEntity("growth").AddComponent<IntCurveData>()!.Curve = [7, 8];
        var head = new RewardTypeData { Amount = new Amount { AmountType = AmountType.Curve, AmountCurveGuid = "growth" } };

        Assert.Equal(7, _rewards.ExtractAmount(head));
        Assert.Equal(8, _rewards.ExtractAmount(head, new Event()));
    }

    private static IEnumerable<string?> Names(IEnumerable<Entity> rewards) => rewards.Select(reward => reward.Name);

    /// <summary>
    /// Least and greatest amount are equal, which leaves nothing to chance unless a test sets a
    /// range.
    /// </summary>
    private Entity Add(string name, RewardType type, int amount = 1)
    {
        var entity = _rewards.CreateEntity(name);
        entity.Name = name;
        var head = entity.AddComponent<RewardTypeData>()!;
        (head.RewardType, head.Amount) = (type, new Amount { MinAmount = amount, MaxAmount = amount });
        return entity;
    }

    private void AddResource(string name, ResourceType type, int amount) =>
        Add(name, RewardType.Resource, amount).AddComponent<ResourceRewardData>()!.ResourceType = type;

    /// <summary>
    /// Members are plain names, not looked up here, so a list can name itself or something missing.
    /// </summary>
    private Entity AddList(string name, params string[] members)
    {
        var entity = Add(name, RewardType.List);
        entity.AddComponent<ListRewardData>()!.RewardGuids = [.. members];
        return entity;
    }

    private sealed class Event : IRewardContext
    {
        public int PlayerLevel => 2;

        public IEnumerable<(string Trigger, string Bonus)> BonusRewards => [("fish", "coins")];
    }
}
