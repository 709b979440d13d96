namespace Kelvar.Data;

/// <summary>The chests that a mission can ask for.</summary>
public enum ChestType
{
    Missions = 0,
    Alpha = 1,
    Pvp = 2,
}
