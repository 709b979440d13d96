/*
 * Describes one web request as two immutable records, one for what was sent and one for what came
 * back. Both pass Timestamp and Identity down to the base, so an equal Identity is what pairs a
 * response with its request. The JSON names are fixed by the marks and stay as they are when a
 * property is renamed.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.Framework;

/// <summary>An event of one web request. Deltas are milliseconds since it began.</summary>
public abstract record HttpEvent(
    DateTimeOffset Timestamp,
    [property: JsonPropertyName("identity")] Guid Identity) : DebugEvent(Timestamp);

public sealed record HttpRequestEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    [property: JsonPropertyName("delta")] long Delta,
    [property: JsonPropertyName("method")] string Method,
    [property: JsonPropertyName("url")] string Url,
    [property: JsonPropertyName("headers")] IReadOnlyDictionary<string, string> Headers,
    [property: JsonPropertyName("body")] byte[]? Body,
    [property: JsonPropertyName("timeout")] int Timeout) : HttpEvent(Timestamp, Identity);

/// <summary>
/// Only Error and Body can be null: Status, Size and both deltas hold a number even when Error is
/// set.
/// </summary>
public sealed record HttpResponseEvent(
    DateTimeOffset Timestamp,
    Guid Identity,
    [property: JsonPropertyName("error")] string? Error,
    [property: JsonPropertyName("status")] long Status,
    [property: JsonPropertyName("headers")] IReadOnlyDictionary<string, string> Headers,
    [property: JsonPropertyName("header_delta")] long HeaderDelta,
    [property: JsonPropertyName("size")] ulong Size,
    [property: JsonPropertyName("body")] byte[]? Body,
    [property: JsonPropertyName("body_delta")] long BodyDelta) : HttpEvent(Timestamp, Identity);
