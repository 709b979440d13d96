using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

public sealed class MapDifficultyTests
{
    private const int Seed = 7;

    /// <summary>A small sample, which only finds a map that has got out of hand; "./play simulate --battle map" measures.</summary>
    [Fact]
    public void A_player_who_buys_nothing_meets_neither_a_wall_nor_a_walk()
    {
        var regions = new MapDifficulty(new BattleContent(GameContent.Load()), battles: 12, Seed, cores: 4).Measure().ToList();

        Assert.All(regions, region => Assert.True(
            region is { LeastWins: >= 15, MeanWins: >= 55 and <= 99, AlphaAttempts: > 1 and < 8 },
            $"{region.Id} with seed {Seed}: wins {string.Join(' ', region.Wins)}, alpha in {region.AlphaAttempts}"));
    }
}
