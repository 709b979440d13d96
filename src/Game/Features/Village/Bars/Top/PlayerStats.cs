using System.Collections;
using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The counters of the top bar, and the player's level with the way to the next one around it.</summary>
public sealed partial class PlayerStats : Component
{
    [Authored] private ResourceUiElement _coins;
    [Authored] private ResourceUiElement _runes;
    [Authored] private ResourceUiElement _fishes;
    [Authored] private ResourceUiElement _eggs;
    [Authored] private ResourceUiElement _medals;
    [Authored] private GameObject _dimmedObject;
    [Authored] private Label _level;
    [Authored] private Picture _expBar;
    [Authored] private Picture _playerLevelForeground;
    [Authored] private Sprite _defaultLevelArt;
    [Authored] private Sprite _vipLevelArt;

    /// <summary>Keeps the gauge off its ends, where it would look empty or full too soon.</summary>
    [Authored] private float _xpGaugeOffset = 0.02f;

    private int _shownLevel = 1;

    /// <param name="capacity">Means nothing to a counter without a bar.</param>
    public void SetResource(ResourceType type, long value, long capacity) => (type switch
    {
        ResourceType.Coin => _coins,
        ResourceType.Rune => _runes,
        ResourceType.Fish => _fishes,
        ResourceType.Egg => _eggs,
        ResourceType.Medal => _medals,
        _ => null,
    })?.SetResource(value, capacity);

    /// <summary>Each counter lights up again when it changes.</summary>
    public void SetAllDimmed(bool dimmed)
    {
        _dimmedObject.Active = dimmed;
        Array.ForEach([_coins, _runes, _fishes, _eggs, _medals], counter => counter.SetDimmed(dimmed));
    }

    public void SetVipStatus(bool isVip) => _playerLevelForeground.Art = isVip ? _vipLevelArt : _defaultLevelArt;

    /// <summary>Shows the experience at once.</summary>
    public void SetExp(int xp)
    {
        _shownLevel = PlayerModel.GetLevel(xp);
        _level.Text = _shownLevel.ToString(CultureInfo.InvariantCulture);
        _expBar.FillAmount = _shownLevel >= PlayerModel.GetMaxLevel() ? 1 : GetGauge(xp);
        _dimmedObject.Active = false;
    }

    /// <summary>Whether the player has another level than the one that is shown.</summary>
    public bool LevelChanged() => ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() != _shownLevel;

    /// <summary>Fills the gauge of the level that is shown, at most to its end.</summary>
    public IEnumerator XpBarAnim(int targetXp, float duration, Ease easing)
    {
        if (_shownLevel >= PlayerModel.GetMaxLevel())
        {
            yield break;
        }

        _dimmedObject.Active = false;
        var (old, target) = (_expBar.FillAmount, GetGauge(targetXp));
        for (var time = FrameTime.DeltaTime; time < duration; time += FrameTime.DeltaTime)
        {
            _expBar.FillAmount = float.Lerp(old, target, Easing.Apply(easing, time / duration));
            yield return null;
        }

        _expBar.FillAmount = target;
    }

    private float GetGauge(int xp)
    {
        var (start, end) = (PlayerModel.GetXpForLevel(_shownLevel), PlayerModel.GetXpForLevel(_shownLevel + 1));
        return xp >= end ? 1 : xp < start ? 0 : OffsetValue((float)(xp - start) / (end - start));
    }

    private float OffsetValue(float value) => (_xpGaugeOffset + value) / ((2 * _xpGaugeOffset) + 1);
}
