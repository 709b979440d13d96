/*
 * Runs one search over a connection that BeginAsync opens and EndSearch closes, however the search
 * ends. SearchAsync takes the requests in order, and AskAsync sends each and waits on
 * _awaitingResponse. The server's event completes that wait with an answer; Tick completes it with
 * null when time runs out or the caller wants to stop. Tick must therefore be called regularly
 * during a search, as it also drives the endpoint.
 */
using Ombrel.Inklet;
using Ombrel.Support;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Answer = OmbrelNet.Matchmaking.MatchmakingAsynchronousAnswerReceived;

namespace OmbrelNet.Matchmaking;

public interface IGlobalMatchmaking
{
    bool IsDisabled { get; }
}

/// <summary>Searches for players who are searching at the same time. Its connection lasts for one search.</summary>
[Service(typeof(GlobalMatchmaking))]
[Service(typeof(IGlobalMatchmaking))]
public sealed class GlobalMatchmaking : IGlobalMatchmaking, ITickable, IDisposable
{
    private const string LogChannel = "OmbrelNet.Matchmaking.Global";

    private readonly IDisabledServices _disabledServices;
    private readonly INetworkInformation _networkInformation;
    private readonly ISfcEndpoint _sfcEndpoint;
    private readonly LoginWithToken _login;
    private readonly SfcServerEventCallback<Answer> _eventCallback;
    private Func<bool>? _shouldKeepSearching;
    /// <summary>
    /// Belongs to the request under way. The event callback, Tick and EndSearch all use
    /// TrySetResult, so the first to complete it wins and the others change nothing.
    /// </summary>
    private TaskCompletionSource<Answer?>? _awaitingResponse;
    private CancellationTokenSource? _cancellationTokenSource;
    private TimeSpan? _timeLeft;

    [Inject]
    public GlobalMatchmaking(
        IAccountInformation account, IDisabledServices disabledServices, INetworkInformation networkInformation, ISfcEndpointFactory endpoints, ISfcToken token)
    {
        _disabledServices = disabledServices;
        _networkInformation = networkInformation;
        _sfcEndpoint = endpoints.Create(Logging.GetLogger(LogChannel));
        _login = new LoginWithToken(account, _sfcEndpoint, token);
        _eventCallback = new(answer => _awaitingResponse?.TrySetResult(answer));
    }

    public event Action<MatchmakingMakeRequest>? MakeRequestStarted;

    /// <summary>
    /// Missing matchmaking information counts as disabled too, because null is not equal to true.
    /// </summary>
    public bool IsDisabled => _disabledServices.IsDisabled("MATCHMAKING") || _networkInformation.Matchmaking?.IsValid() != true;

    /// <summary>
    /// Without a countdown _timeLeft is null: subtracting from it leaves null, and comparing null
    /// gives false, so a request without a time-out waits until it is answered or the search stops.
    /// </summary>
    private bool HasTimedOut => _timeLeft <= TimeSpan.Zero;

    /// <summary>Sends one request after the other until one is answered. Gives none when the search was stopped.</summary>
    /// <param name="shouldKeepSearching">Is asked in every frame.</param>
    /// <param name="timeOut">For the answer to each request.</param>
    public async Task<Answer?> BeginAsync(IEnumerable<MatchmakingMakeRequest> makeRequests, Func<bool> shouldKeepSearching, TimeSpan? timeOut)
    {
        ArgumentNullException.ThrowIfNull(makeRequests);
        ArgumentNullException.ThrowIfNull(shouldKeepSearching);
        if (IsDisabled)
        {
            throw new GlobalMatchmakingDisabledException("Global matchmaking is disabled via Status.");
        }

        if (_sfcEndpoint.State != SfcConnectivityState.Disconnected)
        {
            throw new DisconnectionException("Client is already connected.");
        }

        try
        {
            await MatchmakingConnection.OpenAsync(_sfcEndpoint, _networkInformation, _login);
            _sfcEndpoint.RegisterEventCallback(_eventCallback);
            _shouldKeepSearching = shouldKeepSearching;
            _cancellationTokenSource = new();
            _timeLeft = null;
            return await SearchAsync(makeRequests, shouldKeepSearching, timeOut, _cancellationTokenSource.Token);
        }
        finally
        {
            // Also runs when opening the connection fails, before the callback was registered.
            EndSearch();
        }
    }

