using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How strong the enemies are. Its colour tells how the chosen team would fare, and a tap says it in words.</summary>
public sealed partial class EnemyPower : Component
{
    [Authored] private Label _text;
    [Authored] private Color _goodColor;
    [Authored] private Color _evenColor;
    [Authored] private Color _hardColor;

    private Chances? _chances;

    /// <param name="team">Empty where nothing can be foreseen.</param>
    /// <param name="enemies">None where they aren't known.</param>
    internal void Show(IReadOnlyCollection<PlayerDragonData> team, int power, EnemyColors? enemies)
    {
        _text.Text = Numbers.Write(power);
        _chances = team.Count == 0 ? null : Chances.Compare(team, power, enemies);
        _text.Color = _chances switch
        {
            Chances.Good => _goodColor,
            Chances.Even => _evenColor,
            Chances.Hard => _hardColor,
            _ => Color.White,
        };
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        _chances is { } chances ? Localization.Format("battle_team_chances", Localization.Get(chances.TextKey)) : Localization.Get("battle_team_power_hint"));
}
