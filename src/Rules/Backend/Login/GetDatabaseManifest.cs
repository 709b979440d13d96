/*
 * Fetches the same kind of manifest that InitResponse brings, a hash for each database key,
 * without opening another session for it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks which content the server has now.</summary>
[SfcRequest("pleck.database.manifest")]
public sealed class GetDatabaseManifestRequest : BackendRequest<GetDatabaseManifestResponse>, IRepeatable;

[SfcResponse("pleck.database.manifest")]
public sealed class GetDatabaseManifestResponse : BackendResponse
{
    [SfcParameter("manifest")] public Dictionary<string, string> DatabaseHashes { get; set; } = [];
}
