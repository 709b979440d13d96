using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How strong the enemies are. Its colour tells how the chosen team would fare, and a tap says it in words.</summary>
public sealed partial class EnemyPower : Component
{
    /// <summary>
    /// Shares of the enemies' power. With a little less than the first a team wins four of five battles without much thought, but two numbers stand
    /// there, and nobody believes that the smaller one is the better. With the second it wins every other.
    /// </summary>
    private const float GoodShare = 1;
    private const float EvenShare = 0.85f;

    [Authored] private Label _text;
    [Authored] private Color _goodColor;
    [Authored] private Color _evenColor;
    [Authored] private Color _hardColor;

    private string _chances = "";

    /// <param name="team">Empty where nothing can be foreseen.</param>
    public void Show(IReadOnlyCollection<PlayerDragonData> team, int power)
    {
        _text.Text = Numbers.Write(power);
        (_text.Color, _chances) = team.Count == 0 ? (Color.White, "") : (DragonUtils.GetPowerRatingFromTeam(team) / (float)power) switch
        {
            >= GoodShare => (_goodColor, "arena_outlook_good"),
            >= EvenShare => (_evenColor, "arena_outlook_even"),
            _ => (_hardColor, "arena_outlook_hard"),
        };
    }

    public void Explain() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        _chances.Length == 0 ? Localization.Get("battle_team_power_hint") : Localization.Format("battle_team_chances", Localization.Get(_chances)));
}
