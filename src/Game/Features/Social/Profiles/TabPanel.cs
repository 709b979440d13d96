/*
 * Turns taps on the tabs into settings events, and keeps no record of which tab is shown.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The two tabs of the own profile.</summary>
public sealed class TabPanel : Component
{
    private static SettingsEventBus Events => ApplicationFacade.GetEventBus<SettingsEventBus>();

    public void OnPlayerProfileTab() => Events.ShowPlayerProfileTab.Invoke();

    public void OnSettingsTab() => Events.ShowSettingsTab.Invoke();
}
