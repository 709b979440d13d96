using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The position in one mode of the map.</summary>
public sealed class ExplorationModeState
{
    [SfcParameter("exm")] public ExplorationMode ExplorationMode { get; set; }

    /// <summary>Counts from 1.</summary>
    [SfcParameter("crn")] public int CurrentRegionNumber { get; set; }

    [SfcParameter("cci")] public int CurrentChapterIndex { get; set; }
    [SfcParameter("cni")] public int CurrentNodeIndex { get; set; }
    [SfcParameter("cns")] public NodeState CurrentNodeState { get; set; }

    /// <summary>What the region's alpha has suffered so far.</summary>
    [SfcParameter("add")] public int AlphaDamageDealt { get; set; }

    [SfcParameter("ash", optional: true)] public int AlphaStoredHp { get; set; }

    public ExplorationModeState GetCopy() => (ExplorationModeState)MemberwiseClone();
}
