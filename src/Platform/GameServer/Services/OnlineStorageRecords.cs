/*
 * Carries the requests and replies for writing and reading content under a key, one at a time or
 * in batches. A write passes the content with a version, and a read returns both. Unlike the
 * common storage, no request here names an account.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Stores content of the player's own.</summary>
[SfcRequest("c.ow")]
[IsCritical(CriticalLevel.High)]
public sealed class OnlineStorageWriteRequest : SfcRequest<OnlineStorageWriteResponse>
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    /// <summary>
    /// Is 0 until the caller sets it; a read returns the version under the same wire name.
    /// </summary>
    [SfcParameter("v")]
    public long Version { get; set; }
}

[SfcResponse("c.ow")]
public sealed class OnlineStorageWriteResponse : SfcResponse
{
    [SfcParameter("k")]
    public string? Key { get; set; }
}

[SfcRequest("c.or")]
public sealed class OnlineStorageReadRequest : SfcRequest<OnlineStorageReadResponse>
{
    [SfcParameter("k")]
    public string? Key { get; set; }
}

[SfcResponse("c.or")]
public sealed class OnlineStorageReadResponse : SfcResponse
{
    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("v")]
    public long Version { get; set; }
}

[SfcRequest("c.owb")]
[IsCritical(CriticalLevel.High)]
public sealed class OnlineStorageWriteBatchRequest : SfcRequest<OnlineStorageWriteBatchResponse>
{
    [SfcParameter("es")]
    public List<BasicOnlineStorage>? Batch { get; set; }
}

[SfcResponse("c.owb")]
public sealed class OnlineStorageWriteBatchResponse : SfcResponse
{
    /// <summary>
    /// Each entry has a Result of its own that IsValid does not look at. The reply can be valid
    /// while one entry's Result is false, so go through the list.
    /// </summary>
    [SfcParameter("es")]
    public List<BasicOnlineStorageResult>? Batch { get; set; }
}

[SfcRequest("c.orb")]
public sealed class OnlineStorageReadBatchRequest : SfcRequest<OnlineStorageReadBatchResponse>
{
    [SfcParameter("es")]
    public List<BasicOnlineStorageRead>? Batch { get; set; }
}

[SfcResponse("c.orb")]
public sealed class OnlineStorageReadBatchResponse : SfcResponse
{
    [SfcParameter("es")]
    public List<BasicOnlineStorage>? Batch { get; set; }
}

/// <summary>
/// Serves both the batch write request and the batch read reply, so a change to its fields alters
/// what is sent as well as what is received.
/// </summary>
public sealed class BasicOnlineStorage
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    [SfcParameter("v")]
    public long Version { get; set; }
}

public sealed class BasicOnlineStorageRead
{
    [SfcParameter("k")]
    public string? Key { get; set; }
}

public sealed class BasicOnlineStorageResult
{
    [SfcParameter("k")]
    public string? Key { get; set; }

    [SfcParameter("r")]
    public bool Result { get; set; }
}
