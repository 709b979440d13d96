using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Asks the server to bring some players to the same game server as this one.</summary>
[SfcRequest("c.jm")]
public sealed class GtssRequestOut : SfcRequest<GtssRequestIn>
{
    [SfcParameter("d")]
    public List<long> AccountIds { get; set; } = [];

    /// <summary>What they are wanted for.</summary>
    [SfcParameter("st")]
    public string? State { get; set; }
}

[SfcResponse("c.jm")]
public sealed class GtssRequestIn : SfcResponse
{
    [SfcParameter("pr")]
    public List<List<object>> PendingRequest { get; set; } = [];

    [SfcParameter("u")]
    public string? Uuid { get; set; }

    [SfcParameter("ttl")]
    public long TimeOut { get; set; }
}

/// <summary>Another player wants this one on his server.</summary>
[SfcServerEvent("c.jmf")]
public sealed class GtssRequestForward : SfcServerEvent
{
    [SfcParameter("rm")]
    public long RequestMaker { get; set; }

    [SfcParameter("d")]
    public List<long> DestinationIds { get; set; } = [];

    [SfcParameter("st")]
    public string? State { get; set; }

    [SfcParameter("u")]
    public string? Uuid { get; set; }

    /// <summary>In milliseconds.</summary>
    [SfcParameter("ttl")]
    public long TimeOut { get; set; }
}

/// <summary>This player's answer to that.</summary>
[SfcRequest("c.jr")]
public sealed class GtssResponseOut : SfcRequest<GtssResponseIn>
{
    [SfcParameter("rm")]
    public long RequestMaker { get; set; }

    [SfcParameter("an")]
    public string? Answer { get; set; }

    [SfcParameter("st")]
    public string? State { get; set; }

    [SfcParameter("u")]
    public string? Uuid { get; set; }
}

[SfcResponse("c.jr")]
public sealed class GtssResponseIn : SfcResponse;

/// <summary>Everybody has answered.</summary>
[SfcServerEvent("c.jrf")]
public sealed class GtssResponseForward : SfcServerEvent
{
    [SfcParameter("rm")]
    public long RequestMaker { get; set; }

    [SfcParameter("u")]
    public string? Uuid { get; set; }

    /// <summary>Leads to the common server; empty for who is there already.</summary>
    [SfcParameter("tk")]
    public string? Token { get; set; }

    [SfcParameter("al")]
    public List<GtssAnswer> Answers { get; set; } = [];
}

public sealed class GtssAnswer
{
    public const string Yes = "Y";
    public const string No = "N";

    [SfcParameter("st")]
    public string? State { get; set; }

    [SfcParameter("d")]
    public long AccountId { get; set; }

    [SfcParameter("an")]
    public string? Answer { get; set; }
}

/// <summary>Takes the player's own request back.</summary>
[SfcRequest("c.ja")]
public sealed class GtssCancel : SfcRequest<GtssCancelResponse>
{
    [SfcParameter("u")]
    public string? Uuid { get; set; }
}

[SfcResponse("c.ja")]
public sealed class GtssCancelResponse : SfcResponse
{
    [SfcParameter("r")]
    public bool Result { get; set; }
}

/// <summary>Something has gone wrong on the server's side. It ends no routing: the outcome still comes.</summary>
[SfcServerEvent("c.jme")]
public sealed class GtssError : SfcServerEvent
{
    [SfcParameter("c")]
    public string? ErrorCode { get; set; }
}
