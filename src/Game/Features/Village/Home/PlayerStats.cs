using System.Collections;
using System.Globalization;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The player's level, with the way to the next one around it.</summary>
public sealed partial class PlayerStats : Component
{
    [Authored] private Label _level;
    [Authored] private Picture _expBar;

    /// <summary>Keeps the gauge off its ends, where it would look empty or full too soon.</summary>
    [Authored] private float _xpGaugeOffset = 0.02f;

    [Authored] private float _fillAnimDuration = 0.8f;

    private int _shownLevel;
    private Routine? _filling;

    /// <summary>Shows the experience at once.</summary>
    public void SetExp(int xp)
    {
        _filling?.Stop();
        _shownLevel = PlayerModel.GetLevel(xp);
        _level.Text = _shownLevel.ToString(CultureInfo.InvariantCulture);
        _expBar.FillAmount = GetGauge(xp);
    }

    /// <summary>Fills the gauge, and shows a new level when it is full.</summary>
    public void GainExp(int xp)
    {
        if (_shownLevel == 0 || !GameObject.ActiveInHierarchy)
        {
            SetExp(xp);
            return;
        }

        _filling?.Stop();
        _filling = StartRoutine(Fill(xp));
    }

    private float GetGauge(int xp)
    {
        var level = PlayerModel.GetLevel(xp);
        if (level >= PlayerModel.GetMaxLevel())
        {
            return 1;
        }

        var (start, end) = (PlayerModel.GetXpForLevel(level), PlayerModel.GetXpForLevel(level + 1));
        return (_xpGaugeOffset + ((float)(xp - start) / Math.Max(end - start, 1))) / ((2 * _xpGaugeOffset) + 1);
    }

    private IEnumerator Fill(int xp)
    {
        var (from, to) = (_expBar.FillAmount, PlayerModel.GetLevel(xp) > _shownLevel ? 1 : GetGauge(xp));
        for (var time = 0f; time < _fillAnimDuration; time += FrameTime.DeltaTime)
        {
            _expBar.FillAmount = from + ((to - from) * Easing.Apply(Ease.Smooth, time / _fillAnimDuration));
            yield return null;
        }

        SetExp(xp);
    }
}
