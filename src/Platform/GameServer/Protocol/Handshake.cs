namespace OmbrelNet.Framework;

/// <summary>The first message of a session.</summary>
public sealed class HandshakeRequest
{
    [SfcParameter("api")]
    public string ApiVersion { get; set; } = "0.6.0";

    [SfcParameter("bin")]
    public bool Bin { get; set; } = true;

    [SfcParameter("cl")]
    public string ClientType { get; set; } = "Desktop::";

    [SfcParameter("rt", optional: true)]
    public string? ReconnectionToken { get; set; }
}

[SfcResponse("SFS.handshake")]
public sealed class HandshakeResponse;
