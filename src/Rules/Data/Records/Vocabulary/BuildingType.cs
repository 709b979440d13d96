namespace Kelvar.Data;

/// <summary>The buildings of the home village.</summary>
public enum BuildingType
{
    Invalid = -1,
    None = 0,
    Meadery = 1,
    Fishery = 2,
    Hatchery = 3,
    Breedery = 4,
    Barge = 5,
    Missions = 6,
}
