using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What all screens of buildings ask about upgrades.</summary>
public static class BuildingUtil
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static BuildingType GetGeneratorBuildingTypeForResource(ResourceType resource) => resource switch
    {
        ResourceType.Coin => BuildingType.Meadery,
        ResourceType.Fish => BuildingType.Fishery,
        _ => BuildingType.Invalid,
    };

    public static bool IsBuildingUpgrading(BuildingType type) => Player.DoesWorkAssignmentExist(type);
}
