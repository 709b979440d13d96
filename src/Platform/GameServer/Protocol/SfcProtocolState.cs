namespace OmbrelNet.Framework;

public enum SfcProtocolState : uint
{
    Disconnected = 0,

    /// <summary>The attempt to connect has failed.</summary>
    Zombie = 1,
    Connecting = 2,

    /// <summary>The server has greeted back: the login can be sent.</summary>
    AwaitingSalt = 3,

    /// <summary>The login is through: everything can be sent.</summary>
    Connected = 4,
}

/// <param name="Exception">What caused the change; none when it was wanted.</param>
public readonly record struct SfcProtocolStateArgs(SfcProtocolState State, Exception? Exception);

public readonly record struct SfcProtocolResponseArgs(PendingRequest Pending, SfcResponse Response);

/// <param name="Pending">The request that the error is about; none when it is about the session.</param>
public readonly record struct SfcProtocolExceptionArgs(PendingRequest? Pending, Exception Exception);
