using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>How many attacks a great dragon is likely to take. Two powers that are equal don't tell: some fall at the second attack, and others at the fourth.</summary>
public static class AlphaForecast
{
    /// <summary>Whoever needs as many has a team that should grow first.</summary>
    public const int MostAttacks = 6;

    /// <summary>Played within a moment.</summary>
    private const int Trials = 40;

    /// <summary>Of ten players one is better, and one worse.</summary>
    private const int Outliers = Trials / 10;

    /// <summary>Tries it out as somebody does who simply matches the most gems.</summary>
    /// <param name="alpha">Its health, and what it has lost in earlier attacks.</param>
    public static (int Least, int Most) Foresee(
        BattleContent content, List<PlayerDragonData?> team, BattleData battle, (int Health, int Lost) alpha = default, CancellationToken cancellation = default)
    {
        var simulator = new BattleSimulator(content, team, battle, BattleType.Alpha) { MostAttempts = MostAttacks, Alpha = alpha };
        var attacks = BattleForecast.Play(simulator, Trials, cancellation).Select(static trial => trial.Attempts).Order().ToList();
        return (attacks[Outliers], attacks[^(Outliers + 1)]);
    }

    /// <summary>What a single attack takes of an alpha that a whole guild brings down, in round numbers. Autoplay's would promise most people too much.</summary>
    public static (int Least, int Most) ForeseeDamage(
        BattleContent content, List<PlayerDragonData?> team, BattleData battle, (int Health, int Lost) alpha, CancellationToken cancellation = default)
    {
        var simulator = new BattleSimulator(content, team, battle, BattleType.WorldAlpha) { MostAttempts = 1, Alpha = alpha, IsCasual = true };
        var damages = BattleForecast.Play(simulator, Trials, cancellation).Select(static trial => trial.AlphaDamage).Order().ToList();
        return (Round(damages[Outliers]), Round(damages[^(Outliers + 1)]));

        static int Round(int damage) => (int)Math.Round(damage / 100.0) * 100;
    }
}
