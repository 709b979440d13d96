namespace OmbrelNet.Framework;

/// <summary>A protocol serves one connection only.</summary>
public sealed class ProtocolAlreadyConnectedException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>A request came without the id that its reply is known by.</summary>
public sealed class ProtocolMissingKeyException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The server did not greet back.</summary>
public class HandshakeException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The record classes of the program contradict each other, so that no message can be read.</summary>
public sealed class HandshakeTypeInitializationException(string message, Exception? inner = null) : HandshakeException(message, inner);

public sealed class HandshakeTimeoutException(string message, Exception? inner = null) : HandshakeException(message, inner);

/// <summary>The servers are being emptied before a pause.</summary>
[RequestError(RequestErrorReason.RampDown)]
public sealed class RampDownException(string? message = null, Exception? inner = null) : Exception(message, inner);

/// <summary>Another login took the session over.</summary>
[RequestError(RequestErrorReason.AccountBump)]
public sealed class SessionBumpException(string? message = null, Exception? inner = null) : Exception(message, inner);

/// <summary>The server does not know the session.</summary>
[RequestError(RequestErrorReason.SessionNotFound)]
public sealed class SessionNotFoundException(string? message = null, Exception? inner = null) : Exception(message, inner);
