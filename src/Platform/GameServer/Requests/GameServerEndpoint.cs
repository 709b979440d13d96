/*
 * Passes connections, commands and event callbacks on to the controller, the request manager and
 * the protocol, and surrounds each send with the bookkeeping of critical commands. Both generic
 * sends end in the non-generic SendAsync, which saves the request, sends it, removes the copy once
 * a reply is there and releases it in the end. ConnectAsync finishes a login by sending again what
 * earlier sends left in that store. Abort removes the copy, so that a request given up on purpose
 * is not repeated.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.GameServer
{
    /// <summary>Sends to the game server and keeps copies of what must not be lost.</summary>
    public interface IGameServerEndpoint
    {
        void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
            where T : SfcServerEvent;

        void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
            where T : SfcServerEvent;

        Task ConnectAsync<T>(BaseLoginRequest<T> request, string hostname, int port, bool secure)
            where T : BaseLoginResponse;

        void Disconnect(DisconnectionException? exception);

        Task<T?> SendAsync<T>(SfcRequest<T> request, CancellationToken cancellation)
            where T : SfcResponse;

        Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation);

        void Send<T>(SfcRequest<T> request, Action<T?>? callback)
            where T : SfcResponse;

        void Abort(SfcRequest request);
    }
}

namespace OmbrelNet.GameServer.Implementation
{
    [Service(typeof(IGameServerEndpoint))]
    public sealed class GameServerEndpoint : IGameServerEndpoint
    {
        private readonly ISessionOpenerFactory _sessionOpenerFactory;
        private readonly ISfcConnectionController _controller;
        private readonly ISfcCriticalRetry _criticalRetry;
        private readonly ISfcProtocolDecorator _protocol;
        private readonly ISfcRequestManager _requestManager;

        [Inject]
        public GameServerEndpoint(
            ISessionOpenerFactory sessionOpenerFactory,
            ISfcConnectionController controller,
            ISfcCriticalRetry criticalRetry,
            ISfcProtocolDecorator protocol,
            ISfcRequestManager requestManager)
        {
            _sessionOpenerFactory = sessionOpenerFactory;
            _controller = controller;
            _criticalRetry = criticalRetry;
            _protocol = protocol;
            _requestManager = requestManager;
            SfcRecords.Initialize();
        }

        public void RegisterEventCallback<T>(SfcServerEventCallback<T> callback)
            where T : SfcServerEvent => _protocol.RegisterEventCallback(callback);

        public void UnregisterEventCallback<T>(SfcServerEventCallback<T> callback)
            where T : SfcServerEvent => _protocol.UnregisterEventCallback(callback);

        public async Task ConnectAsync<T>(BaseLoginRequest<T> request, string hostname, int port, bool secure)
            where T : BaseLoginResponse
        {
            try
            {
                // The opener is made for this very login request, and its OpenAsync is handed over
                // as a callback for the controller to run.
                await _controller.ConnectAsync(hostname, port, secure, _sessionOpenerFactory.Create(request).OpenAsync);
                // Comes after the awaited connection, since the stored commands need a session to
                // go out on. The caller's login task ends only when this is through as well.
                await _criticalRetry.RetryAsync();
            }
            catch (Exception error)
            {
                // Covers a failure of either step above. Only the request gets the wrapped error;
                // the rethrow leaves the caller the exception in its own type.
                request.Error = error is OperationCanceledException
                    ? new Exception("Connection process was cancelled.", error)
                    : new Exception("Connection task failed.", error);
                throw;
            }
        }

        public void Disconnect(DisconnectionException? exception) => _controller.Disconnect(exception);

        /// <summary>
        /// The cast to SfcRequest picks the non-generic overload; without it this method would call
        /// itself without end. A reply of another type than T fails with an InvalidCastException.
        /// </summary>
        public async Task<T?> SendAsync<T>(SfcRequest<T> request, CancellationToken cancellation)
            where T : SfcResponse => (T?)await SendAsync((SfcRequest)request, cancellation);

        public async Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation)
        {
            // Stands before the send, so a copy exists while the reply is outstanding, and outside
            // the try: if saving throws, nothing is sent and nothing is released.
            _criticalRetry.Save(request);
            try
            {
                var response = await _requestManager.SendAsync(request, cancellation);
                // Reached only with a reply. After an exception or a cancellation the copy stays,
                // for RetryAsync to send later.
                _criticalRetry.Remove(request);
                return response;
            }
            finally
            {
                // Runs after success too, when the copy is already removed. After a failure it is
                // what lets the next RetryAsync take the request, which would otherwise count as
                // still awaited by its sender.
                _criticalRetry.Release(request);
            }
        }

        public async void Send<T>(SfcRequest<T> request, Action<T?>? callback)
            where T : SfcResponse
        {
            var sending = SendAsync((SfcRequest)request, CancellationToken.None);
            await sending.Ended();
            // Result would throw on a failed or cancelled task, so those give the callback null. A
            // reply of another type gives null as well, unlike in SendAsync, where the cast
            // throws.
            callback?.Invoke(sending.IsCompletedSuccessfully ? sending.Result as T : null);
        }

        public void Abort(SfcRequest request)
        {
            // Removed before the abort: if that wakes the sender at once, its Release finds no
            // copy left to hand to a later RetryAsync.
            _criticalRetry.Remove(request);
            _requestManager.Abort(request);
        }
    }
}
