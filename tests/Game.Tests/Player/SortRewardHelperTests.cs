/*
 * Checks the order that SortRewardHelper gives to reward ids under the rules for draft boxes and
 * for reward videos. Each expected list is reversed, sorted in place and compared with itself.
 */
using Kelvar.Data;

namespace Kelvar.Game.Tests.Player;

public sealed class SortRewardHelperTests : IDisposable
{
    private readonly RewardContent _content = new();

    public SortRewardHelperTests()
    {
        foreach (var type in new[]
        {
            ResourceType.Fish, ResourceType.PuzzleEnergy, ResourceType.DragonTokenBasic,
            ResourceType.ScaleDefenderStandard, ResourceType.ScaleTacticalPolished, ResourceType.ScaleValorousFlawless,
        })
        {
            _content.AddResource(type);
        }

        _content.AddTrust("trust", "mossback", 1);
        _content.Add("dragon", RewardType.Dragon);
        _content.Add("sheep", RewardType.Sheep);
        _content.AddList("dragon first", "dragon", "Fish");
        // The first entry decides the kind, not the heaviest: this one sorts behind sheep as a
        // scale, while "dragon first" sorts before it.
        _content.AddWeighted("scale first", 1, ("ScaleTacticalPolished", 1), ("dragon", 9));
        // A list that names itself, so the search for its first reward has to end without finding
        // one.
        _content.AddList("snake", "snake");
    }

    /// <summary>
    /// Descending turns the kinds round, yet an unknown id stays last in both directions.
    /// </summary>
    public static TheoryData<SortRewardsBase, bool, string[]> Orders => new()
    {
        { new SortDraftBoxRewards(), true, ["trust", "ScaleTacticalPolished", "Fish"] },
        { new SortDraftBoxRewards(), true, ["DragonTokenBasic", "sheep", "ScaleDefenderStandard", "ScaleValorousFlawless"] },
        { new SortRewardVideoRewards(), true, ["sheep", "DragonTokenBasic", "ScaleValorousFlawless", "ScaleDefenderStandard"] },
        { new SortDraftBoxRewards(), true, ["trust", "dragon first", "sheep", "scale first", "Fish", "PuzzleEnergy", "unknown"] },
        { new SortDraftBoxRewards(), false, ["snake", "Fish", "dragon", "trust", "unknown"] },
    };

    public void Dispose() => _content.Dispose();

    [Theory]
    [MemberData(nameof(Orders), DisableDiscoveryEnumeration = true)]
    public void Rewards_stand_in_the_order_of_their_kinds(SortRewardsBase order, bool ascending, string[] expected)
    {
        var rewards = expected.Reverse().ToList();
        SortRewardHelper.Sort(rewards, order, ascending);
        Assert.Equal(expected, rewards);
    }
}
