namespace Kelvar.Data;

/// <summary>The stages of the search for an opponent.</summary>
public enum ArenaMatchmakingAttempt
{
    Active_SmallRange = 0,
    Inactive_SmallRange = 1,
    Bot = 2,
}
