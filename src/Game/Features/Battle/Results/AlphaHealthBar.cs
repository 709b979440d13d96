/*
 * Fills a slider and its text with the health that is left, then dresses the frame in the look of
 * the dragon's class.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What is left of a great dragon, in a frame of its colour.</summary>
public sealed partial class AlphaHealthBar : Component
{
    [Authored] private TextSlicedSlider _slider;
    [Authored] private Picture _frame;
    [Authored] private Picture? _frameGem;

    public void Setup(int currentHealth, int maxHealth, DragonClass dragonClass)
    {
        // Damage taken off the maximum may lead below zero: 500 less 620 shows 0, not -120.
        var health = Math.Max(currentHealth, 0);
        _slider.SetValue(health, maxHealth);
        _slider.SetText(Numbers.OutOf(health, maxHealth));
        if (AssetDatabase.GetDragonsCardAssets(dragonClass) is { } look)
        {
            _frame.Color = look.FrameColor;
            _frameGem?.Art = look.Gem.LoadSync();
        }
    }
}
