using System.Collections;
using Kelvar.Battle;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How many attacks the great dragon of a region takes with the chosen team. Hardly anybody wins by the first, whatever the two powers say.</summary>
public sealed partial class AlphaOutlook : Component
{
    [Authored] private GameObject _plate;
    [Authored] private Label _text;

    private List<PlayerDragonData?> _team = [];
    private (int Health, int Lost) _alpha;
    private CancellationTokenSource? _foreseeing;

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <param name="team">Empty where nothing can be foreseen.</param>
    /// <param name="alpha">Its health, and what it has lost in earlier attacks.</param>
    internal void Show(List<PlayerDragonData?> team, (int Health, int Lost) alpha)
    {
        (_team, _alpha) = (team, alpha);
        UpdateOutlook();
    }

    /// <summary>Nobody waits for what is still being tried out, and the battle that opens needs the cores.</summary>
    internal void LeaveView() => Show([], default);

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("battle_team_attacks_hint"));

    /// <summary>While another screen lay over it, the team may have been trained.</summary>
    protected override void OnEnabled() => UpdateOutlook();

    protected override void OnDestroyed() => _foreseeing?.Cancel();

    private static string Write(int least, int most) => (least, most) switch
    {
        (_, AlphaForecast.MostAttacks) => Localization.Format("battle_team_attacks_many", least),
        (1, 1) => Localization.Get("battle_team_attacks_one"),
        _ => Localization.Format("battle_team_attacks", least == most ? $"{most}" : $"{least}–{most}"),
    };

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
        var playing = Task.Run(() => AlphaForecast.Foresee(content, team, battle, alpha, cancellation), cancellation);
        while (!playing.IsCompleted)
        {
            yield return null;
        }

        if (!cancellation.IsCancellationRequested)
        {
            var (least, most) = playing.GetAwaiter().GetResult();
            _text.Text = Write(least, most);
            _plate.Active = true;
        }
    }
}
