namespace OmbrelNet.Framework;

/// <summary>A request could not be sent, or its answer not be received.</summary>
[RequestError(RequestErrorReason.Internal)]
public class NetworkException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>What was to be sent is not right.</summary>
[RequestError(RequestErrorReason.RequestValidation)]
public sealed class InvalidRequestException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The answer says that the command has failed.</summary>
[RequestError(RequestErrorReason.ResponseValidation)]
public sealed class InvalidResponseException(string message, Exception? inner = null) : Exception(message, inner);

[RequestError(RequestErrorReason.Parse)]
public sealed class ResponseParsingException(string message, Exception? inner = null) : Exception(message, inner);

[RequestError(RequestErrorReason.Token)]
public sealed class InvalidTokenException(string message) : Exception(message);

/// <summary>There is no session with which the request could be proved.</summary>
[RequestError(RequestErrorReason.BadSendState)]
public sealed class BadSendStateException(string message) : Exception(message);
