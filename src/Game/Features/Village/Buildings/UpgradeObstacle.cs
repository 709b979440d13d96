using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What keeps the builder from the next level of a house.</summary>
/// <param name="Text">With "{0}" for the time when that is known.</param>
/// <param name="Seconds">Until it has passed; 0 when that lies with the player.</param>
public sealed record UpgradeObstacle(string Text, double Seconds)
{
    /// <summary>None where the builder can begin at once, is at work already, or has nothing left to do.</summary>
    public static UpgradeObstacle? Find(BuildingType type) =>
        BuildingUtil.IsBuildingUpgrading(type) || BuildingUtil.GetNextLevel(type) is not { Upgrade: { } next } nextLevel ? null
        : !BuildingUtil.IsUpgradeAvailable(nextLevel, ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel())
            ? new(Numbers.Fill(LocalizationManager.GetLocalizedValue("global_unlock_player_lvl_btn"), next.PlayerMinLevel), 0)
        : BuildingUtil.FindBuildingSite() is { } site && BuildingUtil.GetUpgradeTimeLeft(site) is > 0 and var left ? new(LocalizationManager.GetLocalizedValue("bar_builder_busy"), left * TimeModel.MsToSeconds)
        : BuildingUtil.IsNestTaken(type) ? new(LocalizationManager.GetLocalizedValue(type == BuildingType.Hatchery ? "bar_nests_taken" : "bar_nest_taken"), 0)
        : null;
}
