using Kelvar.Engine;

namespace Kelvar;

/// <summary>Explains the boost.</summary>
public sealed partial class BreedingOddsTooltip : Component
{
    [Authored] private BreedingBoostGauge _gauge;

    public void Show() => _gauge.SetupBoostGauge(showInfoButton: false, showTimer: false);
}
