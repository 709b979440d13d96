/*
 * Plays the map through the server's own commands, without a screen: ask for the cost, end the
 * battle, go on, fetch eggs. WinNode takes the player over one node and checks on the way that
 * nothing can be skipped or paid twice, so the long walks repeat these checks at all their nodes.
 * Place and NodeId read the position anew from _player at each use and therefore follow both his
 * moves and his replacement after a leap in time.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.GameServer;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Exploration;

public sealed class MapRoadTests : IDisposable
{
    private readonly TestWorld _world = new();
    /// <summary>
    /// Not readonly, because TestWorld.Later returns the player to go on with after the time has
    /// passed.
    /// </summary>
    private KeptPlayer _player;

    public MapRoadTests() => _player = _world.NewPlayer();

    private ExplorationState Place => _player.State.Exploration;

    /// <summary>
    /// Names count from 1 where the indices count from 0: region 2, chapter index 3, node index 5
    /// is R2C4N6.
    /// </summary>
    private string NodeId => $"R{Place.CurrentRegionNumber}C{Place.CurrentChapterIndex + 1}N{Place.CurrentNodeIndex + 1}";

    public void Dispose() => _world.Dispose();

    [Fact]
    public void The_whole_map_can_be_walked_and_every_reward_is_given_once()
    {
        var levels = new List<int>();
        while (Place.CurrentExplorationMode == ExplorationMode.Normal)
        {
            WinNode();
            // Entry i is the level after victory i + 1, so levels[2] below is the level after the
            // third battle.
            levels.Add(_player.PlayerLevel);
        }

        // The first hour's tutorials begin at these levels, and the last buildings ask for 28.
        Assert.Equal([1, 2, 3, 5, 7], [levels[2], levels[3], levels[5], levels[10], levels[16]]);
        Assert.InRange(levels[^1], 28, 32);
        Assert.Equal(6, Place.ExplorationModeStates[(int)ExplorationMode.Normal].CurrentRegionNumber);
    }

    [Fact]
    public void Each_region_of_the_second_mode_is_waited_for_and_the_first_follows_the_last()
    {
        _player.Map.MoveTo(ExplorationMode.Normal, 6, 2, 5);
        WinNode();
        // The appended 1 is the round after the last region, where the first has to come again.
        foreach (var region in Enumerable.Range(1, _player.Content.Exploration.SortedVuzezovidRegionDatas.Count).Append(1))
        {
            Assert.Equal((ExplorationMode.Vuzezovid, $"R{region}C1N1"), (Place.CurrentExplorationMode, NodeId));
            // Nine hours are too few and the tenth opens the region. Until then both the battle
            // and the egg quest are refused.
            _player = _world.Later(_player, TimeSpan.FromHours(9));
            Assert.Throws<CommandException>(() => _player.Map.GetBattleCost(NodeId));
            Assert.Throws<CommandException>(() => _player.Map.FetchEggs(1));
            _player = _world.Later(_player, TimeSpan.FromHours(1));
            while (Place.CurrentRegionNumber == region)
            {
                WinNode();
            }
        }
    }

    [Theory]
    [InlineData(0, 60, 150, 100)]
    [InlineData(5, 480, 1500, 292)]
    public void Region_and_chapter_pay_too_unless_the_node_overrides_them(int node, int fish, int coins, int experience)
    {
        _player.Map.MoveTo(ExplorationMode.Normal, 2, node == 0 ? 0 : 3, node);

        var given = _player.Map.EndBattle(NodeId, isVictory: true, alphaDamage: 0).RawResourcesGiven;

        Assert.Equal((fish, coins, experience), (given[(int)ResourceType.Fish], given[(int)ResourceType.Coin], given[(int)ResourceType.Xp]));
    }

    [Fact]
    public void An_alpha_keeps_its_wounds_and_what_was_said_before_is_not_said_again()
    {
        _player.Map.MoveTo(ExplorationMode.Normal, 1, 2, 5);

        Assert.Empty(_player.Map.EndBattle(NodeId, isVictory: false, alphaDamage: 2000).RawResourcesGiven);
        // A defeat pays nothing but keeps its 2000 damage for the next attempt. It also leaves the
        // node at "dialogue seen", so the talk before it is not due again.
        Assert.Equal((2000, NodeState.PreBattleDialogueSeen), (Place.AlphaDamageDealt, Place.CurrentNodeState));

        WinNode();
        Assert.Equal((2, 0, 0), (Place.CurrentRegionNumber, Place.AlphaDamageDealt, Place.AlphaStoredHp));
    }

    [Theory]
    [InlineData(ExplorationMode.Normal, 2, 3, 15, 3, 6)]
    [InlineData(ExplorationMode.Vuzezovid, 2, 2, 16, 8, 10)]
    public void The_egg_quest_costs_and_pays_for_each_repetition(ExplorationMode mode, int region, int repetitions, int energy, int least, int most)
    {
        _player.Map.MoveTo(mode, region, 0, 0);

        var given = _player.Map.FetchEggs(repetitions);

        Assert.InRange(given.RawResourcesGiven[(int)ResourceType.Egg], least, most);
        // The player begins with 30 energy. In the first mode 3 repetitions cost 5 each and bring
        // 1 to 2 eggs apiece, in the second 2 cost 8 each and bring 4 to 5.
        Assert.Equal(30 - energy, _player.Wallet[ResourceType.PuzzleEnergy]);
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0)]
    [InlineData(2, -3)]
    [InlineData(2, 7)]
    [InlineData(2, 858_993_460)]
    public void An_egg_quest_that_is_not_there_or_not_paid_gives_nothing(int region, int repetitions)
    {
        _player.Map.MoveTo(ExplorationMode.Normal, region, 0, 0);
        var eggs = _player.Wallet[ResourceType.Egg];

        // Region 1 has no egg quest, and 7 repetitions would cost 35 of 30 energy. 858,993,460
        // times 5 is 4 more than 2^32, so a 32-bit product would wrap round to an affordable 4.
        Assert.Throws<CommandException>(() => _player.Map.FetchEggs(repetitions));

        Assert.Equal((30, eggs), (_player.Wallet[ResourceType.PuzzleEnergy], _player.Wallet[ResourceType.Egg]));
    }

    private void WinNode()
    {
        // Name and request are taken before GoOn, since both are read from a position that moves.
        var id = NodeId;
        var here = new NextExplorationNodeRequest
        {
            Mode = Place.CurrentExplorationMode,
            RegionNumber = Place.CurrentRegionNumber,
            ChapterIndex = Place.CurrentChapterIndex,
            NodeIndex = Place.CurrentNodeIndex,
        };
        Assert.True(_player.Map.GetBattleCost(id) > 0);
        // Nobody goes on before the victory has been reported.
        Assert.Throws<CommandException>(() => _player.Map.GoOn(here));
        Assert.NotEmpty(_player.Map.EndBattle(id, isVictory: true, alphaDamage: 0).RawResourcesGiven);
        // The same victory reported twice pays once.
        Assert.Empty(_player.Map.EndBattle(id, isVictory: true, alphaDamage: 0).RawResourcesGiven);
        _player.Map.GoOn(here);
        var next = NodeId;
        // The repeated request still names the node left behind, so it has to be accepted without
        // a second step.
        _player.Map.GoOn(here);
        Assert.Equal(next, NodeId);
    }
}
