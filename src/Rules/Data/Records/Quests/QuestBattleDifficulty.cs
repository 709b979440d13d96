namespace Kelvar.Data;

/// <summary>The difficulty of a plain quest.</summary>
public enum QuestBattleDifficulty
{
    VeryEasy = 0,
    Easy = 1,
    Medium = 2,
    Hard = 3,
    VeryHard = 4,
}
