using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>How hard the map is for a player who buys nothing.</summary>
/// <param name="battles">How often each node is played.</param>
/// <param name="isThoughtful">Whether he thinks about his moves, or leaves them to autoplay.</param>
public sealed class MapDifficulty(BattleContent content, int battles, int seed, int cores, bool isThoughtful = false)
{
    /// <param name="Wins">The percentage of wins at each node before the alpha.</param>
    /// <param name="LostMoves">The percentage of moves at each node of which no gem hit an enemy.</param>
    /// <param name="AlphaAttempts">How many battles the alpha takes on average.</param>
    public sealed record Region(string Id, List<int> Wins, List<int> LostMoves, double AlphaAttempts)
    {
        public int LeastWins => Wins.Min();

        public int MeanWins => (int)Math.Round(Wins.Average());
    }

    public IEnumerable<Region> Measure() =>
        content.Game.Exploration.SortedNormalRegionDatas.Concat(content.Game.Exploration.SortedVuzezovidRegionDatas).Select(Measure);

    public Region Measure(RegionData region)
    {
        var results = region.Chapters!.SelectMany(static chapter => chapter.Nodes!)
            .Select(node => Play(content.Game.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode)!))
            .ToList();
        return new Region(
            $"{region.Mode}_{region.Number}",
            [.. results.SkipLast(1).Select(node => node.Count(static battle => battle.IsWon) * 100 / battles)],
            [.. results.SkipLast(1).Select(static node => node.Sum(static battle => battle.LostMoves) * 100 / node.Sum(static battle => battle.Moves))],
            Math.Round(results[^1].Average(static battle => battle.Attempts), 1));
    }

    public List<SimulatedBattle> Play(BattleData battle)
    {
        var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(content.Game, battle), battle) { IsThoughtful = isThoughtful };
        var seeds = BattleSimulator.DrawSeeds(seed, battles);
        return [.. seeds.AsParallel().WithDegreeOfParallelism(cores).Select(each => simulator.Play(each))];
    }
}
