/*
 * Compares what AlphaForecast foretells with battles that BattleSimulator really plays. The
 * forecast is a range of attacks needed, or of damage done by one attack, and the simulated
 * results must fall into it often enough. Seeds are drawn from a fixed start and played in
 * parallel, so one simulator serves several threads at once. The test of health and wounds plays
 * nothing and compares forecasts with each other.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

public sealed class AlphaForecastTests
{
    /// <summary>A small sample of other battles than those that the forecast has seen.</summary>
    [Fact]
    public void Each_great_dragon_of_the_map_takes_most_people_as_many_attacks_as_were_foretold_and_who_aims_no_more()
    {
        // Battles for each way of playing. Of 40, at least 24 casual ones must need a number of
        // attacks within the range, and at least 32 thoughtful ones no more than its upper end.
        const int Battles = 40;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        // Pairs the last node of each region's last chapter with three team strengths and keeps
        // only the combinations that miss a threshold, as readable messages. The query is lazy:
        // the battles are played when Assert.Empty goes through it.
        var wrong =
            from region in game.Exploration.SortedNormalRegionDatas.Concat(game.Exploration.SortedVuzezovidRegionDatas)
            let battle = game.Battles.GetBattleByNodeIdAndMode(region.Chapters![^1].Nodes![^1].Id, region.Mode)!
            from levelsAhead in (int[])[-6, 0, 8]
            let team = SimulationTeam.CreateUnpaying(game, battle, levelsAhead)
            let told = AlphaForecast.Foresee(content, team, battle)
            let right = Count(new BattleSimulator(content, team, battle) { IsCasual = true }, attacks => attacks >= told.Least && attacks <= told.Most)
            let enough = Count(new BattleSimulator(content, team, battle) { IsThoughtful = true }, attacks => attacks <= told.Most)
            where right < Battles * 0.6 || enough < Battles * 0.8
            select $"{battle.Id}, {levelsAhead} levels ahead: told {told}, true {right} times of {Battles}, and enough {enough} times for who aims";

        Assert.Empty(wrong);

        // Both counts ask for the same seeds, so the two ways of playing are compared on equal
        // terms. The order in which threads finish does not affect a count.
        static int Count(BattleSimulator simulator, Func<int, bool> isTrue) =>
            BattleSimulator.DrawSeeds(500, Battles).AsParallel().WithDegreeOfParallelism(4).Count(seed => isTrue(simulator.Play(seed).Attempts));
    }

    [Fact]
    public void Its_own_health_counts_and_the_wounds_of_both_sides()
    {
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var battle = game.Battles.GetBattleById("R3C3N6")!;
        var team = SimulationTeam.CreateUnpaying(game, battle);

        // The pairs are health and damage already taken. With 30,000 and 29,000 only 1,000 is
        // left, which one attack settles. Two zeros still need more than one attack, so they do
        // not mean an alpha without health.
        var (whole, wounded, mighty) = (Foresee(0, 0), Foresee(30_000, 29_000), Foresee(900_000, 0));

        Assert.Equal((1, 1), wounded);
        Assert.True(whole.Most is > 1 and < AlphaForecast.MostAttacks, $"{whole}");
        // More health than the forecast reaches gives its upper limit at both ends of the range.
        Assert.Equal((AlphaForecast.MostAttacks, AlphaForecast.MostAttacks), mighty);

        // Must be computed before the team is replaced below, because the local function reads the
        // variable at the time of the call.
        var healthy = Foresee(30_000, 21_000);
        // Leaves each member a single point of health: 500 would take 499 damage. Empty places
        // stay null. The same 9,000 health of the alpha may then take a second attack.
        team = team.ConvertAll(member => member?.WithDamage(game.Dragons.GetDragonById(member.Id)!.GetHp(member) - 1));
        Assert.Equal(((1, 1), (1, 2)), (healthy, Foresee(30_000, 21_000)));

        (int Least, int Most) Foresee(int health, int lost) => AlphaForecast.Foresee(content, team, battle, (health, lost));
    }

    [Fact]
    public void An_ordinary_attack_on_the_alpha_of_a_raid_does_as_much_damage_as_was_foretold_whatever_others_have_done()
    {
        const int Battles = 20;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var battle = game.Battles.GetBattleById("spcl_st_2_raid5")!;
        var team = SimulationTeam.CreateUnpaying(game, game.Battles.GetBattleById("R5C2N3")!);
        // One attempt only, against an alpha with so much health that the damage of a single
        // attack can be measured.
        var simulator = new BattleSimulator(content, team, battle, BattleType.WorldAlpha) { MostAttempts = 1, Alpha = (900_000, 0), IsCasual = true };
        var dealt = BattleSimulator.DrawSeeds(500, Battles).AsParallel().WithDegreeOfParallelism(4).Select(seed => simulator.Play(seed).AlphaDamage).ToList();

        // Asked with 500,000 already lost, while the simulated alpha is untouched. The forecast
        // has to fit all the same, as the damage of one attack must not depend on earlier ones.
        var told = AlphaForecast.ForeseeDamage(content, team, battle, (900_000, 500_000));

        // Integer arithmetic: 20 * 6 / 10 asks for at least 12 battles within the range.
        Assert.InRange(dealt.Count(damage => damage >= told.Least && damage <= told.Most), Battles * 6 / 10, Battles);
        // A very wide range would always be right, so the upper end must stay below three times
        // the lower: 10,000 to 29,000 passes, 10,000 to 30,000 does not.
        Assert.True(told.Most < told.Least * 3, $"{told} tells nothing.");
    }
}
