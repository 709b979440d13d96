/*
 * Checks what BattleModel hands over once a battle ends: the report, the statistics for each turn
 * and the loot. WriteBattleEndData fills BattleEndData from what was recorded up to then, so tests
 * cast or register events first and write afterwards. Writing a second time shows what is reset
 * between reports.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>What is left of a battle when it is over: the report for the server, and the loot.</summary>
public class BattleReportTests
{
    [Fact]
    public void The_report_counts_by_number_and_the_next_battle_starts_from_nothing()
    {
        // Power 9 is enough for one cast to fell all three enemies.
        var skirmish = Skirmish.With(DragonBehaviourType.Damage, DragonTargetType.AllEnemies, effect => effect.PowerMulti = 9);
        var model = skirmish.Battle.Model;
        // An empty place in the team must neither break the report nor appear among its colours.
        model.PlayerTeam.Insert(1, null);
        Assert.True(skirmish.Cast());

        model.WriteBattleEndData(isPlayerVictory: true, alphaDamageDealt: 0, "1", "R1C1N1");

        var report = model.BattleEndData;
        Assert.Equal((true, "1", "R1C1N1"), (report.IsPlayerVictory, report.Category, report.BattleId));
        Assert.Equal([new("0", 3)], report.DefeatedDragons!);
        Assert.Equal([new("0", 1)], report.AbilitiesUsed!);
        Assert.Equal(["BLUE", "GREEN", "YELLOW"], report.TeamColors!);

        model.WriteBattleEndData(isPlayerVictory: false, alphaDamageDealt: 0, "1", "R1C1N1");
        // The first report used up the counts, so the second starts at nothing, while the tracked
        // statistics still know of the cast.
        Assert.Empty(model.BattleEndData.DefeatedDragons!);
        Assert.Empty(model.BattleEndData.AbilitiesUsed!);
        Assert.Equal(1, model.TrackedDataStats!.PlayerCasts);
    }

    [Fact]
    public void Dragons_of_one_kind_keep_their_labels_through_all_turns()
    {
        var skirmish = new Skirmish();
        var (first, second, third) = (skirmish.Enemies[0], skirmish.Enemies[1], skirmish.Enemies[2]);
        var stats = skirmish.Battle.BattleSystem.TrackedDataStats;
        // Labels are given in order of first appearance, not of position: the third enemy becomes
        // 1, the first 2 and, in the next turn, the second 3. Turn 8 must use the same numbers
        // again.
        stats.RegisterHeal(7, third, 30);
        stats.RegisterHeal(7, first, 10);
        stats.RegisterAbilityUsed(8, second);
        stats.RegisterAbilityUsed(8, first);
        stats.RegisterHeal(8, third, 5);

        var turns = skirmish.Battle.Model.GetBattleTrackedData().BattleTurnInfo!;

        Assert.Equal([new("foe - 1", 30), new("foe - 2", 10)], turns[7].PointsHealedPerEnemyDragon!);
        Assert.Equal([new("foe - 1", 5)], turns[8].PointsHealedPerEnemyDragon!);
        Assert.Equal(["foe - 3", "foe - 2"], turns[8].AbilityUsedEnemyDragon!);
    }

    [Fact]
    public void A_battle_that_the_server_checks_sends_no_statistics_of_an_earlier_one()
    {
        var model = new Skirmish().Battle.Model;
        model.WriteBattleEndData(isPlayerVictory: true, 0, "", "");
        Assert.NotNull(model.BattleEndData.BattleTrackedData);

        // The first report has already filled the statistics, so null here means that they were
        // removed and not merely never written.
        model.IsServerAuthoritative = true;
        model.WriteBattleEndData(isPlayerVictory: true, 0, "", "");
        Assert.Null(model.BattleEndData.BattleTrackedData);
    }

    [Fact]
    public void Loot_drops_in_the_order_of_the_server()
    {
        var model = new Skirmish().Battle.Model;
        var (plain, rare) = (new DragonLootList(), new DragonLootList { RareLootId = "rare", Loots = [new LootItem { IsRare = true }] });
        model.SetRandomLoot([plain, rare]);

        Assert.Same(plain, model.GetLootDroppedForDefeatedDragon());
        // Looks at the whole list: the rare drop is known although only the plain one has been
        // handed out so far.
        Assert.True(model.BattleContainsRareDrop());
        Assert.Equal((false, "rare"), Describe());

        Assert.Same(rare, model.GetLootDroppedForDefeatedDragon());
        Assert.Equal((true, "rare"), Describe());
        // Once the list is used up there is nothing more to drop, and the result is null.
        Assert.Null(model.GetLootDroppedForDefeatedDragon());

        (bool, string?) Describe() => (model.GetRareDropAnalyticsData().BagDisplaysRareDrop, model.GetRareDropAnalyticsData().RareDropId);
    }
}
