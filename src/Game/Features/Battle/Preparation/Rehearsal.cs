using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>
/// A battle that can be tried out with any team, beside the frames. The same team always gets the same answer, so that a player is told nothing else after
/// the battle than before it.
/// </summary>
internal sealed record Rehearsal(BattleContent Content, BattleData Battle)
{
    /// <summary>Played within a moment.</summary>
    public const int Trials = 100;

    /// <returns>The share of victories.</returns>
    public double Play(List<PlayerDragonData?> team, CancellationToken cancellation = default) =>
        BattleForecast.Foresee(new BattleSimulator(Content, [.. team.OfType<PlayerDragonData>().OrderBy(static member => member.Id, StringComparer.Ordinal)], Battle), Trials, cancellation);
}
