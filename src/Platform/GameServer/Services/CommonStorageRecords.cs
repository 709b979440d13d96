/*
 * Carries the requests and replies for writing, deleting and reading content that is addressed by
 * a key, an owner account and one or two reference ids. A write or a delete names one owner and
 * passes a version. A read can name several accounts and may leave out the key and the reference
 * ids; each store it returns carries its full address and version.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>Stores content that other players can read too.</summary>
[SfcRequest("c.zw")]
[IsCritical(CriticalLevel.High)]
public sealed class CommonStorageWriteRequest : SfcRequest<CommonStorageWriteResponse>
{
    [SfcParameter("k")]
    public string? KeyId { get; set; }

    [SfcParameter("o")]
    public long OwnerAccountId { get; set; }

    [SfcParameter("r")]
    public long RefId { get; set; }

    /// <summary>
    /// Nullable, so that an unset second id differs from the id 0. RefId has no such difference.
    /// </summary>
    [SfcParameter("r2", optional: true)]
    public long? RefId2 { get; set; }

    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    /// <summary>
    /// Is 0 until the caller sets it. A store that was read brings its own in
    /// CommonStorageStore.Version.
    /// </summary>
    [SfcParameter("v")]
    public long Version { get; set; }

    [SfcParameter("e", optional: true)]
    public long? ExpirationDate { get; set; }
}

[SfcResponse("c.zw")]
public sealed class CommonStorageWriteResponse : SfcResponse;

[SfcRequest("c.zd")]
[IsCritical(CriticalLevel.Low)]
public sealed class CommonStorageDeleteRequest : SfcRequest<CommonStorageDeleteResponse>
{
    [SfcParameter("k")]
    public string? KeyId { get; set; }

    [SfcParameter("o")]
    public long OwnerAccountId { get; set; }

    [SfcParameter("r")]
    public long RefId { get; set; }

    [SfcParameter("r2", optional: true)]
    public long? RefId2 { get; set; }

    [SfcParameter("v")]
    public long Version { get; set; }
}

[SfcResponse("c.zd")]
public sealed class CommonStorageDeleteResponse : SfcResponse;

[SfcRequest("c.zr")]
public sealed class CommonStorageReadRequest : SfcRequest<CommonStorageReadResponse>, IRepeatable
{
    [SfcParameter("k", optional: true)]
    public string? KeyId { get; set; }

    [SfcParameter("oa")]
    public List<long>? AccountIds { get; set; }

    [SfcParameter("r", optional: true)]
    public long? RefId { get; set; }

    [SfcParameter("r2", optional: true)]
    public long? RefId2 { get; set; }
}

[SfcResponse("c.zr")]
public sealed class CommonStorageReadResponse : SfcResponse
{
    [SfcParameter("st")]
    public List<CommonStorageStore>? Store { get; set; }

    /// <summary>
    /// Sent apart from the list, and nothing here compares the two. Store itself can be null.
    /// </summary>
    [SfcParameter("ns")]
    public long NumberOfStores { get; set; }
}

public sealed class CommonStorageStore
{
    [SfcParameter("k")]
    public string? KeyId { get; set; }

    [SfcParameter("o")]
    public long OwnerAccountId { get; set; }

    [SfcParameter("r")]
    public long RefId { get; set; }

    /// <summary>
    /// Not nullable here, so a missing second id can't be told from 0.
    /// </summary>
    [SfcParameter("r2")]
    public long RefId2 { get; set; }

    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    [SfcParameter("v")]
    public long Version { get; set; }
}
