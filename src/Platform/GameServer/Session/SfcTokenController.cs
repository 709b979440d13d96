/*
 * Receives the tokens the game server pushes, stores them in memory and on disk, and lets callers
 * wait for the one that follows a login. A single completion source stands for the current
 * connection: it is renewed on Connecting, fulfilled by a token or a displacement, and cancelled
 * when the connection is lost. Waiting therefore makes sense only once connecting has begun.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace OmbrelNet.GameServer
{
    /// <summary>How the wait for a token ended.</summary>
    public readonly record struct TokenResult(bool TokenUpdated, bool ThirdPartyBumped);

    public interface ISfcTokenController
    {
        /// <summary>Waits for the token that follows a login. A lost session or a time-out cancels the wait.</summary>
        Task<TokenResult> WaitForTokenAsync();
    }
}

namespace OmbrelNet.GameServer.Implementation
{
    /// <summary>Keeps the token up to date, in memory and on disk.</summary>
    [Service(typeof(ISfcTokenController))]
    public sealed class SfcTokenController : ISfcTokenController, IDisposable
    {
        private const string TokenKey = "TokenHash";
        private const string ExpirationKey = "TokenExpiration";

        private readonly INetworkBehaviorInformation _behavior;
        private readonly IPreferences _preferences;
        private readonly ISfcConnectivity _connectivity;
        private readonly ISfcProtocolDecorator _protocol;
        private readonly ISfcToken _token;
        private readonly ISfcTokenUpdater _tokenUpdater;
        private readonly TimeProvider _clock;
        private TaskCompletionSource<TokenResult> _completion = new();

        [Inject]
        public SfcTokenController(
            INetworkBehaviorInformation behavior,
            IPreferences preferences,
            ISfcConnectivity connectivity,
            ISfcProtocolDecorator protocol,
            ISfcToken token,
            ISfcTokenUpdater tokenUpdater,
            TimeProvider clock)
        {
            _behavior = behavior;
            _preferences = preferences;
            _connectivity = connectivity;
            _protocol = protocol;
            _token = token;
            _tokenUpdater = tokenUpdater;
            _clock = clock;
            // Before the first connection there is nothing to wait for, so a wait begun now is
            // cancelled at once instead of hanging.
            _completion.SetCanceled();
            // Restores the token of the last run with its stored time, so that its age is counted
            // from then and not from this start.
            _tokenUpdater.Set(_preferences.Get<string>(TokenKey), _preferences.Get<long>(ExpirationKey));
            _connectivity.ConnectivityChanged += OnConnectivityChanged;
            _protocol.RegisterEventCallback<GameUpdateToken>(OnToken);
            _protocol.RegisterEventCallback<ThirdPartyBumpResponse>(OnDisplaced);
        }

        public async Task<TokenResult> WaitForTokenAsync()
        {
            try
            {
                // Without a configured time-out the wait has no limit.
                return await _completion.Task.WaitAsync(_behavior.SfcWaitForTokenTimeout ?? Timeout.InfiniteTimeSpan, _clock);
            }
            catch (TimeoutException)
            {
                // Callers thus see a time-out and a lost session as the same kind of exception.
                throw new OperationCanceledException("The server sent no token in time.");
            }
        }

        public void Dispose()
        {
            _connectivity.ConnectivityChanged -= OnConnectivityChanged;
            _protocol.UnregisterEventCallback<GameUpdateToken>(OnToken);
            _protocol.UnregisterEventCallback<ThirdPartyBumpResponse>(OnDisplaced);
        }

        private void OnConnectivityChanged(SfcConnectivityStateArgs args)
        {
            if (args.State == SfcConnectivityState.Connecting)
            {
                // Those who wait on the old source must be released before it is replaced, as
                // nothing could complete it afterwards.
                _completion.TrySetCanceled();
                _completion = new TaskCompletionSource<TokenResult>();
            }
            else if (args is { State: SfcConnectivityState.Disconnected, Exception: not DisconnectionBumpException })
            {
                // A disconnection without an exception also gets here. After a bump the wait stays
                // open, so that OnDisplaced can report it as a result.
                _completion.TrySetCanceled();
            }
        }

        private void OnToken(GameUpdateToken update)
        {
            // The updater comes first because the lines below read the token and its time back
            // from _token. Waiters are released last and find everything saved. For a later token
            // in the same connection the completion does nothing, but the token is still stored.
            _tokenUpdater.Set(update.Token);
            _preferences.Set(TokenKey, _token.Token);
            _preferences.Set(ExpirationKey, _token.Expiration);
            _preferences.SaveToDisk();
            _completion.TrySetResult(new TokenResult(TokenUpdated: true, ThirdPartyBumped: false));
        }

        private void OnDisplaced(ThirdPartyBumpResponse bump) =>
            _completion.TrySetResult(new TokenResult(TokenUpdated: false, ThirdPartyBumped: true));
    }
}
