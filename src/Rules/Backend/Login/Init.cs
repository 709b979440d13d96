using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Opens a session of the game on the server, which answers with the content that it has now.</summary>
[SfcRequest("n.session.init")]
public sealed class InitRequest : BackendRequest<InitResponse>, IRepeatable
{
    [SfcParameter("dbOverride", optional: true)] public bool UseAccountOverrideDatabases { get; set; }
    [SfcParameter("clientOverride", optional: true)] public Dictionary<string, List<string>>? ClientOverrideDatabases { get; set; }
    [SfcParameter("amplitudeSessionId", optional: true)] public long AmplitudeSessionId { get; set; }

    /// <summary>Two letters.</summary>
    [SfcParameter("language", optional: true)] public string? Language { get; set; }
}

[SfcResponse("n.session.init")]
public sealed class InitResponse : BackendResponse
{
    [SfcParameter("status")] public string Status { get; set; } = "";
    [SfcParameter("version")] public int OnlineOptionsVersion { get; set; }
    [SfcParameter("server")] public string ServerExtensionVersion { get; set; } = "";

    /// <summary>The hash of each content database, by its key.</summary>
    [SfcParameter("manifest")] public Dictionary<string, string> DatabaseHashes { get; set; } = [];
}
