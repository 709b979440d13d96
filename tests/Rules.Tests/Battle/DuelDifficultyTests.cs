/*
 * Plays seeded series of simulated duels and checks that the arena stays within broad limits of
 * difficulty. Two tests let `DuelDifficulty` measure 6, 8 and 10 defenders and judge mainly the
 * averages, once with thoughtful challengers and once without. The last one sets up a single
 * stubborn pairing with `BattleSimulator` and checks that it comes to an end.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

public sealed class DuelDifficultyTests
{
    /// <summary>A small sample, which only finds an arena that has got out of hand; "./play simulate --battle arena" measures.</summary>
    [Theory]
    [InlineData(60, 0.85, 85, 100)]
    [InlineData(60, 1, 80, 100)]
    [InlineData(20, 1.3, 60, 95)]
    public void A_thoughtful_challenger_soon_beats_his_equals_and_has_a_harder_time_with_much_stronger_ones(int level, double lead, int leastWins, int mostWins)
    {
        var arena = new DuelDifficulty(new BattleContent(GameContent.Load()), battles: 50, seed: 7, cores: 4, isThoughtful: true);

        var duels = new[] { 6, 8, 10 }.Select(defenders => arena.Measure(defenders, level, lead)).ToList();

        // `Wins` is a percentage: 85 are demanded although 50 battles are played. The average over
        // the three sizes is judged, so one size may lie outside the limits.
        Assert.True(duels.Average(duel => duel.Wins) is var wins && wins >= leastWins && wins <= mostWins, string.Join(", ", duels));
        Assert.All(duels, duel => Assert.True(duel.Blow <= 48, $"Defenders hit too hard: {duel}"));
        // Length is limited for defenders up to the challengers' strength; at a lead of 1.3 a duel
        // may take longer.
        Assert.All(duels, duel => Assert.True(lead > 1 || duel.Turns <= 18, $"It takes too long: {duel}"));
        Assert.True(lead > 1 || duels.Average(static duel => duel.SuddenFalls) <= 12, $"Healthy dragons fall between two moves: {string.Join(", ", duels)}");
    }

    /// <summary>The player compares these two numbers before a duel, and they mean the same as on the map.</summary>
    [Theory]
    [InlineData(52, 1, 80, 100)]
    [InlineData(20, 1.3, 40, 93)]
    public void Autoplay_usually_beats_a_defence_whose_power_is_that_of_the_team_and_loses_more_often_to_a_much_stronger_one(int level, double lead, int leastWins, int mostWins)
    {
        var game = GameContent.Load();
        var arena = new DuelDifficulty(new BattleContent(game), battles: 60, seed: 7, cores: 4);

        var duels = new[] { 6, 8, 10 }.Select(defenders =>
        {
            // Spreads the team's strength over the defenders, so that more of them are each
            // weaker. With five against ten, each would get half of what the multiplier gives. The
            // multiplier is looked up by the number of defenders beyond six.
            var asStrongAsTheTeam = game.Options.GetDefenseTeamPowerMultiplier(defenders - 6) * PlayerTeamData.TeamSize / defenders;
            return arena.Measure(defenders, level, asStrongAsTheTeam * lead);
        }).ToList();

        Assert.True(duels.Average(static duel => duel.Wins) is var wins && wins >= leastWins && wins <= mostWins, string.Join(", ", duels));
    }

    /// <summary>These heal, hide and take breath away faster than the challengers can hurt them.</summary>
    [Fact]
    public void A_duel_ends_even_if_the_defenders_outlast_every_blow()
    {
        var game = GameContent.Load();
        string[] team = ["belfo_mosschime", "vantu_rainplume", "belskysw_foghoot", "foawi_sandypaddle", "kitvanvo_firebunting"];
        string[] defence = ["tiltu_slateshell", "mosfo_waymark", "twisw_gloamtail", "dussw_bannerwing", "foaskywi_goldenwake", "saiwi_goldstay"];
        var simulator = new BattleSimulator(
            new BattleContent(game), [.. team.Select(Raise)], ArenaRules.CreateBattle(game.Options, [.. defence.Select(Raise).Select(ArenaRules.Describe)]), BattleType.TestPvP);

        // Thirty seeds are tried because one lucky fall of the dice could end even a duel that
        // usually drags on.
        Assert.All(Enumerable.Range(1, 30), seed => Assert.InRange(simulator.Play(seed).Turns, 1, 60));

        // The tier is looked up from the kind and level, so that it fits level 80. The kind also
        // serves as `Uid`, which works as no kind appears twice in a team.
        PlayerDragonData Raise(string kind) => new() { Uid = kind, Id = kind, Level = 80, Tier = game.GetTierForLevel(game.Dragons.GetDragonById(kind)!, 80), AbilityRank = 5 };
    }
}
