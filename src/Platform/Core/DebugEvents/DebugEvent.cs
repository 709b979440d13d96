using System.Text.Json.Serialization;

namespace OmbrelNet.Framework;

/// <summary>Something that a connection did, for tools that watch the traffic.</summary>
public abstract record DebugEvent([property: JsonPropertyName("timestamp")] DateTimeOffset Timestamp);

public delegate void DebugEventDelegate(DebugEvent debugEvent);

public enum Direction
{
    [JsonStringEnumMemberName("in")]
    Incoming = 0,

    [JsonStringEnumMemberName("out")]
    Outgoing = 1,
}
