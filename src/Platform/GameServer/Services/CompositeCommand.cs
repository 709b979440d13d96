using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.GameServer;

/// <summary>Several requests as one command.</summary>
[SfcRequest("c.c")]
public sealed class CompositeCommand : SfcRequest<CompositeCommandResponse>
{
    [SfcParameter("c")]
    public List<SfcRequest> Commands { get; } = [];

    /// <summary>Takes the replies as they came and makes the record of each.</summary>
    public override void OnResponseReceived(SfcResponse? response)
    {
        base.OnResponseReceived(response);
        var received = response as CompositeCommandResponse ?? throw new TypeMismatchException("Can't cast response to CompositeCommandResponse");
        Response = new CompositeCommandResponse
        {
            CommandsResponses = SfcSerializer.DeserializeCompositeResponsePayloads(received.CommandsResponses ?? []),
        };
    }
}

[SfcResponse("c.c")]
public sealed class CompositeCommandResponse : SfcResponse
{
    /// <summary>One reply for each request, in their order.</summary>
    [SfcParameter("c")]
    public List<object?>? CommandsResponses { get; set; }
}
