using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>How a duel is likely to go. Power alone doesn't tell: of two defences that are equally strong, one is beaten by far more often.</summary>
public static class DuelForecast
{
    /// <summary>Nobody sees the best move every time.</summary>
    private const float Attention = 0.6f;

    /// <summary>Plays the duel many times, as somebody does who thinks about his moves. The same two teams always get the same answer.</summary>
    /// <returns>The share that he wins.</returns>
    public static double Foresee(BattleContent content, List<PlayerDragonData?> team, BattleData defence, int duels, CancellationToken cancellation = default)
    {
        var (simulator, random, won) = (new BattleSimulator(content, team, defence, BattleType.TestPvP) { Attention = Attention }, new Random(1), 0);
        for (var duel = 0; duel < duels; duel++)
        {
            cancellation.ThrowIfCancellationRequested();
            won += simulator.Play(random.Next()).IsWon ? 1 : 0;
        }

        return (double)won / duels;
    }
}