    public async Task CancelAsync()
    {
        if (_sfcEndpoint.State == SfcConnectivityState.Disconnected)
        {
            return;
        }

        try
        {
            // Comes before the send so that AskAsync, once it wakes, sees the cancelled token and
            // doesn't send a second cancel request.
            _cancellationTokenSource?.Cancel();
            await _sfcEndpoint.SendAsync(new MatchmakingCancelRequest());
        }
        finally
        {
            EndSearch();
        }
    }

    public void Tick(TimeSpan elapsed)
    {
        if (_awaitingResponse is { } awaited)
        {
            _timeLeft -= elapsed;
            if (HasTimedOut || _shouldKeepSearching?.Invoke() == false)
            {
                // Ends only the wait for this request; SearchAsync then decides whether the next
                // one is sent.
                awaited.TrySetResult(null);
            }
        }

        _sfcEndpoint.Tick(elapsed);
    }

    public void Dispose() => _sfcEndpoint.Dispose();

    private async Task<Answer?> SearchAsync(IEnumerable<MatchmakingMakeRequest> requests, Func<bool> goesOn, TimeSpan? timeOut, CancellationToken cancellation)
    {
        foreach (var request in requests)
        {
            // Forgets the countdown of the previous request, so that HasTimedOut after the loop
            // speaks for the last one sent. If the first of two requests runs out and the caller
            // then stops, the result is null and not a time-out exception.
            _timeLeft = null;
            if (cancellation.IsCancellationRequested || !goesOn())
            {
                break;
            }

            if (await AskAsync(request, timeOut, cancellation) is { } answer)
            {
                return answer;
            }
        }

        return HasTimedOut ? throw new GlobalMatchmakingTimeOutException("All attempts timed out") : null;
    }

    private async Task<Answer?> AskAsync(MatchmakingMakeRequest request, TimeSpan? timeOut, CancellationToken cancellation)
    {
        // Must be set before the request is sent, or an answer that arrives during the send would
        // find nothing to complete. The option keeps the search from continuing inside the Tick or
        // callback that completes it.
        var awaited = _awaitingResponse = new(TaskCreationOptions.RunContinuationsAsynchronously);
        MakeRequestStarted?.Invoke(request);
        await _sfcEndpoint.SendAsync(request, cancellation);
        // Read only after the send. A request that doesn't continue ends the whole search with an
        // exception, and those after it are not tried.
        if (!request.Continue)
        {
            throw request.Error ?? new GlobalMatchmakingCancelledException("Matchmaking request was cancelled with no error.");
        }

        // The countdown starts here, so the time spent on sending isn't taken from the wait.
        _timeLeft = timeOut;
        var answer = await awaited.Task;
        _awaitingResponse = null;
        if (answer == null && !cancellation.IsCancellationRequested)
        {
            // Withdraws the unanswered request before the next one goes out. After CancelAsync
            // this is skipped, as that method sends the cancel request itself.
            await _sfcEndpoint.SendAsync(new MatchmakingCancelRequest(), CancellationToken.None);
        }

        return answer;
    }

    /// <summary>
    /// Can run twice for one search, from CancelAsync and then from BeginAsync, so it passes over
    /// fields that are already null.
    /// </summary>
    private void EndSearch()
    {
        _sfcEndpoint.UnregisterEventCallback(_eventCallback);
        _sfcEndpoint.Disconnect();
        // Wakes a search that still waits in AskAsync; once the field is null, neither Tick nor
        // the callback could reach it.
        _awaitingResponse?.TrySetResult(null);
        _cancellationTokenSource?.Dispose();
        _cancellationTokenSource = null;
        _shouldKeepSearching = null;
        _awaitingResponse = null;
    }
}
