/*
 * Fills a tooltip with the gauge of the boost and a text that names the configured hours, both
 * anew at each Show.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Explains the boost.</summary>
public sealed partial class BreedingOddsTooltip : Component
{
    [Authored] private BreedingBoostGauge _gauge;

    [Authored] private Label _text;

    public void Show()
    {
        _text.Text = Localization.Format("tooltip_breed_boost", OrvaneConfig.BreedBoostMaxHours);
        _gauge.SetupBoostGauge(showInfoButton: false, showTimer: false);
    }
}
