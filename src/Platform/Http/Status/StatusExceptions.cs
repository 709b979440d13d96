namespace OmbrelNet.Authentication;

/// <summary>The status service did not let this build go on.</summary>
public abstract class StatusException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The service's address is none.</summary>
public sealed class StatusConfigurationException(Exception? inner = null) : StatusException("Invalid configuration.", inner);

public sealed class StatusConnectivityException(string message, Exception? inner = null) : StatusException(message, inner);

public sealed class StatusFailedException(string message, long responseCode) : StatusException(message)
{
    public long ResponseCode { get; } = responseCode;
}

public sealed class StatusOfflineException(string? offlineMessage)
    : StatusException($"Server is offline with reason: {offlineMessage}")
{
    public string? OfflineMessage { get; } = offlineMessage;
}

public sealed class StatusRetiredException(string message) : StatusException(message);

public sealed class StatusSslCertificateException(string message, Exception? inner = null) : StatusException(message, inner);

public sealed class StatusUnknownBuildKeyException(string message, Exception? inner = null) : StatusException(message, inner);
