using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for a content database.</summary>
[SfcRequest("pleck.database.get")]
public sealed class GetDatabaseRequest : BackendRequest<GetDatabaseResponse>, IRepeatable
{
    [SfcParameter("id")] public string OptionId { get; set; } = "";

    /// <summary>What the client has already.</summary>
    [SfcParameter("hash", optional: true)] public string? CachedHash { get; set; }
}

[SfcResponse("pleck.database.get")]
public sealed class GetDatabaseResponse : BackendResponse
{
    [SfcParameter("hash")] public string Hash { get; set; } = "";

    /// <summary>The content, in pieces.</summary>
    [SfcParameter("val", optional: true)] public List<string>? TruncatedDatabase { get; set; }

    private string? _concatenated;

    /// <summary>The content in one piece; empty when the server sent none.</summary>
    public string GetConcatenatedCompressed()
    {
        _concatenated ??= string.Concat(TruncatedDatabase ?? []);
        TruncatedDatabase?.Clear();
        return _concatenated;
    }
}
