using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells a team that is weaker than its enemies what would make it stronger, and leads there when it is tapped.</summary>
public sealed partial class GrowthHint : Component
{
    /// <summary>After a tap it may propose something else at once, which a second one doesn't mean.</summary>
    private const double SecondsToLook = 0.5;

    [Authored] private Label _text;

    private WayToGrow? _way;

    /// <param name="team">Empty where nothing is to be said.</param>
    /// <param name="findAtHand">Finds what helps at once, before anything that takes the player elsewhere.</param>
    public void Show(IReadOnlyCollection<PlayerDragonData> team, int enemyPower, Func<WayToGrow?> findAtHand)
    {
        var isWeaker = team.Count > 0 && DragonUtils.GetPowerRatingFromTeam(team) < enemyPower;
        _way = !isWeaker || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive() ? null
            : findAtHand() ?? FindAnother(team);
        GameObject.Active = _way != null;
        if (_text.Text != (_way?.Text ?? ""))
        {
            _text.Text = _way?.Text ?? "";
            Widget.RenewAll(GameObject, SecondsToLook);
        }
    }

    /// <summary>Whoever has left an advice aside doesn't want to read it again before the next battle, but another one, or nothing.</summary>
    private static WayToGrow? FindAnother(IEnumerable<PlayerDragonData> team)
    {
        var ways = WayToGrow.FindAll(team).ToList();
        return ways.ElementAtOrDefault(ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleProgress.CurrentProgress % Math.Max(ways.Count, 2));
    }

    /// <summary>A team that is on its way already can't be called back.</summary>
    public void Go()
    {
        if (!ScreenGate.IsFighting)
        {
            _way?.Go();
        }
    }
}
