/*
 * Shows the state of a producing building on its own screen. Entering tells analytics which
 * building is open, then leaves the rest to the base view. Refresh reads once whether the building
 * is upgrading and uses that answer for both the building site and the progress bar in the bottom
 * bar.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The screen of a building that produces something.</summary>
public abstract partial class GeneratorView : BuildingView
{
    [Authored] private BuildingType _buildingType;
    [Authored] private BuildingStatsPanel _statsPanel;
    [Authored] private GameObject _buildingSite;

    protected override BuildingType Building => _buildingType;

    public override IEnumerator OnEnterView()
    {
        // Every type other than the fishery counts as the meadhall, so a third kind of producer
        // needs a case of its own here.
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = _buildingType == BuildingType.Fishery ? TrackingFeature.Fishery : TrackingFeature.Meadhall;
        return base.OnEnterView();
    }

    protected override void Refresh()
    {
        // The local takes the assigned value itself; Active is not read back.
        var isUpgrading = _buildingSite.Active = BuildingUtil.IsBuildingUpgrading(_buildingType);
        _statsPanel.SetUpgradeData(_buildingType);

        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleContextualLayout, EnergiesLayout.None, isUpgrading ? OthersLayout.ProgressBar : OthersLayout.None);
        bars.RefreshContextualButton.Invoke(BuildingUtil.GenerateButtonAttributes(_buildingType, null));
    }
}

/// <summary>The hall where coins are made.</summary>
public sealed partial class MeadeHallView : GeneratorView;

/// <summary>The pier of the fishers.</summary>
public sealed partial class FisheryView : GeneratorView;
