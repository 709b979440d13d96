using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What the player has drawn.</summary>
public sealed class DraftsStateData
{
    [SfcParameter("draftMeter")] public DraftMeterStateData DraftMeter { get; set; } = new();
    [SfcParameter("draftBoxes")] public Dictionary<string, DraftBoxStateData> DraftBoxes { get; set; } = [];
}

/// <summary>The meter that fills with every draw.</summary>
public sealed class DraftMeterStateData
{
    [SfcParameter("firstTimeSeen")] public bool FirstTimeSeen { get; set; }
    [SfcParameter("draftMeterPoints")] public int DraftMeterPoints { get; set; }
    [SfcParameter("extraRewardEndTimestamp")] public long ExtraRewardEndTimestamp { get; set; }

    /// <summary>Which meter of the configured cycle is current.</summary>
    [SfcParameter("currentCycleStep")] public int CurrentCycleStep { get; set; }
}
