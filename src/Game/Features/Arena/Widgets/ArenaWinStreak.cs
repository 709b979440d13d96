/*
 * Keeps a win streak's bar, flame and bonuses in step. SetSlider only sets the bar's target in
 * _fill, and OnFrame moves the picture towards it; SetupWinStreak jumps there at once. PlayBarVfx
 * puts an effect on the won step, and its Unlock event calls SetSlider, so the bar waits for the
 * animation. At most one effect is held at a time, and Clear destroys it.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The wins in a row as a bar of steps, and what they add to the next win.</summary>
public sealed partial class ArenaWinStreak : Component
{
    private const float FlameGrowth = 0.1f;
    private const float StepsASecond = 5;

    [Authored] private Label _medalBonus;
    [Authored] private Label _trophyBonus;
    [Authored] private GameObject _bonuses;

    /// <summary>What a streak is good for, while it brings nothing yet.</summary>
    [Authored] private GameObject _promise;
    [Authored] private Picture _winStreakSlider;

    /// <summary>One for each step; a row spreads those that are shown over the bar.</summary>
    [Authored] private List<GameObject> _dividers = [];
    [Authored] private ProgressBarEffect _mfxTemplate;

    /// <summary>Grows with the streak, and is grey without one.</summary>
    [Authored] private Picture _flame;
    [Authored] private Material _coldMaterial;
    [Authored] private GameObject _glow;

    /// <summary>The light that crosses the filled steps.</summary>
    [Authored] private AnimationPlayer _sweep;

    private ProgressBarEffect? _mfx;
    private float _fill;
    private (int Medals, int Trophies) _bonus;

    /// <summary>
    /// Rises from 3 at one win to 6 at four, then stays at 9 from five on; 0 holds the sweep still
    /// without a streak.
    /// </summary>
    public static int GetAngleMaskSpeedForCurrentStreak(int currentStreak) => currentStreak switch
    {
        <= 0 => 0,
        < 5 => currentStreak + 2,
        _ => 9,
    };

    public void SetupWinStreak(int currentStreak, int currentMedalBonus, int currentTrophyBonus, int maxWinStreak)
    {
        Clear();
        for (var i = 0; i < _dividers.Count; i++)
        {
            _dividers[i].Active = i < maxWinStreak;
        }

        SetSlider(currentStreak, maxWinStreak);
        // Skips the run that OnFrame would make from the old length.
        ShowFill(_fill);
        SetMedalBonus(currentMedalBonus);
        SetTrophyBonus(currentTrophyBonus);
    }

    /// <summary>
    /// Changes one half of the pair and keeps the other, so the two can be set in any order.
    /// </summary>
    public void SetMedalBonus(int medalBonus) => ShowBonus(_bonus with { Medals = medalBonus });

    public void SetTrophyBonus(int trophyBonus) => ShowBonus(_bonus with { Trophies = trophyBonus });

    /// <summary>The bar runs to the new length.</summary>
    public void SetSlider(int streak, int maxStreak)
    {
        streak = Math.Min(streak, maxStreak);
        // A streak of 3 out of 5 fills 0.6 and scales the flame to 1.3; a streak above the maximum
        // counts as the maximum. A maximum of 0 gives an empty bar rather than a division by zero.
        _fill = maxStreak > 0 ? (float)streak / maxStreak : 0;
        _flame.Transform.LocalScale = new Vector3(1 + (streak * FlameGrowth));
        (_flame.Material, _glow.Active) = (streak > 0 ? null : _coldMaterial, streak > 0);
        _sweep.Speed = GetAngleMaskSpeedForCurrentStreak(streak);
    }

    /// <summary>Lights up the step that was just won.</summary>
    public void PlayBarVfx(int currentWinStreak, int maxWinStreak)
    {
        // Win 3 lights the divider at index 2; a streak of 0 or one past the list has no step, and
        // plays nothing.
        if (_dividers.ElementAtOrDefault(currentWinStreak - 1) is not { } step)
        {
            return;
        }

        Clear();
        _mfx = _mfxTemplate.Instantiate(step.Transform);
        _mfx.SetScale(_winStreakSlider.Transform.Size.X, maxWinStreak);
        _mfx.SetCallback(reached =>
        {
            switch (AnimationEventUtil.GetText(reached))
            {
                case "Unlock":
                    SetSlider(currentWinStreak, maxWinStreak);
                    break;
                case "AnimEnd":
                    Clear();
                    break;
            }
        });
    }

    public void Clear()
    {
        _mfx?.GameObject.Destroy();
        _mfx = null;
    }

    protected override void OnFrame()
    {
        if (_winStreakSlider.FillAmount is var shown && shown != _fill)
        {
            // With 10 dividers, hidden ones included, the bar gains 0.5 a second and shrinks at
            // twice that. The last move lands on _fill itself, so the exact comparison above comes
            // to rest.
            var most = FrameTime.DeltaTime * StepsASecond / _dividers.Count * (_fill < shown ? 2 : 1);
            ShowFill(Math.Abs(_fill - shown) <= most ? _fill : shown + MathF.CopySign(most, _fill - shown));
        }
    }

    private void ShowBonus((int Medals, int Trophies) bonus)
    {
        _bonus = bonus;
        (_medalBonus.Text, _trophyBonus.Text) = (Numbers.Write($"+{bonus.Medals}"), Numbers.Write($"+{bonus.Trophies}"));
        _bonuses.Active = bonus != default;
        _promise.Active = !_bonuses.Active;
    }

    private void ShowFill(float fill) => (_winStreakSlider.FillAmount, _sweep.Transform.AnchorMax) = (fill, new Vector2(fill, 1));
}
