/*
 * Turns a building type into the request object for entering, building, upgrading, validating an
 * upgrade or speeding one up. The methods only create the object; sending it is up to the caller,
 * which has to handle null first, as BuildingController does. A new building type needs an arm in
 * each of the five switches, since the default arm answers null without any error.
 */
using Kelvar.Data;

namespace Kelvar;

/// <summary>The commands of each building. None for a building that has no such command.</summary>
internal static class BuildingCommands
{
    /// <summary>
    /// With null, BuildingController sends nothing and doesn't invoke the callback.
    /// </summary>
    public static EnterBuildingRequest? Enter(BuildingType type) => type switch
    {
        BuildingType.Meadery => new EnterMeaderyRequest(),
        BuildingType.Fishery => new EnterFisheryRequest(),
        BuildingType.Hatchery => new EnterHatcheryRequest(),
        BuildingType.Breedery => new EnterBreedingRequest(),
        BuildingType.Missions => new EnterMissionsRequest(),
        _ => null,
    };

    /// <summary>
    /// Each call makes a new request, so a retry through BuildingController sends a fresh object.
    /// </summary>
    public static BuildBuildingRequest? Build(BuildingType type) => type switch
    {
        BuildingType.Meadery => new BuildMeaderyRequest(),
        BuildingType.Fishery => new BuildFisheryRequest(),
        BuildingType.Hatchery => new BuildHatcheryRequest(),
        BuildingType.Breedery => new BuildBreedingRequest(),
        BuildingType.Missions => new BuildMissionsRequest(),
        _ => null,
    };

    public static UpgradeBuildingRequest? Upgrade(BuildingType type) => type switch
    {
        BuildingType.Meadery => new UpgradeMeaderyRequest(),
        BuildingType.Fishery => new UpgradeFisheryRequest(),
        BuildingType.Hatchery => new UpgradeHatcheryRequest(),
        BuildingType.Breedery => new UpgradeBreedingRequest(),
        BuildingType.Missions => new UpgradeMissionsRequest(),
        _ => null,
    };

    /// <summary>
    /// The types are named Validate plus the building, without the word Upgrade, and are separate
    /// from those that Upgrade returns.
    /// </summary>
    public static ValidateUpgradeBuildingRequest? ValidateUpgrade(BuildingType type) => type switch
    {
        BuildingType.Meadery => new ValidateMeaderyRequest(),
        BuildingType.Fishery => new ValidateFisheryRequest(),
        BuildingType.Hatchery => new ValidateHatcheryRequest(),
        BuildingType.Breedery => new ValidateBreedingRequest(),
        BuildingType.Missions => new ValidateMissionsRequest(),
        _ => null,
    };

    public static SpeedupBuildingRequest? SpeedUp(BuildingType type) => type switch
    {
        BuildingType.Meadery => new SpeedupMeaderyRequest(),
        BuildingType.Fishery => new SpeedupFisheryRequest(),
        BuildingType.Hatchery => new SpeedupHatcheryRequest(),
        BuildingType.Breedery => new SpeedupBreedingRequest(),
        BuildingType.Missions => new SpeedupMissionsRequest(),
        _ => null,
    };
}
