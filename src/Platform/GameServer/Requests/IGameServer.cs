using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <param name="exception">Why the session ended; none when it was wanted.</param>
public delegate void DisconnectHandler(object sender, DisconnectionException? exception);

/// <summary>The game-server session, for everybody outside of it.</summary>
public interface IGameServer
{
    /// <summary>The session has ended and does not come back by itself.</summary>
    event DisconnectHandler? Disconnected;

    /// <summary>Commands of an earlier session were sent again.</summary>
    event EventHandler<SfcCriticalRetryArgs>? CriticalRetriesSent;

    bool IsConnected { get; }

    void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    /// <summary>Connects and logs in. Why a login was refused is written on the request too.</summary>
    Task ConnectAsync<T>(BaseLoginRequest<T> request, string hostname, int port, bool secure)
        where T : BaseLoginResponse;

    void Disconnect();

    void Disconnect(DisconnectionException? exception);

    Task<T?> SendAsync<T>(SfcRequest<T> request, CancellationToken cancellation = default)
        where T : SfcResponse;

    Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default);

    /// <param name="callback">Gets the reply, or none when there will be none.</param>
    void Send<T>(SfcRequest<T> request, Action<T?>? callback)
        where T : SfcResponse;

    void Abort(SfcRequest request);
}
