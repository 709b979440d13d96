/*
 * Checks the rules of BattleUtil on who may join a team, how saved teams are restored and which
 * battles are valid, and the results of a SimulationSeries. The test framework makes a new object
 * for each case, so each has its own content with two extra dragons. Only Member is shared, and
 * must not be changed.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Who may fight together, and against whom.</summary>
public class TeamRulesTests
{
    private static readonly PlayerDragonData Member = new() { Id = "blue", Uid = "1", Tier = 1 };

    private readonly StarterContent _content = new();

    public TeamRulesTests()
    {
        // The two names differ only in case. That "oldblue" is locked beside "youngblue" shows
        // that case is ignored when they are compared.
        _content.AddDragon("youngblue", DragonClass.Defender, 1, 1, 1, "", dragon => dragon.MetaName = "Ember");
        _content.AddDragon("oldblue", DragonClass.Defender, 1, 1, 1, "", dragon => dragon.MetaName = "EMBER");
        _content.Build();
        // Comes after both dragons have been added, so that the cache can take them in.
        _content.Dragons.BuildCache();
    }

    /// <summary>
    /// In turn the rows lock a dragon for the same Id as Member, the same Uid, tier 0 where babies
    /// are barred, a breed spot, and a shared MetaName where that is barred. The rows between them
    /// change one condition and leave the dragon free.
    /// </summary>
    [Theory]
    [InlineData("blue", "2", 1, "", true, true, true)]
    [InlineData("green", "1", 1, "", true, true, true)]
    [InlineData("green", "2", 1, "", false, false, false)]
    [InlineData("green", "2", 0, "", false, true, true)]
    [InlineData("green", "2", 0, "", true, true, false)]
    [InlineData("green", "2", 1, "spot", true, true, true)]
    [InlineData("oldblue", "2", 1, "", true, false, true)]
    [InlineData("oldblue", "2", 1, "", true, true, false)]
    public void A_dragon_joins_a_team_once_and_only_when_it_is_free(
        string id, string uid, int tier, string breedSpot, bool canBeBaby, bool canBeSameMetaName, bool isLocked)
    {
        var dragon = new PlayerDragonData { Id = id, Uid = uid, Tier = tier, BreedSpot = breedSpot };
        List<PlayerDragonData?> team = [Member, null, new PlayerDragonData { Id = "youngblue", Uid = "3", Tier = 1 }];

        Assert.Equal(isLocked, BattleUtil.IsDragonLockedFromTeam(_content.Dragons, dragon, team, canBeBaby, canBeSameMetaName));
        // The search for available dragons has no parameter for babies and lets them count. So the
        // green one of tier 0 in the fourth row is locked and yet available.
        Assert.Equal(!isLocked || !canBeBaby && tier == 0, IsAvailable(teamSize: 3));
        // The team holds two dragons and an empty place. With a size of 2 it is full, so even a
        // free dragon is of no use.
        Assert.False(IsAvailable(teamSize: 2));

        bool IsAvailable(int teamSize) =>
            BattleUtil.IsAnyDragonAvailableForTeam(_content.Dragons, [dragon], team, teamSize, canBeSameMetaName);
    }

    [Fact]
    public void A_saved_team_keeps_its_places_without_the_dragons_that_are_gone()
    {
        // The places run from 0 to 4. The dragon "gone" is not found and leaves place 0 empty, and
        // the entry for place 5 is dropped without an error.
        var saved = new PlayerTeamData { Dragons = [At("1", 4), At("gone", 0), At("1", 5)] };

        var teams = BattleUtil.GetBattleTeamsFromPlayerTeamData([saved], uid => uid == Member.Uid ? Member : null);

        // One saved team still gives five, the missing ones being filled up with empty places.
        Assert.Equal(5, teams.Count);
        Assert.Equal([null, null, null, null, Member], teams[0]);
        Assert.Equal(new PlayerDragonData?[5], teams[1]);

        static PlayerTeamData.Member At(string uid, int position) => new() { Uid = uid, Position = position };
    }

    [Fact]
    public void A_battle_whose_enemies_fit_no_formation_is_named()
    {
        var battle = StarterContent.FirstBattle();
        Assert.True(BattleUtil.ValidateBattle(_content.Build(), battle, out _));

        // There is no formation for 7 enemies. Both waves are reported, not just the first: index
        // 1 as "Reg.Wave#2", counted from one, and the last as "BossWave".
        battle.Waves![1].EnemyCount = 7;
        battle.Waves[2].EnemyCount = 7;
        Assert.False(BattleUtil.ValidateBattle(_content.Build(), battle, out var invalidComponent));
        Assert.Equal("Reg.Wave#2; BossWave; ", invalidComponent);
    }

    [Fact]
    public void What_raises_a_value_has_the_name_of_what_lowers_it()
    {
        // The counts pin the size of both tables, so adding or removing an entry has to be
        // followed here.
        Assert.Equal((42, 58), (BattleUtil.DragonBehavioursFromString.Count, BattleUtil.EffectsToString.Count));
        Assert.Equal("defVsValorous", BattleUtil.EffectsToString[DragonBehaviourType.DefenseUpVsValorous]);
        Assert.Equal("spiritOvertime", BattleUtil.EffectsToString[DragonBehaviourType.SpiritUpOverTime]);
    }

    [Fact]
    public void A_series_of_simulations_tells_how_often_the_team_wins()
    {
        var content = _content.Build();
        // The boss gets level 92, still under the maximum of 100. The battle needs an Id of its
        // own, since the results are listed by it.
        var hopeless = StarterContent.FirstBattle(enemyLevel: 90);
        hopeless.Id = "hopeless";
        var series = new SimulationSeries(content, StarterContent.Team(), simulationCount: 4, seed: 1, cores: 2);

        series.Play([StarterContent.FirstBattle(), hopeless]);
        series.PlayPvp([new BattlePvpEnemy { DragonId = "wildred", Level = 1, AbilityLevel = 1 }]);

        // Results of both calls gather in one list, in the order played although two cores share
        // the work. They are percentages: each win of the four simulations counts 25.
        Assert.Equal([new("first", 100), new("hopeless", 0), new("PvpBattle", 100)], series.SimulationResult);
    }
}
