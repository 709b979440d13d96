using Kelvar.Battle;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The colours of everybody who comes in a battle. The cards beside the leader show only two more, and other waves may bring others.</summary>
public sealed partial class ComingColors : Component
{
    [Authored] private GemRow _gems;

    private bool _isEachSure;

    /// <param name="enemies">None where they aren't known, or stand alone.</param>
    internal void Show(EnemyColors? enemies)
    {
        GameObject.Active = enemies != null;
        _isEachSure = enemies is { IsEachSure: true };
        _gems.Show([.. (enemies?.Colors ?? []).Select(static color => BattleUtil.ClassToElementReference[color])]);
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(_isEachSure ? "battle_team_coming_hint" : "battle_team_coming_hint_drawn"));
}
