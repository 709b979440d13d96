/*
 * Gives callers one object for a whole connection to the game server and passes each call on to
 * the part that does the work. Connecting and disconnecting go to the controller, sending and
 * aborting to the request manager, and events and salt to the protocol. It keeps no state of its
 * own; State and IsWaiting are read from the parts each time. The owner has to call Tick regularly
 * and Dispose at the end.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The parts of one endpoint as one object.</summary>
internal sealed class SfcEndpoint(
    ISfcBehaviorMediator mediator,
    SfcConnectionController controller,
    ISfcConnectivity connectivity,
    ISfcPendingList pendingList,
    ISfcProtocolDecorator protocol,
    SfcRequestManager requestManager) : ISfcEndpoint
{
    public event Action<SfcConnectivityStateArgs>? ConnectivityChanged
    {
        add => connectivity.ConnectivityChanged += value;
        remove => connectivity.ConnectivityChanged -= value;
    }

    /// <summary>
    /// Handlers are attached to the protocol itself, so they must be removed with the same delegate
    /// and are not dropped by Dispose here.
    /// </summary>
    public event Action<SfcProtocolExceptionArgs>? UnrecoverableException
    {
        add => protocol.UnrecoverableException += value;
        remove => protocol.UnrecoverableException -= value;
    }

    public event Action<SfcServerEvent>? ServerEventReceived
    {
        add => protocol.ServerEventReceived += value;
        remove => protocol.ServerEventReceived -= value;
    }

    public event Action<SfcProtocolResponseArgs>? ResponseReceived
    {
        add => protocol.ResponseReceived += value;
        remove => protocol.ResponseReceived -= value;
    }

    public event Action<SfcProtocolStateArgs>? StateChanged
    {
        add => protocol.StateChanged += value;
        remove => protocol.StateChanged -= value;
    }

    public event Action? Idle
    {
        add => protocol.Idle += value;
        remove => protocol.Idle -= value;
    }

    public SfcConnectivityState State => connectivity.State;

    /// <summary>
    /// True while a connection is being set up, or in any state as long as the pending list holds a
    /// request.
    /// </summary>
    public bool IsWaiting => State is SfcConnectivityState.Connecting or SfcConnectivityState.CommunicationEstablished || !pendingList.IsEmpty;

    public Task ConnectAsync(AddressInformation address, Func<Task> authenticate) => controller.ConnectAsync(address, authenticate);

    public void Disconnect() => Disconnect(null);

    public void Disconnect(Exception? exception) => controller.Disconnect(exception);

    public Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default) =>
        requestManager.SendAsync(request, cancellation);

    /// <summary>
    /// The callback gets null when the request failed or was cancelled; the reason is then found on
    /// the request.
    /// </summary>
    public void Send(SfcRequest request, Action<SfcResponse?>? callback) => requestManager.Send(request, callback);

    public void Abort(SfcRequest request) => requestManager.Abort(request);

    public void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => protocol.RegisterEventCallback(callback);

    public void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent => protocol.UnregisterEventCallback(callback);

    public void SetSalt(string? salt) => protocol.SetSalt(salt);

    /// <summary>
    /// Drives the protocol and releases rate-limited requests; without it they would stay in the
    /// queue.
    /// </summary>
    public void Tick(TimeSpan elapsed) => requestManager.Tick(elapsed);

    /// <summary>
    /// The mediator, which was given all the other parts, goes first. The request manager then
    /// detaches from the protocol's events before the pending list and the controller are disposed.
    /// </summary>
    public void Dispose()
    {
        mediator.Dispose();
        requestManager.Dispose();
        pendingList.Dispose();
        controller.Dispose();
    }
}
