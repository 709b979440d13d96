namespace OmbrelNet.Framework;

public delegate void SfcServerEventCallback<in T>(T serverEvent)
    where T : SfcServerEvent;

/// <summary>The protocol of one endpoint over all its connections, one after another.</summary>
public interface ISfcProtocolDecorator
{
    event Action<SfcProtocolExceptionArgs>? UnrecoverableException;

    event Action<SfcServerEvent>? ServerEventReceived;

    event Action<SfcProtocolResponseArgs>? ResponseReceived;

    event Action<SfcProtocolStateArgs>? StateChanged;

    event Action? Idle;

    SfcProtocolState State { get; }

    /// <summary>The callback hears of events of exactly this class, before the general listeners do.</summary>
    void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent;

    Task ConnectAsync(string hostname, int port, bool secure);

    void Disconnect(Exception? exception);

    /// <summary>Reports the requests that have waited too long for their replies. Called once a frame.</summary>
    void Update();

    void EnqueueRequest(PendingRequest pending);

    void Abort(SfcRequest request);

    void SetSalt(string? salt);
}
