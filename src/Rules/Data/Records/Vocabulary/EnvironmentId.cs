namespace Kelvar.Data;

/// <summary>The landscapes of the map and of the battles.</summary>
public enum EnvironmentId
{
    Forest = 0,
    Tundra = 1,
    Volcanic = 2,
    Wild = 3,
    Swamp = 4,
}
