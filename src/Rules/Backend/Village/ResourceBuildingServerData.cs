using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What a building produces, and since when.</summary>
public sealed class ResourceBuildingServerData
{
    [SfcParameter("res")] public int ResourceIndex { get; set; }
    [SfcParameter("lvl", optional: true)] public int Level { get; set; }
    [SfcParameter("zrt")] public long ZeroTimestamp { get; set; }
}
