namespace Kelvar.Data;

/// <summary>The difficulty of a quest line, and the hour of its scenery.</summary>
public enum TieredQuestBattleDifficulty
{
    Easy = 0,
    Medium = 1,
    Hard = 2,
    NoDifficulty = 3,
}
