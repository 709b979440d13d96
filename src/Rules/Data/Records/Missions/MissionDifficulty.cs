namespace Kelvar.Data;

/// <summary>How hard the missions are that a player gets.</summary>
public enum MissionDifficulty
{
    Easy = 0,
    Medium = 1,
    Hard = 2,
    Tutorial = 3,
}
