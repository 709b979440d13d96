namespace OmbrelNet.Framework;

/// <summary>
/// One connection to a server that speaks the game server's protocol, from the attempt to open it to its end. Everything
/// but <see cref="StateChanged"/> and <see cref="Idle"/> is told on the main thread.
/// </summary>
public interface ISfcProtocol : IDisposable
{
    event Action<SfcProtocolExceptionArgs>? UnrecoverableException;

    event Action<SfcServerEvent>? ServerEventReceived;

    event Action<SfcProtocolResponseArgs>? ResponseReceived;

    event Action<SfcProtocolStateArgs>? StateChanged;

    /// <summary>Raised after each period of silence in a session, on the connection's thread. Handlers must not block.</summary>
    event Action? Idle;

    SfcProtocolState State { get; }

    Task ConnectAsync(string hostname, int port, bool secure, TimeSpan? timeout);

    void Disconnect(Exception? exception);

    /// <summary>Sends the request, or keeps or refuses it when the session is not far enough.</summary>
    void EnqueueRequest(PendingRequest pending);

    /// <summary>Ends the login. The salt goes into every later signature.</summary>
    void SetSalt(string? salt);
}

public interface ISfcProtocolFactory
{
    ISfcProtocol Create();
}
