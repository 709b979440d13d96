using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The breeding spots, and the boost that rare offspring gets from breeding often.</summary>
public sealed class PlayerBreedingData
{
    [SfcParameter("brs")] public List<PlayerBreedSpotData> BreedSpots { get; set; } = [];
    [SfcParameter("bbp")] public int BreedingBoostIncrement { get; set; }

    /// <summary>When the boost began.</summary>
    [SfcParameter("bbts")] public long BreedingBoostTimestamp { get; set; }

    [SfcParameter("bbfto")] public bool BreedBoostFirstTimeOverSeen { get; set; }
    [SfcParameter("bbfhr")] public bool BreedBoostFirstHighestRaritySeen { get; set; }
}
