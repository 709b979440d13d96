/*
 * Asks the map model of a served game what a position means: how far the region is done, what kind
 * of step leads elsewhere, whether the second mode is open, which egg quest belongs there and
 * which dragon comes next. The model holds one current position as state, so
 * SetCurrentExplorationState or its two-step counterpart has to come before the questions. At
 * builds the positions, and tables of cases hold the expected answers.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;
using static Kelvar.Data.ExplorationMode;

namespace Kelvar.Game.Tests.Exploration;

/// <summary>What the player's position on the real map means.</summary>
public sealed class ExplorationTests : IDisposable
{
    private readonly ServedGame _served = new();

    private static ExplorationModelV2 Map => ApplicationFacade.GetModel<ExplorationModelV2>();

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_walk_through_the_first_region_finds_a_battle_and_a_reward_everywhere_and_the_alpha_at_the_end()
    {
        var chapters = ExplorationDatabase.Get().GetRegion(Normal, 1)!.Chapters!;
        var places = chapters.SelectMany((chapter, index) => chapter.Nodes!.Select((_, node) => At(Normal, 1, index, node))).ToList();

        // Index() pairs a place with the number of nodes before it, so one counter serves all
        // checks: 0 is the beginning of the region, Count - 1 the alpha, and behind + 1 the nodes
        // done once this one is complete.
        foreach (var (behind, place) in places.Index())
        {
            Map.SetCurrentExplorationState(place);
            Assert.NotNull(Map.GetCurrentNodeBattleData());
            Assert.NotNull(Map.GetNodeVisibleRewardData(place));
            Assert.NotEmpty(Map.GetCurrentNodeRewardData());
            Assert.Equal((behind == 0, behind == places.Count - 1), (Map.IsBeginningOfRegion(), Map.IsCurrentNodeAlpha()));

            Map.SetCurrentNodeState(NodeState.Complete);
            Map.GetRegionProgress(out var done, out var all);
            // The new state went to the map, yet place still says NotStarted: the model must not
            // write into the position it was given.
            Assert.Equal((behind + 1, places.Count, NodeState.NotStarted), (done, all, place.CurrentNodeState));
        }
    }

    [Fact]
    public void Steps_are_told_apart_and_what_lies_behind_has_been_reached()
    {
        (ExplorationState From, ExplorationState To, RegionDestination Step, bool IsReached)[] cases =
        [
            (At(Normal, 2, 1, 1), At(Normal, 2, 1, 1), RegionDestination.NoDestination, true),
            (At(Normal, 2, 1, 1), At(Normal, 2, 1, 2), RegionDestination.NewNode, false),
            (At(Normal, 2, 1, 1), At(Normal, 2, 2, 0), RegionDestination.NewChapter, false),
            (At(Normal, 2, 1, 1), At(Normal, 3, 0, 0), RegionDestination.NewRegion, false),
            (At(Normal, 2, 1, 1), At(Vuzezovid, 2, 1, 1), RegionDestination.FirstVuzezovidRegion, false),
            (At(Vuzezovid, 2, 0, 0), At(Vuzezovid, 1, 2, 3), RegionDestination.NewVuzezovidRegion, true),
            (At(Vuzezovid, 2, 0, 0), At(Normal, 2, 1, 0), RegionDestination.NewChapter, true),
        ];

        // A change of mode is not a kind of step by itself: from region 2 of the second mode to
        // chapter index 1 of region 2 in the first is a mere NewChapter, and counts as reached. So
        // does the very place where the player stands.
        Assert.All(cases, row =>
        {
            var to = row.To;
            Map.SetCurrentExplorationState(row.From);
            Assert.Equal(row.Step, Map.GoneTo(to));
            Assert.Equal(
                row.IsReached,
                Map.HasReachedNode(to.CurrentExplorationMode, to.CurrentRegionNumber, to.CurrentChapterIndex, to.CurrentNodeIndex, to.CurrentNodeState));
        });
    }

    [Fact]
    public void The_second_mode_waits_for_its_time()
    {
        var place = At(Vuzezovid, 1, 0, 0);
        place.VuzezovidStartTimestamp = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp + TimeModel.HoursToMsLong;
        Map.SetNextExplorationStates(place);
        Map.UpdateCurrentExplorationState();
        // The "or" inside Assert.False demands that both answers are no.
        Assert.False(Map.CanEnterExploration() || Map.IsReadyForNextRegion());

        // One hour ahead less two hours is one hour ago. The start is moved on the live state
        // without another update, so the answer has to be worked out when it is asked for.
        Map.ExplorationState!.VuzezovidStartTimestamp -= 2 * TimeModel.HoursToMsLong;
        Assert.True(Map.CanEnterExploration());
    }

    [Fact]
    public void Each_region_but_the_very_first_has_its_egg_quest()
    {
        var regions = ExplorationDatabase.Get().SortedNormalRegionDatas.Count;
        ExplorationDatabase.Get().Add("Vuzezovid_1", new RegionData { Mode = Vuzezovid, Number = 1 });
        // egg_R1 is registered too, so the null for region 1 comes from the rule and not from a
        // missing quest. The second mode counts on after the first: its region 1 belongs to number
        // regions + 1.
        foreach (var id in Enumerable.Range(1, regions + 1).Select(region => $"egg_R{region}"))
        {
            TieredQuestsDatabase.Get().Add(id, new TieredQuestEconomyData { Id = id });
        }

        Assert.Equal([null, "egg_R2", $"egg_R{regions + 1}"], new[] { At(Normal, 1, 0, 0), At(Normal, 2, 0, 0), At(Vuzezovid, 1, 0, 0) }.Select(place =>
        {
            Map.SetCurrentExplorationState(place);
            return ApplicationFacade.GetModel<TieredQuestsModel>().GetCurrentEggQuestEconomy()?.Id;
        }));
    }

    [Fact]
    public void The_next_dragon_is_the_first_on_the_way_that_the_player_never_had()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        player.ResetOwnedDragons(["kittu_skyribbon", "kitsw_violetwhirl"]);
        (ExplorationState Place, NodeState State, string Dragon, int Battles)[] cases =
        [
            (At(Normal, 1, 0, 3), NodeState.NotStarted, "saifo_fernspar", 2),
            (At(Normal, 1, 0, 3), NodeState.BattleWon, "saifo_fernspar", 1),
            (At(Normal, 1, 0, 4), NodeState.Complete, "saiwi_goldstay", 18),
        ];

        Assert.All(cases, row =>
        {
            Map.SetCurrentExplorationState(row.Place);
            // The node's state has to follow the position, which brings a state of its own and
            // would replace this one.
            Map.SetCurrentNodeState(row.State);
            // The battle at the current node counts until it is won: the same place is 2 battles
            // away from the dragon with NotStarted and 1 with BattleWon.
            Assert.Equal((row.Dragon, row.Battles), (NextDragon.Find()?.Kind.Id, NextDragon.Find()?.Battles));
        });
    }

    [Fact]
    public void A_dragon_that_a_battle_ahead_brings_is_announced_with_that_battle_until_it_is_won()
    {
        (ExplorationState Place, string Kind, string? Battle)[] cases =
        [
            (At(Normal, 1, 0, 3), "kittu_skyribbon", "Battle 11 (Thistle Downs)"),
            (At(Normal, 1, 2, 0), "kittu_skyribbon", null),
            (At(Normal, 1, 2, 0), "saiwi_goldstay", "Battle 6 (Hoarfrost Reach)"),
        ];

        Assert.All(cases, row =>
        {
            Map.SetCurrentExplorationState(row.Place);
            Assert.Equal(row.Battle, NextDragon.TellPlacesOf(DragonDatabase.Get().GetDragonById(row.Kind)!));
        });
    }

    /// <summary>
    /// Regions count from 1, chapters and nodes from 0. The mode states stand in the order of the
    /// modes, because they are looked up by the mode's number. The node's state is left at its
    /// default, which the walk above expects to be NotStarted.
    /// </summary>
    private static ExplorationState At(ExplorationMode mode, int region, int chapter, int node) => new()
    {
        CurrentExplorationMode = mode,
        ExplorationModeStates = [new(), new() { ExplorationMode = Vuzezovid }],
        CurrentRegionNumber = region,
        CurrentChapterIndex = chapter,
        CurrentNodeIndex = node,
    };
}
