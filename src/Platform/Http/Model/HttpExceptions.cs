namespace OmbrelNet.Framework;

/// <summary>A request could not be sent, or its answer not be received.</summary>
[RequestError(RequestErrorReason.Internal)]
public class NetworkException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>What was to be sent is not right.</summary>
[RequestError(RequestErrorReason.RequestValidation)]
public sealed class InvalidRequestException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>Something is wrong with an answer that could be read. Whoever has asked gets it all the same.</summary>
public abstract class ParsedResponseException(string message, IResponse response, Exception? inner) : Exception(message, inner)
{
    public IResponse Response { get; } = response;
}

/// <summary>The answer says that the command has failed.</summary>
[RequestError(RequestErrorReason.ResponseValidation)]
public sealed class InvalidResponseException(string message, IResponse response, Exception? inner = null)
    : ParsedResponseException(message, response, inner);

[RequestError(RequestErrorReason.Parse)]
public sealed class ResponseParsingException(string message, Exception? inner = null) : Exception(message, inner);

[RequestError(RequestErrorReason.Token)]
public sealed class InvalidTokenException(string message) : Exception(message);

/// <summary>There is no session with which the request could be proved.</summary>
[RequestError(RequestErrorReason.BadSendState)]
public sealed class BadSendStateException(string message) : Exception(message)
{
    internal const string NotConnected = "Cannot send the request without being connected.";
}
