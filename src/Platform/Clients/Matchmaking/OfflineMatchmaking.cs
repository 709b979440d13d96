/*
 * Keeps a connection to the matchmaker and passes on each offline answer as AnswerReceived.
 * ConnectAsync opens the endpoint, has the notification queue created and only then registers the
 * event callback; Connect wraps this for coroutines and puts the failure into the TaskResult. Tick
 * has to be called regularly, since it hands the elapsed time to the endpoint. An unrecoverable
 * error closes the connection and raises Disconnected, and connecting again is left to the caller.
 */
using System.Collections;
using Ombrel.Inklet;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Matchmaking;

public delegate void OfflineMatchmakingAnswerHandler(MatchmakingAsynchronousOfflineAnswerReceived answer);

public interface IOfflineMatchmaking
{
    event OfflineMatchmakingAnswerHandler? AnswerReceived;

    bool IsDisabled { get; }

    IEnumerator Connect(TaskResult result);

    Task ConnectAsync();

    void Disconnect();
}

/// <summary>The connection on which the matchmaker names opponents, who need not be online. The search is asked for at the game server.</summary>
[Service(typeof(OfflineMatchmaking))]
[Service(typeof(IOfflineMatchmaking))]
public sealed class OfflineMatchmaking : IOfflineMatchmaking, ITickable, IDisposable
{
    private const string LogChannel = "OmbrelNet.Matchmaking.Offline";

    private readonly IDisabledServices _disabledServices;
    private readonly INetworkInformation _networkInformation;
    private readonly ISfcEndpoint _sfcEndpoint;
    private readonly LoginWithToken _login;
    private readonly SfcServerEventCallback<MatchmakingAsynchronousOfflineAnswerReceived> _eventCallback;
    /// <summary>
    /// The number of the latest attempt, by which an older one can tell that it has been replaced.
    /// If attempt 1 fails after attempt 2 has begun, 1 differs from 2, the exception filter is
    /// false, and the exception reaches its caller without a Disconnect.
    /// </summary>
    private int _connection;

    [Inject]
    public OfflineMatchmaking(
        IAccountInformation account, IDisabledServices disabledServices, INetworkInformation networkInformation, ISfcEndpointFactory endpoints, ISfcToken token)
    {
        _disabledServices = disabledServices;
        _networkInformation = networkInformation;
        _sfcEndpoint = endpoints.Create(Logging.GetLogger(LogChannel));
        _login = new LoginWithToken(account, _sfcEndpoint, token);
        // Kept in a field so that the same object can be registered and later unregistered. The
        // lambda reads AnswerReceived at each answer, so handlers added after construction are
        // heard too.
        _eventCallback = new(answer => AnswerReceived?.Invoke(answer));
        _sfcEndpoint.UnrecoverableException += OnUnrecoverableException;
    }

    public event OfflineMatchmakingAnswerHandler? AnswerReceived;

    public event DisconnectHandler? Disconnected;

    /// <summary>
    /// A missing address counts as disabled, because the comparison with true also fails for null.
    /// </summary>
    public bool IsDisabled => _disabledServices.IsDisabled("OFFLINEMATCHMAKING") || _networkInformation.Matchmaking?.IsValid() != true;

    public IEnumerator Connect(TaskResult result)
    {
        var connecting = ConnectAsync();
        while (!connecting.IsCompleted)
        {
            yield return null;
        }

        // A failed task wraps its error in an AggregateException, so the inner one is handed over;
        // after success this is null. A cancelled task has no exception, which is why one is made
        // for it.
        result.Error = connecting.IsCanceled ? new DisconnectionException("Cancelled with no error.") : connecting.Exception?.InnerException;
    }

    /// <summary>Tries once.</summary>
    public async Task ConnectAsync()
    {
        // Runs before the number is raised, so a call that is refused here leaves an attempt under
        // way untouched.
        if (IsDisabled || _sfcEndpoint.State != SfcConnectivityState.Disconnected)
        {
            throw new DisconnectionException(IsDisabled ? "Offline matchmaking is disabled on the Status service." : "Client is already connected.");
        }

        var connection = ++_connection;
        try
        {
            await MatchmakingConnection.OpenAsync(_sfcEndpoint, _networkInformation, _login);
            await CreateQueueAsync();
            _sfcEndpoint.RegisterEventCallback(_eventCallback);
        }
        catch (Exception) when (connection == _connection)
        {
            // An attempt that was given up must not end the one that has followed it.
            Disconnect();
            throw;
        }
    }

    /// <summary>
    /// Also cleans up after a failed attempt, when the callback may not be registered yet. It
    /// doesn't raise Disconnected; only OnUnrecoverableException does.
    /// </summary>
    public void Disconnect()
    {
        _sfcEndpoint.UnregisterEventCallback(_eventCallback);
        _sfcEndpoint.Disconnect();
    }

    public void Tick(TimeSpan elapsed) => _sfcEndpoint.Tick(elapsed);

    public void Dispose()
    {
        _sfcEndpoint.UnrecoverableException -= OnUnrecoverableException;
        _sfcEndpoint.Dispose();
    }

    private async Task CreateQueueAsync()
    {
        var request = new MatchmakingCreateNotificationQueueRequest();
        // The await doesn't throw when the request fails; request.Continue is what decides.
        // SuppressThrowing is accepted on a plain Task but not on a Task with a result, hence the
        // cast. Without ContinueOnCapturedContext the rest could run on another thread.
        await ((Task)_sfcEndpoint.SendAsync(request)).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (!request.Continue)
        {
            throw new DisconnectionException("Couldn't create the message queues.");
        }
    }

    private void OnUnrecoverableException(SfcProtocolExceptionArgs failure)
    {
        // A failure reported when the endpoint is already down raises no event. Otherwise the
        // connection is closed first, so that handlers are told after the clean-up.
        if (_sfcEndpoint.State != SfcConnectivityState.Disconnected)
        {
            Disconnect();
            Disconnected?.Invoke(this, new DisconnectionTimeOutException(failure.Exception));
        }
    }
}
