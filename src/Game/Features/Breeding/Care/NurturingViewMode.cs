namespace Kelvar;

/// <summary>What the care screen shows below the dragon.</summary>
public enum NurturingViewMode
{
    Main = 0,

    /// <summary>The selection of dragons to release.</summary>
    LevelUp = 1,
}
