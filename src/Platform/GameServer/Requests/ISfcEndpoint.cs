using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>One session with a server that speaks the game server's protocol: chat, presence or matchmaking.</summary>
public interface ISfcEndpoint : ITickable, IDisposable
{
    event Action<SfcConnectivityStateArgs>? ConnectivityChanged;

    event Action<SfcProtocolExceptionArgs>? UnrecoverableException;

    event Action<SfcServerEvent>? ServerEventReceived;

    event Action<SfcProtocolResponseArgs>? ResponseReceived;

    event Action<SfcProtocolStateArgs>? StateChanged;

    event Action? Idle;

    SfcConnectivityState State { get; }

    /// <summary>Whether the server owes it a session or a reply.</summary>
    bool IsWaiting { get; }

    /// <param name="authenticate">Logs in once the server has greeted back.</param>
    Task ConnectAsync(AddressInformation address, Func<Task> authenticate);

    void Disconnect();

    void Disconnect(Exception? exception);

    Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default);

    void Send(SfcRequest request, Action<SfcResponse?>? callback);

    void Abort(SfcRequest request);

    void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    void SetSalt(string? salt);
}

public static class ISfcEndpointExtensions
{
    public static Task ConnectAsync(this ISfcEndpoint endpoint, AddressInformation? address, Func<Task> authenticate) =>
        endpoint.ConnectAsync(address ?? default, authenticate);
}

/// <summary>Builds endpoints for the services beside the game server, each with its own queues and connection.</summary>
public interface ISfcEndpointFactory
{
    /// <summary>An endpoint that keeps itself alive.</summary>
    ISfcEndpoint Create(ILogger? parentLogger);

    /// <param name="idleStrategy">What to do about silence; nothing when absent.</param>
    ISfcEndpoint Create(ISfcIdleStrategy? idleStrategy, ILogger? parentLogger);
}
