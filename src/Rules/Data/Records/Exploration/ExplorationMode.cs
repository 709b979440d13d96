namespace Kelvar.Data;

/// <summary>The two rounds through the map.</summary>
public enum ExplorationMode
{
    Normal = 0,
    Vuzezovid = 1,
}
