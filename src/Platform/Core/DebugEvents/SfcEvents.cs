/*
 * Describes the life of a game-server connection as immutable records for its opening, its packets
 * and its end. The shared Identity ties the records of one connection together, and Delta places
 * each of them on its time line.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.Framework;

/// <summary>An event of a game-server connection. Deltas are milliseconds since the connection began.</summary>
public abstract record SfcEvent(
    DateTimeOffset Timestamp,
    [property: JsonPropertyName("identity")] Guid Identity,
    [property: JsonPropertyName("delta")] long Delta) : DebugEvent(Timestamp);

/// <summary>
/// Identity and Delta bear no mark here because the base already has these properties: the record
/// makes no second ones, and the base's JSON names hold.
/// </summary>
public sealed record SfcConnectEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    [property: JsonPropertyName("hostname")] string Hostname,
    [property: JsonPropertyName("port")] ushort Port) : SfcEvent(Timestamp, Identity, Delta);

public sealed record SfcDisconnectEvent(DateTimeOffset Timestamp, Guid Identity, long Delta) : SfcEvent(Timestamp, Identity, Delta);

/// <summary>
/// Command, SequenceId, Success and Data are each nullable on their own, so readers must check
/// every one before use.
/// </summary>
public sealed record SfcPacketEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    [property: JsonPropertyName("packet_delta")] long PacketDelta,
    [property: JsonPropertyName("direction")] Direction Direction,
    [property: JsonPropertyName("command")] string? Command,
    [property: JsonPropertyName("sequence_id")] long? SequenceId,
    [property: JsonPropertyName("success")] bool? Success,
    [property: JsonPropertyName("data")] byte[]? Data) : SfcEvent(Timestamp, Identity, Delta);
