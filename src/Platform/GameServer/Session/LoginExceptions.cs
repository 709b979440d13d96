using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>The server did not let the player in.</summary>
public class LoginException(string message, Exception? inner = null) : Exception(message, inner);

public sealed class LoginBannedException(DateTimeOffset banStart, DateTimeOffset? banEnd, string banReason, string customerId)
    : LoginException("The user is banned.")
{
    public DateTimeOffset BanStart { get; } = banStart;

    /// <summary>None when the ban is for ever.</summary>
    public DateTimeOffset? BanEnd { get; } = banEnd;

    public string BanReason { get; } = banReason;

    public string CustomerId { get; } = customerId;
}

/// <summary>The login was not fit to be sent.</summary>
public sealed class LoginInvalidException(SfcRequest request, string message) : LoginException(message)
{
    public SfcRequest Request { get; } = request;
}

/// <summary>The login was sent and failed.</summary>
public sealed class LoginRequestException(SfcRequest request, Exception? inner)
    : LoginException("An error occurred with the login request.", inner)
{
    public SfcRequest Request { get; } = request;
}

public sealed class LoginOutOfDateException(string details) : LoginException(details);

public sealed class LoginUnavailableException(string details) : LoginException(details);

public sealed class LoginResponseMissingDataException(string details) : LoginException(details);

public sealed class LoginInternalException(string details) : LoginException(details);
