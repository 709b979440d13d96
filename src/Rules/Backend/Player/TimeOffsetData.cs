using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Moves the clock of one account, for tests of events that lie ahead.</summary>
public sealed class TimeOffsetData
{
    [SfcParameter("to")] public MapData Map { get; set; } = new();
}

public sealed class MapData
{
    /// <summary>Milliseconds.</summary>
    [SfcParameter("ms", optional: true)] public long Offset { get; set; }
}
