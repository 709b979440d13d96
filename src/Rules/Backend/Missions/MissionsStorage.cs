using Kelvar.Data;

namespace Kelvar;

/// <summary>The missions of a player who plays without a server. Times are Unix milliseconds.</summary>
public sealed class MissionsStorage
{
    public long LastChestClaimTime { get; set; }

    public MissionDifficulty CurrentDifficulty { get; set; }

    public long LastReroll { get; set; }

    /// <summary>A chest has been opened, and the next one is not chosen yet.</summary>
    public bool AwaitsChoice { get; set; }

    /// <summary>One entry for each mission slot, none until its first mission is drawn.</summary>
    public List<ServerMissionData?> CurrentPlayerMissions { get; set; } = [];
}
