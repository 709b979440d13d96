using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells who leads a battle of the map, and where on the map that is.</summary>
internal static class LeadersHat
{
    /// <summary>None for followers and great dragons, and in battles that are not the map's.</summary>
    public static Sprite? Find(BattleDragonData enemy) =>
        enemy.Type.IsBossCharacter()
        && ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type == BattleType.Exploration
        && ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentRegionData()?.LoadingImageName is { } landscape
            ? AssetDatabase.RegionAssets.GetLeadersHat(landscape)?.LoadSync()
            : null;
}
