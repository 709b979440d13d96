using System.Collections;
using Kelvar.Battle;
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
    /// <summary>Played within a moment.</summary>
    private const int Trials = 100;

    [Authored] private GameObject _plate;
    [Authored] private Label _text;

    private List<PlayerDragonData?> _team = [];
    private (int Health, int Lost) _alpha;
    private Func<WayToGrow?> _findHelp = static () => null;
    private string _reason = "";
    private CancellationTokenSource? _foreseeing;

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
    internal void LeaveView() => Show([], default, static () => null);

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show($"{_reason} {_findHelp()?.Text}".TrimEnd());

    /// <summary>While another screen lay over it, the team may have been trained.</summary>
    protected override void OnEnabled() => UpdateOutlook();

    protected override void OnDestroyed() => _foreseeing?.Cancel();

    private static (string Text, string Reason) DescribeVictories(double victories) =>
        (Chances.Write(victories), Localization.Format("battle_team_chances", Math.Round(victories * Trials), Trials));

    private static (string Text, string Reason) DescribeAttacks((int Least, int Most) attacks)
    {
        var text = attacks switch
        {
            (_, AlphaForecast.MostAttacks) => $"{Chances.Hard.Style}{Localization.Format("battle_team_attacks_many", attacks.Least)}",
            (1, 1) => Localization.Get("battle_team_attacks_one"),
            _ => Localization.Format("battle_team_attacks", attacks.Least == attacks.Most ? $"{attacks.Most}" : $"{attacks.Least}–{attacks.Most}"),
        };
        return (text, Localization.Get("battle_team_attacks_hint"));
    }

    private static (string Text, string Reason) DescribeDamage(int damage, int healthLeft) => damage >= healthLeft
        ? (Localization.Get("battle_team_attacks_one"), Localization.Get("battle_team_attacks_hint"))
        : (Localization.Format("battle_team_damage", Numbers.Write(damage)), Localization.Get("battle_team_damage_hint"));

    private void UpdateOutlook()
    {
        _foreseeing?.Cancel();
        _plate.Active &= _team.Count > 0;
        if (_team.Count > 0 && GameObject.ActiveInHierarchy)
        {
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
            BattleType.Alpha => Await(() => AlphaForecast.Foresee(content, team, battle, alpha, cancellation), DescribeAttacks, cancellation),
            BattleType.WorldAlpha => Await(() => AlphaForecast.ForeseeDamage(content, team, battle, alpha, cancellation), damage => DescribeDamage(damage, alpha.Health - alpha.Lost), cancellation),
            _ => Await(() => BattleForecast.Foresee(new BattleSimulator(content, team, battle), Trials, cancellation), DescribeVictories, cancellation),
        };
    }

    private IEnumerator Await<T>(Func<T> foresee, Func<T, (string Text, string Reason)> describe, CancellationToken cancellation)
    {
        var playing = Task.Run(foresee, cancellation);
        while (!playing.IsCompleted)
        {
            yield return null;
        }

        if (!cancellation.IsCancellationRequested)
        {
            (_text.Text, _reason) = describe(playing.GetAwaiter().GetResult());
            _plate.Active = true;
        }
    }
}
