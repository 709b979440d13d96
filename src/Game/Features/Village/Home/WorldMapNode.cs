/*
 * Ties one building of the village to its floating icon, level label, lock and badges, and decides
 * what a tap on it does. ConnectEvents lets bus events set the upgrade flag and redraw level and
 * badge, and UpdateVisuals later turns that flag into the visible mark. SetupCollectionIcon gives
 * the icon a collecting behaviour if the building produces something, and that behaviour may use
 * up a tap before the building's screen opens. DisconnectEvents ends what ConnectEvents began.
 */
using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What lies over a building of the village: a place to tap, its level, and what it has to tell.</summary>
public sealed partial class WorldMapNode : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private WorldMapIcon _icon;
    [Authored] private Label _levelText;
    [Authored] private GameObject _upgradable;
    [Authored] private GameObject _island;
    [Authored] private GameObject _lock;
    [Authored] private GameObject _notificationBadge;

    private bool _isUpgradable;
    /// <summary>
    /// Written by the callback from SetupCollectionIcon, so it stays false for a building without a
    /// collecting behaviour.
    /// </summary>
    private bool _timerShown;

    [Authored]
    public BuildingType BuildingType { get; set; }

    private static BuildingsStateData Buildings => ApplicationFacade.GetModel<PlayerModel>().BuildingsState;

    /// <summary>
    /// Must agree with the cases in Enter: a type named only here would look open, yet a tap would
    /// lead nowhere.
    /// </summary>
    private bool HasScreen => BuildingType is BuildingType.Meadery or BuildingType.Fishery;

    public void ConnectEvents()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().UpgradeAvailable, SetUpgradable);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, SetupVisualInfo);
    }

    public void DisconnectEvents() => _connections.Dispose();

    public void SetupVisualInfo()
    {
        _levelText.Text = BuildingUtil.GetLevel(BuildingType).ToString(CultureInfo.InvariantCulture);
        _notificationBadge.Active = Buildings.IsBuildingNewlyUpgraded(BuildingType);
    }

    public void SetupCollectionIcon()
    {
        IWorldMapIcon? behaviour = BuildingType switch
        {
            BuildingType.Meadery => new ResourceCollectionIcon(_icon, ResourceType.Coin),
            BuildingType.Fishery => new ResourceCollectionIcon(_icon, ResourceType.Fish),
            _ => null,
        };
        if (behaviour != null)
        {
            // Set before Setup, so that a timer reported during Setup is already noticed.
            _icon.ShowTimerCallback = shown => _timerShown = shown;
            _icon.Setup(behaviour);
        }
    }

    public void UpdateVisuals()
    {
        _icon.UpdateVisuals();
        // Comes after the icon's own update, which may report a timer and so change _timerShown.
        // The mark gives way to a running timer.
        _upgradable.Active = _isUpgradable && !_timerShown;
    }

    /// <summary>A building without a screen stays closed, whatever the player's level.</summary>
    public void SetVisible(bool visible)
    {
        _island.Active = visible && HasScreen;
        _lock.Active = !_island.Active;
    }

    public void OnTap()
    {
        // The order of the checks matters: locked explains itself, a building without a screen
        // ignores the tap, a newly unlocked one is built first, and only then may the icon collect
        // or the screen open.
        if (!Buildings.GetBuildingUnlocked(BuildingType))
        {
            ShowLocked();
        }
        else if (!HasScreen)
        {
            return;
        }
        else if (Buildings.IsBuildingNewlyUnlocked(BuildingType))
        {
            ApplicationFacade.GetEventBus<BuildingEventBus>().BuildBuilding.Invoke(BuildingType, OnBuilt);
        }
        else if (!_icon.HandleTap())
        {
            Enter();
        }
    }

    private void SetUpgradable(BuildingType type, bool isUpgradable)
    {
        // The event names its building, so each node picks out its own.
        if (type == BuildingType)
        {
            _isUpgradable = isUpgradable;
        }
    }

    private void OnBuilt()
    {
        ApplicationFacade.GetEventBus<WorldMapEventBus>().ShowUnlock.Invoke(BuildingType);
        _icon.UpdateVisuals();
    }

    private void Enter()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        switch (BuildingType)
        {
            case BuildingType.Meadery:
                navigation.LoadMenuViewsWith<MeadeHallView>(true);
                break;
            case BuildingType.Fishery:
                navigation.LoadMenuViewsWith<FisheryView>(true);
                break;
        }
    }

    private void ShowLocked()
    {
        // The enum name becomes part of the text keys: Meadery gives global_hub_meadery and
        // global_unlock_meadery_content. Renaming a member therefore breaks its texts.
        var name = BuildingType.ToString().ToLowerInvariant();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BuildingLockedPopupHandler>(out var popup);
        popup.Title = LocalizationManager.GetLocalizedValue($"global_hub_{name}");
        popup.Message = LocalizationManager.GetLocalizedValue($"global_unlock_{name}_content");
        // The required level stands in the upgrade data of building level 1; without such an entry
        // the popup gets 0.
        popup.Level = BuildingDatabase.Get().Get(BuildingType, 1)?.Upgrade?.PlayerMinLevel ?? 0;
    }
}
