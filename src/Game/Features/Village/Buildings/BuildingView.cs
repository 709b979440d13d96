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

/// <summary>What the screens of buildings share: their header, and their upgrades from the start to the summary.</summary>
public abstract partial class BuildingView : NavigationView
{
    [Authored] private HeaderPanel _header;

    private RuntimeHook.TimedEvent? _progressUpdate;
    private int _announcedLevel;
    private Question? _news;

    /// <summary>They last while the view is entered.</summary>
    protected BusConnections Connections { get; } = new();

    /// <summary>Without it the bars belong to whatever lies above, such as the rewards.</summary>
    protected bool HasFocus { get; private set; }

    protected abstract BuildingType Building { get; }

    protected static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public override IEnumerator OnEnterView()
    {
        var upgrades = ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>();
        Connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, RefreshViewContent);
        Connections.Connect(upgrades.BuildingUpgraded, OnBuildingUpgraded);
        Connections.Connect(upgrades.BuildingStartedUpgrading, OnBuildingStartedUpgrading);
        HasFocus = true;
        RefreshViewContent();
        if (!CheckNewUpgrade())
        {
            ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding.Invoke(Building, null);
        }

        WatchUpgrade();
        if (BuildingUtil.GetLevel(Building) == 1)
        {
            FirstVisit.Welcome(Building);
        }

        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        HasFocus = true;
        RefreshViewContent();
        CheckNewUpgrade();
        yield break;
    }

    public override IEnumerator OnLoseFocus()
    {
        HasFocus = false;
        OnStateChanged();
        yield break;
    }

    /// <summary>Who comes from the shop and goes elsewhere only passes through. The news that have just been called for wait for his next visit.</summary>
    public override IEnumerator OnLeaveView()
    {
        _news?.Cancel();
        Rest();
        yield break;
    }

    /// <summary>Home, or back to the battle that the player prepares.</summary>
    public override void OnBackOut()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (ComingBattle.IsBeingPrepared)
        {
            navigation.RemoveTopView();
        }
        else
        {
            navigation.LoadMenuViewsWith<HomeView>(true);
        }
    }

    protected abstract void Refresh();

    /// <summary>The player has closed the summary of an upgrade.</summary>
    protected virtual void OnUpgradeSeen()
    {
    }

    /// <summary>An upgrade is about to be announced.</summary>
    protected virtual void OnNewLevel()
    {
    }

    /// <summary>The player's state or the focus has changed.</summary>
    protected virtual void OnStateChanged()
    {
    }

    protected override void OnDestroyed() => Rest();

    private void RefreshViewContent()
    {
        _header.SetUpgradeData(Building, LocalizationManager.GetLocalizedValue($"global_hub_{Building}".ToLowerInvariant()));
        OnStateChanged();
        if (HasFocus)
        {
            Refresh();
        }
    }

    private void OnBuildingUpgraded()
    {
        CheckNewUpgrade();
        OnBuildingStartedUpgrading();
    }

    private void OnBuildingStartedUpgrading()
    {
        RefreshViewContent();
        WatchUpgrade();
    }

    /// <summary>
    /// Once the player has seen what the upgrade brought, the server forgets that it is new. Until it says so, that is remembered here. On
    /// another screen he isn't disturbed by it.
    /// </summary>
    /// <returns>Whether there is something to tell.</returns>
    private bool CheckNewUpgrade()
    {
        var level = BuildingUtil.GetLevel(Building);
        if (!HasFocus || level == _announcedLevel || !Player.BuildingsState.IsBuildingNewlyUpgraded(Building))
        {
            return false;
        }

        _announcedLevel = level;
        OnNewLevel();
        _news = BuildingUpgradeSummaryPopupHandler.Show(Building).Otherwise(() => _announcedLevel = 0).Finally(OnUpgradeSeen);
        return true;
    }

    private void WatchUpgrade()
    {
        StopUpdating();
        if (BuildingUtil.IsBuildingUpgrading(Building))
        {
            _progressUpdate = new RuntimeHook.TimedEvent(UpdateProgress, 1, firstInvoke: true);
        }
    }

    /// <summary>The price of finishing falls with the time that is left.</summary>
    private void UpdateProgress()
    {
        BuildingUtil.UpdateUpgradeProgressBar(Building, StopUpdating);
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetContextualButtonText
            .Invoke(BuildingUtil.GetUpgradeButtonText(Building, BuildingUtil.GetNextLevel(Building)));
    }

    private void StopUpdating() => _progressUpdate?.Dispose();

    private void Rest()
    {
        HasFocus = false;
        Connections.Dispose();
        StopUpdating();
        OnStateChanged();
    }
}
