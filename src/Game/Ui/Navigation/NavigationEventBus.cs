using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What the screens ask of the top bar, the bottom bar and the loading screen.</summary>
public sealed class NavigationEventBus : EventBus
{
    public readonly BusEvent<Type> ViewLoaded = new();
    public readonly BusEvent Back = new();

    public readonly BusEvent<LoadingView.Payload> SetLoadingScreenType = new();
    public readonly BusEvent<ZazAvadadTopBar.Layout> SetTopBarLayout = new();
    public readonly BusEvent<ButtonLayout, EnergiesLayout, OthersLayout> SetBottomBarLayout = new();
    public readonly BusEvent<ContextualButtonAttributes> RefreshContextualButton = new();
    public readonly BusEvent<ContextualEnergyAttributes> RefreshContextualEnergy = new();

    /// <summary>Payload: text.</summary>
    public readonly BusEvent<string> SetContextualButtonText = new();

    /// <summary>Payload: isInteractable.</summary>
    public readonly BusEvent<bool> SetContextualButtonAsInteractable = new();

    public readonly BusEvent<Color> SetContextualButtonColor = new();

    /// <summary>Payload: interactable. Held, the bar takes no touch.</summary>
    public readonly LeasedSwitch SetTopBarInteractable = new(normally: true);

    /// <summary>Payload: interactable. Held, the bar takes no touch.</summary>
    public readonly LeasedSwitch SetBottomBarInteractable = new(normally: true);

    /// <summary>Payload: locked. Held, the counters stand still, such as while rewards are on their way.</summary>
    public readonly LeasedSwitch SetTopBarResourcesLocked = new();

    /// <summary>Payload: dimmed.</summary>
    public readonly LeasedSwitch SetTopBarResourcesDimmed = new();

    /// <summary>Payload: dimmed.</summary>
    public readonly LeasedSwitch SetBottomBarDimmed = new();

    /// <summary>Payload: force.</summary>
    public readonly BusEvent<bool> TopBarUpdate = new();

    public readonly BusEvent<ResourceType> ForceTopBarResourceUpdate = new();

    /// <summary>Payload: withIncrement.</summary>
    public readonly BusEvent<int> SetAddedRosterNotificationCount = new();

    /// <summary>Payload: withIncrement.</summary>
    public readonly BusEvent<int> SetAddedMarketNotificationCount = new();

    /// <summary>Payload: seconds, and what happens at their end.</summary>
    public readonly BusEvent<float, Action> SetProgressBarTimer = new();

    /// <summary>Payload: progress.</summary>
    public readonly BusEvent<float> SetProgressBarProgress = new();

    public readonly BusEvent GoStraightToGacha = new();
    public readonly BusEvent SetBottomBarBackgroundOnly = new();

    /// <summary>Payload: toggle. Held, the banners wait.</summary>
    public readonly LeasedSwitch EnableTopBannerNotifications = new(normally: true);

    /// <summary>Payload: tab, dimmed.</summary>
    public readonly BusEvent<Tabs, bool> SetBottomBarDimmedIcon = new();

    /// <summary>Payload: tab, energiesLayout, othersLayout, instant.</summary>
    public readonly BusEvent<Tabs, EnergiesLayout, OthersLayout, bool> ForceBottomBarTab = new();
}
