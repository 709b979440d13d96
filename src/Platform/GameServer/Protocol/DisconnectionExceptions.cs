namespace OmbrelNet.Framework;

/// <summary>Why a game-server session ended. What to do about it is decided by the kind.</summary>
public class DisconnectionException : Exception
{
    public DisconnectionException()
        : this("")
    {
    }

    public DisconnectionException(string message)
        : base(message)
    {
    }

    public DisconnectionException(Exception? inner)
        : this("", inner)
    {
    }

    public DisconnectionException(string message, Exception? inner)
        : base(message, inner)
    {
    }
}

public sealed class DisconnectionBumpException(Exception? inner = null)
    : DisconnectionException("Another device has logged onto the same account.", inner);

public sealed class DisconnectionKickException(Exception? inner = null)
    : DisconnectionException("Server kicked the user out.", inner);

public sealed class DisconnectionShutdownException(Exception? inner = null)
    : DisconnectionException("Connection was cut off by a Dispose() call or any other application shutdown method.", inner);

public sealed class DisconnectionSocketException(Exception? inner = null)
    : DisconnectionException("Network connectivity has been cut off externally.", inner);

public sealed class DisconnectionManualException(Exception? inner = null)
    : DisconnectionException("Player explicitly logged out.", inner);

public sealed class DisconnectionInternalAccountSwitchException(Exception? inner = null)
    : DisconnectionException("Internal account switch made by the add credential flow.", inner);

public sealed class DisconnectionManualAccountSwitchException(Exception? inner = null)
    : DisconnectionException("Manual account switch made by the add credential flow.", inner);

public sealed class DisconnectionTimeOutException(Exception? inner = null)
    : DisconnectionException("A request timed out.", inner);

public sealed class DisconnectionIncorrectFormatException(Exception? inner = null)
    : DisconnectionException("Command was improperly formatted.", inner);

public sealed class DisconnectionReachabilityException(Exception? inner = null)
    : DisconnectionException("Reachability dropped to unreachable.", inner);

/// <summary>An external sign-in provider refused the player.</summary>
public sealed class DisconnectionThirdPartyException(string? loginServiceId, Exception? inner = null) : DisconnectionException(
    string.IsNullOrEmpty(loginServiceId)
        ? "Third party validation failed."
        : $"Third party validation failed with login service \"{loginServiceId}\".",
    inner)
{
    public string? LoginServiceId { get; set; } = loginServiceId;
}
