namespace Kelvar.Engine;

/// <summary>The levels of the interface, back to front.</summary>
public enum SortingLayer
{
    Default,
    Popups,
    TopBanner,
    ErrorMessages,
    FloatingNotifications,
}
