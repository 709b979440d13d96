using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A mission as the server keeps it.</summary>
public sealed class ServerMissionData
{
    [SfcParameter("crt")] public long MissionCreationTime { get; set; }

    /// <summary>0 until the reward is claimed.</summary>
    [SfcParameter("clt")] public long MissionClaimTime { get; set; }

    [SfcParameter("typ")] public int RawMissionType { get; set; }
    [SfcParameter("dif")] public int RawDifficulty { get; set; }
    [SfcParameter("cur")] public int CurrentCount { get; set; }
    [SfcParameter("rew")] public List<string> RewardGuids { get; set; } = [];

    /// <summary>The parameters that belong to the type, the wanted amount first.</summary>
    [SfcParameter("var")] public List<string> RawVariables { get; set; } = [];

    public MissionType MissionType => (MissionType)RawMissionType;

    public MissionDifficulty Difficulty => (MissionDifficulty)RawDifficulty;
}
