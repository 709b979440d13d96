using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>
/// A battle of any kind that can be tried out with any team, beside the frames. The same team always gets the same answer, so that a player is told nothing
/// else after the battle than before it.
/// </summary>
internal sealed record Rehearsal(BattleContent Content, BattleData Battle, BattleType Type = BattleType.Test)
{
    /// <summary>Played within a moment, and right to within eight percent when measured against many more. Thirty promised up to twenty too much.</summary>
    public const int Trials = 100;

    /// <returns>How somebody fares who plays as most people do. What autoplay wins would promise them too much.</returns>
    public Odds Try(List<PlayerDragonData?> team, CancellationToken cancellation = default)
    {
        List<PlayerDragonData?> members = [.. team.OfType<PlayerDragonData>().OrderBy(static member => member.Id, StringComparer.Ordinal)];
        return BattleForecast.Try(new BattleSimulator(Content, members, Battle, Type) { IsCasual = true }, Trials, cancellation);
    }
}
