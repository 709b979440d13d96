namespace Kelvar;

/// <summary>Where the arena's season stands for the player.</summary>
public enum ArenaSeasonState
{
    /// <summary>No season is known, or none is running.</summary>
    Invalid = 0,
    Active = 1,

    /// <summary>The results are being settled.</summary>
    DownTime = 2,

    /// <summary>The player has yet to confirm the end of a season.</summary>
    Unclaimed = 3,

    /// <summary>The last minutes, in which no battle begins.</summary>
    Pending = 4,
}
