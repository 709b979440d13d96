using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The screen of a building that produces something.</summary>
public abstract partial class GeneratorView : NavigationView
{
    [Authored] private BuildingType _buildingType;
    [Authored] private BuildingStatsPanel _statsPanel;
    [Authored] private HeaderPanel _header;
    [Authored] private GameObject _buildingSite;

    private RuntimeHook.TimedEvent? _progressUpdate;
    private int _announcedLevel;
    private readonly BusConnections _connections = new();

    private static ApplicationEventBus ApplicationEvents => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    private static UpgradeBuildingEventBus UpgradeEvents => ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public override IEnumerator OnEnterView()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = _buildingType == BuildingType.Fishery ? TrackingFeature.Fishery : TrackingFeature.Meadhall;
        _connections.Connect(ApplicationEvents.PlayerGameUpdated, UpdateView);
        UpdateView();
        CheckNewUpgrade();
        ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding.Invoke(_buildingType, null);
        _connections.Connect(UpgradeEvents.BuildingUpgraded, OnBuildingUpgraded);
        _connections.Connect(UpgradeEvents.BuildingStartedUpgrading, WatchUpgrade);
        WatchUpgrade();
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        SetBars();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        _progressUpdate?.Dispose();
        yield break;
    }

    public override void OnBackOut() => ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(true);

    protected override void OnDestroyed() => _progressUpdate?.Dispose();

    private void UpdateView()
    {
        _header.SetUpgradeData(_buildingType, LocalizationManager.GetLocalizedValue($"global_hub_{_buildingType.ToString().ToLowerInvariant()}"));
        _buildingSite.Active = BuildingUtil.IsBuildingUpgrading(_buildingType);
        _statsPanel.SetUpgradeData(_buildingType);
        SetBars();
    }

    private void SetBars()
    {
        var others = BuildingUtil.IsBuildingUpgrading(_buildingType) ? OthersLayout.ProgressBar : OthersLayout.None;
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.SimpleContextualLayout, EnergiesLayout.None, others);
        NavigationEvents.RefreshContextualButton.Invoke(BuildingUtil.GenerateButtonAttributes(_buildingType, null));
    }

    private void OnBuildingUpgraded()
    {
        WatchUpgrade();
        CheckNewUpgrade();
    }

    /// <summary>Once the player has seen what the upgrade brought, the server forgets that it is new. Until it says so, that is remembered here.</summary>
    private void CheckNewUpgrade()
    {
        var level = BuildingUtil.GetLevel(_buildingType);
        if (level != _announcedLevel && ApplicationFacade.GetModel<PlayerModel>().BuildingsState.IsBuildingNewlyUpgraded(_buildingType))
        {
            _announcedLevel = level;
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BuildingUpgradeSummaryPopupHandler>(out var popup);
            popup.BuildingType = _buildingType;
            ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding.Invoke(_buildingType, null);
        }
    }

    private void WatchUpgrade()
    {
        SetBars();
        _progressUpdate?.Dispose();
        if (BuildingUtil.IsBuildingUpgrading(_buildingType))
        {
            _progressUpdate = new RuntimeHook.TimedEvent(UpdateProgress, 1, firstInvoke: true);
        }
    }

    /// <summary>The price of finishing falls with the time that is left.</summary>
    private void UpdateProgress()
    {
        BuildingUtil.UpdateUpgradeProgressBar(_buildingType, () => _progressUpdate?.Dispose());
        NavigationEvents.SetContextualButtonText.Invoke(BuildingUtil.GetUpgradeButtonText(_buildingType, BuildingUtil.GetNextLevel(_buildingType)));
    }
}

/// <summary>The hall where coins are made.</summary>
public sealed partial class MeadeHallView : GeneratorView;

/// <summary>The pier of the fishers.</summary>
public sealed partial class FisheryView : GeneratorView;
