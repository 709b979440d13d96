using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>One mission of a player, as the server keeps it. Times are Unix milliseconds.</summary>
public sealed class ServerMissionData
{
    [SfcParameter("crt")] public long MissionCreationTime { get; set; }

    /// <summary>0 while the mission isn't claimed.</summary>
    [SfcParameter("clt")] public long MissionClaimTime { get; set; }
    [SfcParameter("typ")] public int RawMissionType { get; set; }
    [SfcParameter("dif")] public int RawDifficulty { get; set; }
    [SfcParameter("cur")] public int CurrentCount { get; set; }

    /// <summary>Entities of the rewards database.</summary>
    [SfcParameter("rew")] public List<string>? RewardGuids { get; set; }

    /// <summary>What the kind of mission asks for, by position.</summary>
    [SfcParameter("var")] public List<string>? RawVariables { get; set; }

    public MissionType MissionType => (MissionType)RawMissionType;

    public MissionDifficulty Difficulty => (MissionDifficulty)RawDifficulty;
}
