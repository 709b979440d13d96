namespace Kelvar.Data;

/// <summary>How hard an opponent the arena looks for.</summary>
public enum ArenaMatchmakingTypes
{
    Easy = 0,
    Normal = 1,
    Hard = 2,
}
