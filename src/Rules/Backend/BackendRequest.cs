using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A command of the game.</summary>
public abstract class BackendRequest<TResponse> : SfcRequest<TResponse>
    where TResponse : SfcResponse;

/// <summary>A command for a loop that runs on the server: a battle of the arena or a raid.</summary>
public abstract class BackendLoopRequest<TResponse> : BackendRequest<TResponse>
    where TResponse : SfcResponse
{
    [SfcParameter("lu")] public string LoopUuid { get; set; } = "";
}

/// <summary>A command whose content is one record of the binary kind.</summary>
public abstract class ThriftBackendRequest<TResponse> : BackendRequest<TResponse>
    where TResponse : SfcResponse
{
    protected ThriftBackendRequest()
    {
    }

    protected ThriftBackendRequest(IRecord record) => Data = SerializationUtils.SerializedToTruncatedServerBinary(record, compress: false);

    [SfcParameter("data")] public List<string> Data { get; set; } = [];
}
