/*
 * Checks how RewardUtil reads rewards out of nested tables, where lists and weighted draws name
 * other entries by id. The constructor fills a RewardContent with single rewards, and each test
 * adds the lists and draws it needs before it calls an extraction. xUnit builds a new instance for
 * every test and disposes it afterwards, so ids such as "all" and "chest" can return with other
 * contents.
 */
using Kelvar.Data;
using static Kelvar.RewardComponentBlock;

namespace Kelvar.Game.Tests.Player;

public sealed class RewardUtilTests : IDisposable
{
    private readonly RewardContent _content = new();

    public RewardUtilTests()
    {
        // The totals expected below rest on these amounts: two entries of Coin come to 10, and one
        // of trust to 4.
        _content.AddResource(ResourceType.Coin, 5);
        _content.AddResource(ResourceType.Fish, 10);
        _content.AddResource(ResourceType.ScaleDefenderPolished);
        _content.AddResource(ResourceType.ScaleSavagePolished);
        _content.AddResource(ResourceType.ScaleSavageFlawless);
        _content.AddTrust("trust", "mossback", 4);
    }

    public void Dispose() => _content.Dispose();

    [Fact]
    public void A_chest_names_one_scale_of_each_grade_and_every_other_resource()
    {
        // Two of the three scales are polished. The later one, ScaleSavagePolished, is kept and
        // ScaleDefenderPolished drops out, while Coin may stand in the result twice.
        _content.AddWeighted("scales", 1, ("ScaleDefenderPolished", 1), ("ScaleSavageFlawless", 1), ("ScaleSavagePolished", 1));
        _content.AddList("chest", "Coin", "scales", "Coin", "trust");
        var (resources, sheep, dragon, trust) = (new List<ResourceType>(), new List<DragonRarity>(), false, false);

        RewardUtil.ExtractRewardsForChest("chest", resources, sheep, ref dragon, ref trust);

        Assert.Equal([ResourceType.Coin, ResourceType.ScaleSavageFlawless, ResourceType.ScaleSavagePolished, ResourceType.Coin], resources);
        Assert.True(trust);
        Assert.False(dragon);
    }

    [Fact]
    public void A_list_of_icons_has_one_scale_of_a_grade_over_all_its_rewards_or_else_their_amounts()
    {
        _content.AddList("first", "ScaleDefenderPolished", "Coin", "Coin");
        _content.AddList("second", "trust", "ScaleSavagePolished");
        var (possible, certain) = (new List<BaseReward>(), new List<BaseReward>());

        // The scale of a grade is chosen across both lists, so the polished one of "second"
        // displaces that of "first". Trust moves behind it, though it is listed before it.
        RewardUtil.SetupReward(possible, ["first", "second"], showProtection: true);
        // Here amounts are added up instead: two entries of 5 coins become one reward of 10.
        RewardUtil.SetupForRewardComponent(certain, "first");

        var coins = new ResourceReward(ResourceType.Coin, NoAmount);
        Assert.Equal([new Protection(), coins, coins, new RandomScaleReward(ResourceType.ScaleSavagePolished), new TrustReward(0)], possible);
        Assert.Equal([new ResourceReward(ResourceType.ScaleDefenderPolished, 1), new ResourceReward(ResourceType.Coin, 10)], certain);
    }

    [Fact]
    public void Odds_multiply_on_the_way_down_and_certain_things_stand_apart()
    {
        _content.AddWeighted("inner", 1, ("Coin", 1), ("Fish", 3));
        _content.AddWeighted("outer", 1, ("inner", 1), ("trust", 1));
        _content.AddWeighted("single", 1, ("ScaleSavageFlawless", 5));
        // "outer" gives inner 1/2, so Coin has 1/2 * 1/4 = 0.125, Fish 1/2 * 3/4 = 0.375 and trust
        // 0.5. "single" has one entry and is therefore certain, whatever its weight.
        _content.AddList("all", "Coin", "Coin", "outer", "single");

        var (guaranteed, chances) = RewardUtil.ExtractRewardsForChestWithOdds("all");

        Assert.Equal([ResourceType.Coin, ResourceType.ScaleSavageFlawless], guaranteed.Select(content => content.Resource));
        Assert.Equal([0.125, 0.375, 0.5], Assert.Single(chances).Select(content => content.Odds));
        Assert.Equal("mossback", chances[0][^1].TrustId);
    }

    [Fact]
    public void Trust_counts_once_for_each_draw()
    {
        _content.AddWeighted("draws", 3, ("trust", 1), ("Coin", 1));
        _content.AddList("all", "trust", "draws");
        var trust = new Dictionary<string, int> { ["mossback"] = 1 };

        RewardUtil.ExtractDragonTrust("all", trust, 2);

        // The start value 1 is kept, and the weight of trust within "draws" plays no part: 1 + 8 +
        // 24 = 33.
        Assert.Equal(1 + (2 * 4) + (2 * 3 * 4), trust["mossback"]);
    }

    [Fact]
    public void Amounts_are_told_apart_by_how_they_are_shown()
    {
        // The flag makes the list count as one chest, so its Fish is missing from the resource
        // totals below.
        _content.AddList("chest", "Fish").GetComponent<RewardTypeData>()!.IsChest = true;
        _content.AddList("all", "Coin", "chest", "trust", "Coin");

        Assert.Equal([("Coin", 10)], Totals(RewardUtil.GetResourceRewards("all")));
        Assert.Equal([("chest", 1)], Totals(RewardUtil.GetChestRewards("all")));
        Assert.Equal([("trust", 4)], Totals(RewardUtil.GetCardRewards("all")));
        Assert.NotNull(RewardUtil.GetSingleChestReward("all"));
        Assert.Same(RewardUtil.GetSingleChestReward("all"), RewardUtil.GetSingleChestReward("chest"));
        Assert.Null(RewardUtil.GetSingleChestReward("unknown"));
    }

    [Fact]
    public void The_first_reward_is_found_through_lists_and_draws()
    {
        _content.AddWeighted("draw", 1, ("Fish", 1), ("Coin", 1));
        _content.AddList("list", "draw", "Coin");

        // The first entry is taken at each level without drawing, so the equal weights don't
        // matter.
        Assert.Equal("Fish", RewardUtil.GetFirstRewardIdFromCollection(["list"]));
        Assert.Equal("", RewardUtil.GetFirstRewardIdFromCollection([]));
    }

    private static IEnumerable<(string?, double)> Totals(Dictionary<Entity, double> rewards) =>
        rewards.Select(total => (total.Key.Name, total.Value));
}
