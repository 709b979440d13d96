/*
 * Connects the tabs of the bottom bar with the navigation bus and keeps note of the current one.
 * ConnectTabs has to run first: it subscribes to the bus and gives the tabs their actions, of
 * which just home has a real one. A tap there or a ForceBottomBarTab event ends in ChangeTabs, the
 * one place that writes _activeTab.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <content>The five tabs, and which of them is the current one.</content>
public sealed partial class ZazAvadadBottomBar
{
    [Authored] private BottomBarTab _dragonsTab;
    [Authored] private BottomBarTab _arenaTab;
    [Authored] private BottomBarTab _homeTab;
    [Authored] private BottomBarTab _guildTab;
    [Authored] private BottomBarTab _marketTab;
    [Authored] private GameObject _tabSeparators;

    /// <summary>
    /// Null while no tab is current, which is why it is reached through ?. wherever it is used.
    /// </summary>
    private BottomBarTab? _activeTab;

    public RectTransform DragonsAnchor => _dragonsTab.Anchor;

    public RectTransform ArenaAnchor => _arenaTab.Anchor;

    public RectTransform HomeAnchor => _homeTab.Anchor;

    public RectTransform GuildAnchor => _guildTab.Anchor;

    public RectTransform ShopAnchor => _marketTab.Anchor;

    /// <summary>In the order of <see cref="Tabs"/>.</summary>
    private BottomBarTab[] AllTabs => [_dragonsTab, _arenaTab, _homeTab, _guildTab, _marketTab];

    private void ConnectTabs()
    {
        _connections.Connect(NavigationEvents.ForceBottomBarTab, ForceChangeTab);
        _connections.Connect(NavigationEvents.SetBottomBarDimmedIcon, SetDimmedIcon);
        SetupTabs();
    }

    /// <summary>Each screen of the game has its line here; tabs without one stay closed.</summary>
    private void SetupTabs()
    {
        _dragonsTab.SetAction(null);
        _arenaTab.SetAction(null);
        _homeTab.SetAction(GoHome);
        _guildTab.SetAction(null);
        _marketTab.SetAction(null);
    }

    private void GoHome()
    {
        Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        ChangeTabs(_homeTab);
    }

    /// <summary>
    /// Tab values count from 1 and the array from 0: 1 gives the dragons tab, 5 the market. A value
    /// of 0 or above 5 lies outside the array and gives null.
    /// </summary>
    private BottomBarTab? FindTab(Tabs tab) => AllTabs.ElementAtOrDefault((int)tab - 1);

    private void ChangeTabs(BottomBarTab? newTab)
    {
        if (newTab != _activeTab)
        {
            _activeTab?.SetCurrent(false);
            _activeTab = newTab;
            _activeTab?.SetCurrent(true);
        }
    }

    private void ForceChangeTab(Tabs tab, EnergiesLayout energies, OthersLayout others, bool instant)
    {
        SetEnergyLayout(energies);
        SetButtonsActive(ButtonLayout.TabsLayout);
        SetOthersLayout(others);
        // Taken before ChangeTabs overwrites _activeTab, as the tab that is left has to finish its
        // movement too.
        var before = _activeTab;
        ChangeTabs(FindTab(tab));
        if (tab == Tabs.None)
        {
            Array.ForEach(AllTabs, static each => each.Rest());
        }

        if (instant)
        {
            before?.FinishMovement();
            _activeTab?.FinishMovement();
        }
    }

    private void SetDimmedIcon(Tabs tab, bool dimmed) => FindTab(tab)?.SetDimmed(dimmed, _dimmedDark);
}
