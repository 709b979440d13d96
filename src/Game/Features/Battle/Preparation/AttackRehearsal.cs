using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>
/// Tries out who does better against a great dragon than the chosen team. Hardly any attack fells it, so one is won that takes as much of it as every other
/// attack of that team does.
/// </summary>
internal sealed class AttackRehearsal(BattleContent content, BattleData battle, BattleType type, (int Health, int Lost) alpha, List<PlayerDragonData?> chosen)
{
    private int? _goal;

    public Odds Try(List<PlayerDragonData?> team, CancellationToken cancellation)
    {
        _goal ??= Attack(chosen, cancellation).Order().ElementAt(Rehearsal.Trials / 2);
        var won = (double)Attack(team, cancellation).Count(damage => damage >= _goal) / Rehearsal.Trials;
        return new(won, won);
    }

    private IEnumerable<int> Attack(List<PlayerDragonData?> team, CancellationToken cancellation) =>
        BattleForecast.Play(AlphaForecast.CreateAttack(content, team, battle, type, alpha), Rehearsal.Trials, cancellation).Select(static attack => attack.AlphaDamage);
}
