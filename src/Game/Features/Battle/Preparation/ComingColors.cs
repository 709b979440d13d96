using Kelvar.Battle;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The colours of everybody who comes in a battle, when the cards of the leader and two others don't have them all.</summary>
public sealed partial class ComingColors : Component
{
    [Authored] private GemRow _gems;

    private bool _isEachSure;

    /// <param name="enemies">None where nothing is to be said.</param>
    internal void Show(EnemyColors? enemies)
    {
        GameObject.Active = enemies != null;
        _isEachSure = enemies is { IsEachSure: true };
        _gems.Show([.. (enemies?.Colors ?? []).Select(static color => BattleUtil.ClassToElementReference[color])]);
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(_isEachSure ? "battle_team_coming_hint" : "battle_team_coming_hint_drawn"));
}
