using Kelvar.Core;

namespace Kelvar;

/// <summary>What belongs together when somebody holds the bars.</summary>
internal static class BarLeases
{
    public static LeasedSwitch[] Touch(this NavigationEventBus bars) => [bars.SetTopBarInteractable, bars.SetBottomBarInteractable];

    /// <summary>The bars take no touch, and each counter waits in the dark until it is told to show what has reached it.</summary>
    public static LeasedSwitch[] WhileRewardsArrive(this NavigationEventBus bars) => [bars.SetBottomBarInteractable, .. bars.WhileResultIsShown()];

    /// <summary>The same, but what is tapped at the bottom meanwhile counts as soon as there is light again.</summary>
    public static LeasedSwitch[] WhileResultIsShown(this NavigationEventBus bars) =>
        [bars.SetTopBarInteractable, bars.SetTopBarResourcesLocked, bars.SetTopBarResourcesDimmed, bars.SetBottomBarDimmed];
}
