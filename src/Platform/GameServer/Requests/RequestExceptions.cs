namespace OmbrelNet.Framework;

/// <summary>A request to the game server failed.</summary>
public class RequestException(SfcRequest request, string message, Exception? inner = null) : Exception(message, inner)
{
    public SfcRequest Request { get; } = request;

    public Type RequestType { get; } = request.GetType();
}

/// <summary>The request refused to be sent as it was.</summary>
public sealed class RequestInvalidException(SfcRequest request) : RequestException(request, "");

/// <summary>The reply says that the command failed.</summary>
public sealed class RequestInvalidResponseException(SfcRequest request, string message, Exception? inner)
    : RequestException(request, message, inner);

/// <summary>There was no session to send the request on.</summary>
public sealed class RequestNotConnectedException(SfcRequest request, string message) : RequestException(request, message);
