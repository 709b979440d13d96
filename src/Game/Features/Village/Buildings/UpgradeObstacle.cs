using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What keeps the builder from the next level of a house.</summary>
/// <param name="Text">With "{0}" for the time when that is known.</param>
/// <param name="Seconds">Until it has passed; 0 when that lies with the player.</param>
public sealed record UpgradeObstacle(string Text, double Seconds)
{
    /// <summary>None where the builder can begin at once, is at work already, or has nothing to do, be it only before the player's next level.</summary>
    public static UpgradeObstacle? Find(BuildingType type) =>
        BuildingUtil.IsBuildingUpgrading(type) || !BuildingUtil.IsUpgradeAvailable(BuildingUtil.GetNextLevel(type), ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel()) ? null
        : BuildingUtil.FindBuildingSite() is { } site && BuildingUtil.GetUpgradeTimeLeft(site) is > 0 and var left ? new(LocalizationManager.GetLocalizedValue("bar_builder_busy"), left * TimeModel.MsToSeconds)
        : BuildingUtil.IsNestTaken(type) ? new(LocalizationManager.GetLocalizedValue(type == BuildingType.Hatchery ? "bar_nests_taken" : "bar_nest_taken"), 0)
        : null;
}
