using Kelvar.Engine;

namespace Kelvar;

/// <summary>The wins in a row as a bar of steps, and what they add to the next win.</summary>
public sealed partial class ArenaWinStreak : Component
{
    [Authored] private Label _medalBonus;
    [Authored] private Label _trophyBonus;
    [Authored] private Picture _winStreakSlider;

    /// <summary>One for each step; a row spreads those that are shown over the bar.</summary>
    [Authored] private List<GameObject> _dividers = [];

    public void SetupWinStreak(int currentStreak, int currentMedalBonus, int currentTrophyBonus, int maxWinStreak)
    {
        for (var i = 0; i < _dividers.Count; i++)
        {
            _dividers[i].Active = i < maxWinStreak;
        }

        SetSlider(currentStreak, maxWinStreak);
        SetMedalBonus(currentMedalBonus);
        SetTrophyBonus(currentTrophyBonus);
    }

    public void SetMedalBonus(int medalBonus) => _medalBonus.Text = $"+{medalBonus}";

    public void SetTrophyBonus(int trophyBonus) => _trophyBonus.Text = $"+{trophyBonus}";

    public void SetSlider(int streak, int maxStreak) => _winStreakSlider.FillAmount = maxStreak > 0 ? (float)streak / maxStreak : 0;
}
