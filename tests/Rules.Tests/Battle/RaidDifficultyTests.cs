/*
 * Checks for each raid that no active enemy's hardest hit reaches the full stamina of a member of
 * a team five levels above the raid's first enemy. Battles are only started, not played, because
 * the hit is computed from the opening state.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

public sealed class RaidDifficultyTests
{
    [Fact]
    public void No_single_blow_of_a_raids_dragon_fells_a_healthy_one_of_a_team_that_is_a_little_ahead()
    {
        const int LevelsAhead = 5;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var raids = game.Battles.GetTable<BattleData>().Where(static battle => battle.Id?.Contains("_raid", StringComparison.Ordinal) == true).ToList();

        // A hit equal to the full stamina already counts as a fall. The query runs only when
        // Assert.Empty reads it, after the count has shown that there are raids to check.
        var falls =
            from raid in raids
            let model = new BattleSimulator(content, SimulationTeam.Create(game, raid.Enemies![0].Level + LevelsAhead), raid, BattleType.WorldAlpha).CreateModel()
            let rules = Start(model)
            from member in rules.AllPlayerDragons
            where rules.ActiveEnemyDragons.Exists(alpha => alpha.GetHardestHit(member) >= member.StaminaMax)
            select $"{raid.Id} fells {member.DragonId}";

        Assert.Equal(45, raids.Count);
        Assert.Empty(falls);
    }

    private static BattleSystem Start(BattleModel model)
    {
        var battle = new SimulatorBattleManager(model, seed: 1);
        battle.StartBattle();
        return battle.BattleSystem;
    }
}
