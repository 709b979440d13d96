/*
 * Sends the difficulty and gets it back as a plain number, with the chest's claim time and keys.
 * MissionSlots.Choose sets that time along with the difficulty, so the wait for the chest begins
 * anew.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Chooses how hard the next missions are.</summary>
[SfcRequest("n.missions.choose_difficulty")]
public sealed class ChooseMissionDifficultyRequest : BackendRequest<ChooseMissionDifficultyResponse>, IRepeatable
{
    [SfcParameter("dif")] public MissionDifficulty NewDifficulty { get; set; }
}

[SfcResponse("n.missions.choose_difficulty")]
public sealed class ChooseMissionDifficultyResponse : BackendResponse
{
    [SfcParameter("dif")] public int RawDifficulty { get; set; }
    [SfcParameter("clt")] public long ChestClaimTime { get; set; }
    [SfcParameter("key")] public int RequiredKeys { get; set; }

    /// <summary>
    /// The cast checks nothing: a number without a named difficulty passes through.
    /// </summary>
    public MissionDifficulty Difficulty => (MissionDifficulty)RawDifficulty;
}
