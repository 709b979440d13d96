/*
 * Carries the requests and replies for reading configured values, one at a time or in batches.
 * Each way comes in two forms: the plain one gives a value as a string, the JSON one as a
 * GameServerMap. Every value is returned with its key, and nothing here writes one.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Asks for a value that the game is configured with.</summary>
[SfcRequest("c.pr")]
public sealed class OnlineOptionsReadRequest : SfcRequest<OnlineOptionsReadResponse>, IRepeatable
{
    [SfcParameter("k")]
    public string? Key { get; set; }
}

[SfcResponse("c.pr")]
public sealed class OnlineOptionsReadResponse : SfcResponse
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    /// <summary>
    /// Null until filled, whereas the JSON form starts as an empty map.
    /// </summary>
    [SfcParameter("v")]
    public string? Value { get; set; }
}

/// <summary>
/// Takes the same key as OnlineOptionsReadRequest but has a command and a reply type of its own.
/// The replies can't be swapped, as SfcRequest records an error for a reply that is not its T.
/// </summary>
[SfcRequest("c.prj")]
public sealed class OnlineOptionsReadJsonRequest : SfcRequest<OnlineOptionsReadJsonResponse>, IRepeatable
{
    [SfcParameter("k")]
    public string? Key { get; set; }
}

[SfcResponse("c.prj")]
public sealed class OnlineOptionsReadJsonResponse : SfcResponse
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("v")]
    public GameServerMap Value { get; set; } = [];
}

[SfcRequest("c.pb")]
public sealed class OnlineOptionsReadBatchRequest : SfcRequest<OnlineOptionsReadBatchResponse>, IRepeatable
{
    /// <summary>
    /// Key and Prefix are separate lists, and either may be left null.
    /// </summary>
    [SfcParameter("k", optional: true)]
    public List<string>? Key { get; set; }

    [SfcParameter("pk", optional: true)]
    public List<string>? Prefix { get; set; }
}

[SfcResponse("c.pb")]
public sealed class OnlineOptionsReadBatchResponse : SfcResponse
{
    /// <summary>
    /// Look entries up by their Key, since nothing here ties their order to that of the request.
    /// </summary>
    [SfcParameter("vs")]
    public List<BasicOnlineOption> Batch { get; set; } = [];
}

[SfcRequest("c.pbj")]
public sealed class OnlineOptionsReadJsonBatchRequest : SfcRequest<OnlineOptionsReadJsonBatchResponse>, IRepeatable
{
    [SfcParameter("k", optional: true)]
    public List<string>? Key { get; set; }

    [SfcParameter("pk", optional: true)]
    public List<string>? Prefix { get; set; }
}

[SfcResponse("c.pbj")]
public sealed class OnlineOptionsReadJsonBatchResponse : SfcResponse
{
    [SfcParameter("vs")]
    public List<JsonOnlineOption> Batch { get; set; } = [];
}

public sealed class BasicOnlineOption
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("v")]
    public string? Value { get; set; }
}

public sealed class JsonOnlineOption
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("v")]
    public GameServerMap Value { get; set; } = [];
}
