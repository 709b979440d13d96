using Kelvar.Battle;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How many come in a battle and in which colours, when the cards of the leader and two others don't have them all.</summary>
public sealed partial class ComingColors : Component
{
    [Authored] private Label _count;
    [Authored] private GemRow _gems;

    private EnemyColors? _enemies;

    /// <param name="enemies">None where nothing is to be said.</param>
    internal void Show(EnemyColors? enemies)
    {
        GameObject.Active = enemies != null;
        _enemies = enemies;
        _count.Text = Localization.Format("battle_team_coming", enemies?.Count);
        _gems.Show([.. (enemies?.Colors ?? []).Select(static color => BattleUtil.ClassToElementReference[color])]);
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Format(_enemies is { IsEachSure: true } ? "battle_team_coming_hint" : "battle_team_coming_hint_drawn", _enemies?.Count));
}
