/*
 * Describes the traffic of a web socket as a small tree of immutable records. The base ties an
 * event to its connection by Identity, the middle record adds the direction, and the sealed ones
 * add text, bytes or the closing code.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.Framework;

/// <summary>An event of a web socket. Deltas are milliseconds since the connection began.</summary>
public record WsEvent(
    DateTimeOffset Timestamp,
    [property: JsonPropertyName("identity")] Guid Identity,
    [property: JsonPropertyName("delta")] long Delta) : DebugEvent(Timestamp);

public record WsMessageEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    [property: JsonPropertyName("direction")] Direction Direction) : WsEvent(Timestamp, Identity, Delta);

/// <summary>
/// Direction goes to the base without a mark, since its JSON name is set there.
/// </summary>
public sealed record WsTextEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    Direction Direction,
    [property: JsonPropertyName("data")] string Data) : WsMessageEvent(Timestamp, Identity, Delta, Direction);

public sealed record WsBinaryEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    Direction Direction,
    [property: JsonPropertyName("data")] byte[] Data) : WsMessageEvent(Timestamp, Identity, Delta, Direction);

/// <summary>
/// A close is a WsMessageEvent too, so code that matches on types must test for it before the more
/// general record.
/// </summary>
public sealed record WsCloseEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    long Delta,
    Direction Direction,
    [property: JsonPropertyName("code")] ushort Code,
    [property: JsonPropertyName("reason")] string? Reason) : WsMessageEvent(Timestamp, Identity, Delta, Direction);
