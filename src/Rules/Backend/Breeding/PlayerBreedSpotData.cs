using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A place where two dragons breed. The dragons are named by their uids.</summary>
public sealed class PlayerBreedSpotData
{
    [SfcParameter("id")] public string Id { get; set; } = "";
    [SfcParameter("dra", optional: true)] public string? CurrentDragonAId { get; set; }
    [SfcParameter("drb", optional: true)] public string? CurrentDragonBId { get; set; }

    /// <summary>0 when nothing is under way.</summary>
    [SfcParameter("bst", optional: true)] public long BreedStartTime { get; set; }

    [SfcParameter("eet", optional: true)] public long ExpectedEndTime { get; set; }

    /// <summary>The parents of the last time, who are offered again.</summary>
    [SfcParameter("lda", optional: true)] public string? LastDragonAId { get; set; }

    [SfcParameter("ldb", optional: true)] public string? LastDragonBId { get; set; }

    public bool IsStarted => BreedStartTime != 0;

    public long GetTotalTime() => ExpectedEndTime - BreedStartTime;
}
