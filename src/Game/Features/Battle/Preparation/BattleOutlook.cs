using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// How the battle is likely to go with the chosen team, which is tried out: the chances to win or, as hardly anybody beats a great dragon at once,
/// how many attacks that one takes. Of a raid's alpha it tells the damage, as all of it counts. A tap says what would help.
/// </summary>
public sealed partial class BattleOutlook : Component
{
    /// <summary>Whoever needs no more attacks on a great dragon does well.</summary>
    private const int FewAttacks = 2;

    private readonly SteadyChances _chances = new();

    [Authored] private GameObject _plate;
    [Authored] private ChancesGauge _gauge;

    private List<PlayerDragonData?> _team = [];
    private (int Health, int Lost) _alpha;
    private Func<WayToGrow?> _findHelp = static () => null;
    private string _reason = "";
    private CancellationTokenSource? _foreseeing;

    /// <summary>It has been learned how the battle is likely to go.</summary>
    public BusEvent Changed { get; } = new();

    /// <summary>What stands here, in one word. None as long as nothing is told of the chances.</summary>
    internal Chances? Told { get; private set; }

    /// <summary>What will stand here isn't known yet.</summary>
    internal bool IsForeseeing { get; private set; }

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <param name="team">Empty where nothing can be foreseen.</param>
    /// <param name="alpha">The health of a great dragon, and what it has lost in earlier attacks.</param>
    /// <param name="findHelp">What would make the team stronger.</param>
    internal void Show(List<PlayerDragonData?> team, (int Health, int Lost) alpha, Func<WayToGrow?> findHelp)
    {
        (_team, _alpha, _findHelp) = (team, alpha, findHelp);
        UpdateOutlook();
    }

    /// <summary>Nobody waits for what is still being tried out, and the battle that opens needs the cores.</summary>
    internal void LeaveView()
    {
        Show([], default, static () => null);
        _chances.Forget();
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show($"{_reason} {_findHelp()?.Text}".TrimEnd());

    /// <summary>While another screen lay over it, the team may have been trained.</summary>
    protected override void OnEnabled() => UpdateOutlook();

    protected override void OnDestroyed() => _foreseeing?.Cancel();

    private static string Round(int damage) => Numbers.Write((int)Math.Round(damage / 100.0) * 100);

    private (string Reason, Chances? Chances) TellAttacks((int Least, int Most) attacks)
    {
        // The victory remembers it.
        Battle.SetupInfo.ForetoldAttacks = attacks.Least;
        var (text, chances) = attacks switch
        {
            (_, AlphaForecast.MostAttacks) => ($"{Chances.Hard.Style}{Localization.Format("battle_team_attacks_many", attacks.Least)}", Chances.Hard),
            (1, 1) => (Localization.Get("battle_team_attacks_one"), Chances.Good),
            _ => (
                Localization.Format("battle_team_attacks", attacks.Least == attacks.Most ? $"{attacks.Most}" : $"{attacks.Least}–{attacks.Most}"),
                attacks.Most <= FewAttacks ? Chances.Good : Chances.Even),
        };
        _gauge.Show(text);
        return (Localization.Get("battle_team_attacks_hint"), chances);
    }

    private (string Reason, Chances? Chances) TellDamage((int Least, int Most) damage, int healthLeft)
    {
        var isEnough = damage.Least >= healthLeft;
        _gauge.Show(isEnough ? Localization.Get("battle_team_attacks_one") : Localization.Format("battle_team_damage", Round(damage.Least), Round(damage.Most)));
        return isEnough ? (Localization.Get("battle_team_attacks_hint"), Chances.Good) : (Localization.Get("battle_team_damage_hint"), null);
    }

    private (string Reason, Chances? Chances) TellVictories(Odds tried)
    {
        var odds = _chances.Tell(_team, tried);
        Battle.SetupInfo.Foretold = odds;
        _gauge.Show(odds, Chances.Tell(odds, _team.Count(static member => member != null)));
        return (Chances.Explain("battle_team_chances", odds), Chances.Judge(odds));
    }

    private void UpdateOutlook()
    {
        _foreseeing?.Cancel();
        _plate.Active &= _team.Count > 0;
        Told = _plate.Active ? Told : null;
        IsForeseeing = _team.Count > 0 && GameObject.ActiveInHierarchy;
        if (IsForeseeing)
        {
            (Battle.SetupInfo.ForetoldAttacks, Battle.SetupInfo.Foretold) = (0, null);
            _foreseeing = new CancellationTokenSource();
            StartRoutine(Foresee(_team, _alpha, _foreseeing.Token));
        }
    }

    /// <summary>Beside the frames. Meanwhile what was said of a team that differs in one dragon stays.</summary>
    private IEnumerator Foresee(List<PlayerDragonData?> team, (int Health, int Lost) alpha, CancellationToken cancellation)
    {
        var (content, battle) = (Battle.Content, Battle.Data.RawData!);
        return Battle.SetupInfo.Type switch
        {
            BattleType.Alpha => Await(() => AlphaForecast.Foresee(content, team, battle, alpha, cancellation), TellAttacks, cancellation),
            BattleType.WorldAlpha => Await(() => AlphaForecast.ForeseeDamage(content, team, battle, alpha, cancellation), damage => TellDamage(damage, alpha.Health - alpha.Lost), cancellation),
            _ => Await(() => new Rehearsal(content, battle).Try(team, cancellation), TellVictories, cancellation),
        };
    }

    private IEnumerator Await<T>(Func<T> foresee, Func<T, (string Reason, Chances? Chances)> tell, CancellationToken cancellation)
    {
        var playing = Task.Run(foresee, cancellation);
        while (!playing.IsCompleted)
        {
            yield return null;
        }

        if (!cancellation.IsCancellationRequested)
        {
            (_reason, Told) = tell(playing.GetAwaiter().GetResult());
            (_plate.Active, IsForeseeing) = (true, false);
            Changed.Invoke();
        }
    }
}
