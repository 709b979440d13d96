/*
 * Listens to connectivity changes and protocol errors and carries out the configured reaction to
 * each. A loss decides what becomes of queued and pending requests, and a new connection sends the
 * ones kept offline. An error is turned into flags by ReactionTo, which OnUnrecoverableException
 * then works through as retry, termination and disconnection. Nothing calls the reactions
 * directly: they work from construction until Dispose.
 */
using Ombrel.Inklet;
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>Applies the configured reactions to lost connections and failed requests, as long as it lives.</summary>
    public interface ISfcBehaviorMediator : IDisposable;
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(ISfcBehaviorMediator))]
    public sealed class SfcBehaviorMediator : ISfcBehaviorMediator
    {
        private readonly INetworkBehaviorInformation _behavior;
        private readonly ISfcConnectivity _connectivity;
        private readonly ISfcConnectionController _controller;
        private readonly ISfcLimiter _limiter;
        private readonly ISfcLimiterList _limiterList;
        private readonly ISfcOfflineList _offlineList;
        private readonly ISfcPendingList _pendingList;
        private readonly ISfcProtocolDecorator _protocol;
        private readonly ISfcRequestManager _requestManager;
        private readonly ILogger? _logger;

        [Inject]
        public SfcBehaviorMediator(
            INetworkBehaviorInformation behavior,
            ISfcConnectivity connectivity,
            ISfcConnectionController controller,
            ISfcLimiter limiter,
            ISfcLimiterList limiterList,
            ISfcOfflineList offlineList,
            ISfcPendingList pendingList,
            ISfcProtocolDecorator protocol,
            ISfcRequestManager requestManager,
            [Optional] ILogger? parentLogger)
        {
            _behavior = behavior;
            _connectivity = connectivity;
            _controller = controller;
            _limiter = limiter;
            _limiterList = limiterList;
            _offlineList = offlineList;
            _pendingList = pendingList;
            _protocol = protocol;
            _requestManager = requestManager;
            _logger = Logging.GetLogger(parentLogger ?? Logging.GetLogger("OmbrelNet.Framework.Sfc"), "Behavior");
            _connectivity.ConnectivityChanged += OnConnectivityChanged;
            _protocol.UnrecoverableException += OnUnrecoverableException;
        }

        public void Dispose()
        {
            _connectivity.ConnectivityChanged -= OnConnectivityChanged;
            _protocol.UnrecoverableException -= OnUnrecoverableException;
        }

        private void OnConnectivityChanged(SfcConnectivityStateArgs args)
        {
            if (args.State == SfcConnectivityState.Connected)
            {
                // Hands each request kept while offline to the request manager, which treats it as
                // a new send.
                _offlineList.MoveTo(_requestManager.Enqueue);
                if (_behavior.SfcConnection == SfcConnectionBehavior.RetryAllPending)
                {
                    throw new NotImplementedException("Requests of an earlier connection cannot be sent again: SfcConnectionBehavior has to be 0.");
                }
            }
            else if (args.State == SfcConnectivityState.Disconnected)
            {
                OnDisconnected();
            }
        }

        /// <summary>
        /// There are three outcomes. A setting other than DoNothing drops queued and pending
        /// requests; DoNothing with offline queueing keeps the queued ones for the next connection;
        /// DoNothing without it leaves both lists as they are.
        /// </summary>
        private void OnDisconnected()
        {
            if (_behavior.SfcDisconnection != SfcDisconnectionBehavior.DoNothing)
            {
                _limiter.ClearQueue();
                _pendingList.Purge();
            }
            else if (_behavior.SfcOfflineQueueing.IsOn())
            {
                // Has to come before ClearQueue, which would otherwise empty the queue before its
                // requests reach the offline list.
                _limiterList.MoveTo(_offlineList.Add);
                _limiter.ClearQueue();
            }
        }

        private void OnUnrecoverableException(SfcProtocolExceptionArgs args)
        {
            // Pending is null when the error belongs to the session and not to one request. Retry
            // and Terminate then have nothing to work on, and only Disconnect can take effect.
            var (pending, error) = args;
            var reaction = ReactionTo(error);
            _logger?.Log(LogLevel.Warning, error, $"{pending?.Request.Id ?? "The session"} failed: {reaction}");
            if (reaction.HasFlag(ErrorReaction.Retry) && pending != null)
            {
                Retry(pending, error);
            }

            if (reaction.HasFlag(ErrorReaction.Terminate) && pending != null)
            {
                Terminate(pending, error);
            }

            // Comes last, so that the request has its own error before the disconnection leads to
            // OnDisconnected, which may purge the pending list.
            if (reaction.HasFlag(ErrorReaction.Disconnect))
            {
                _controller.Disconnect(error);
            }
        }

        private ErrorReaction ReactionTo(Exception error)
        {
            if (_behavior.SfcErrorHandling is SfcErrorHandlingBehavior.AttemptToRecover or SfcErrorHandlingBehavior.RecoverAndReconnect)
            {
                return ErrorReactions.ToRecover(error);
            }

            // Without recovery a cancellation is only logged, also when it is wrapped one level
            // deep: an Exception around a TaskCanceledException gives None. Anything else, such as
            // an IOException, ends both the request and the session.
            return error is OperationCanceledException or { InnerException: OperationCanceledException }
                ? ErrorReaction.None
                : ErrorReaction.TerminateAndDisconnect;
        }

        private void Retry(PendingRequest pending, Exception error)
        {
            // A number on the request itself overrules the configured one, even when it is zero.
            var retries = pending.Request.NbRetries ?? _behavior.SfcNbRetries;
            // With 2 retries, a request whose NbAttempts is 1 or 2 goes out again, and at 3 it is
            // given up.
            if (pending.NbAttempts <= retries)
            {
                // The failed attempt's reply is no longer awaited. Unless the limiter learns this
                // first, it could hold the new attempt back behind the old one.
                _limiter.Cancel(pending.Request);
                _requestManager.Enqueue(pending);
                return;
            }

            Terminate(pending, error);
            // Running out of retries costs the session as well, even when the reaction held only
            // the Retry flag.
            _controller.Disconnect(error);
        }

        private void Terminate(PendingRequest pending, Exception error)
        {
            // Frees the command in the limiter, so that other requests of its kind need not wait
            // for a reply nobody expects any more.
            _limiter.Cancel(pending.Request);
            if (!pending.Request.IsCancelled)
            {
                // Written before the completion below, whose continuations may run inside that
                // call and read the request's error at once, as SendWithIErrorAsync does. A
                // cancelled request is left without this error.
                pending.Request.Error = error;
            }

            // Has no effect when the task has already ended, for example through
            // PendingRequest.Cancel; SetException would throw in that case.
            pending.Completion.TrySetException(error);
        }
    }
}
