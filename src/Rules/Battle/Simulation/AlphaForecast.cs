using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// What a team is likely to reach against a great dragon. Two powers that are equal don't tell: some fall at the second attack, and others at the fourth.
/// It is tried out as most people play, since autoplay overlooks nothing and would promise them too much.
/// </summary>
public static class AlphaForecast
{
    /// <summary>Whoever needs as many has a team that should grow first.</summary>
    public const int MostAttacks = 6;

    /// <summary>Played within a moment.</summary>
    private const int Trials = 40;

    /// <summary>Of ten players one is better, and one worse.</summary>
    private const int Outliers = Trials / 10;

    /// <summary>How many attacks it takes.</summary>
    /// <param name="alpha">Its health, and what it has lost in earlier attacks.</param>
    public static (int Least, int Most) Foresee(
        BattleContent content, List<PlayerDragonData?> team, BattleData battle, (int Health, int Lost) alpha = default, CancellationToken cancellation = default)
    {
        var simulator = new BattleSimulator(content, team, battle, BattleType.Alpha) { MostAttempts = MostAttacks, Alpha = alpha, IsCasual = true };
        return Try(simulator, static trial => trial.Attempts, cancellation);
    }

    /// <summary>What a single attack takes of an alpha that a whole guild brings down.</summary>
    public static (int Least, int Most) ForeseeDamage(
        BattleContent content, List<PlayerDragonData?> team, BattleData battle, (int Health, int Lost) alpha, CancellationToken cancellation = default) =>
        Try(CreateAttack(content, team, battle, BattleType.WorldAlpha, alpha), static trial => trial.AlphaDamage, cancellation);

    /// <summary>Any alpha, attacked once.</summary>
    public static BattleSimulator CreateAttack(BattleContent content, List<PlayerDragonData?> team, BattleData battle, BattleType type, (int Health, int Lost) alpha) =>
        new(content, team, battle, type) { MostAttempts = 1, Alpha = alpha, IsCasual = true };

    private static (int Least, int Most) Try(BattleSimulator simulator, Func<SimulatedBattle, int> measure, CancellationToken cancellation)
    {
        var reached = BattleForecast.Play(simulator, Trials, cancellation).Select(measure).Order().ToList();
        return (reached[Outliers], reached[^(Outliers + 1)]);
    }
}
