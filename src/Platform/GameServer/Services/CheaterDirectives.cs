using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>The server tells how to treat a player who was caught cheating.</summary>
[SfcResponse("c.ng")]
public sealed class CheaterDirectiveResponse : SfcResponse
{
    [SfcParameter("pd")]
    public string? Directive { get; set; }
}

[SfcResponse("c.ns")]
public sealed class CheaterSetProfileIdResponse : SfcResponse;
