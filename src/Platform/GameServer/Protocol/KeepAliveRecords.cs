namespace OmbrelNet.Framework;

/// <summary>Tells the server that the client is there, and finds out whether the server is.</summary>
[SfcRequest("c.gs")]
public sealed class KeepAliveRequest : SfcRequest<KeepAliveResponse>
{
    public override bool CanBeRateLimited => false;

    public override bool RequiresLogin => false;
}

[SfcResponse("c.gs")]
public sealed class KeepAliveResponse : SfcResponse;
