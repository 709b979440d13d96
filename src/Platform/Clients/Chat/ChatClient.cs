/*
 * Keeps one session for each joined channel, with its token and the function that fetches the next
 * one. JoinChannel adds sessions, OnTick renews tokens that are about to end, and RestoreAsync
 * renews them all for a new connection; each then subscribes with the tokens of all sessions.
 * Events from the endpoint go through Route to ChatMessageReceived. The public routines do their
 * work as tasks, which Carry waits for and whose failures it puts into the result.
 */
using System.Collections;
using Ombrel.Inklet;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.Chat;

public interface IChat : ISideClient;

public delegate void ChatMessageReceivedEventHandler(string channelId, ChatMessage message);

public delegate void ChannelDeactivatedEventHandler(string channelId);

/// <summary>
/// Listens and talks in the channels whose tokens the game brings, and renews those in time. Its routines tell failures only through
/// their results.
/// </summary>
[Service(typeof(ChatClient))]
[Service(typeof(IChat))]
public sealed class ChatClient : SideClient, IChat
{
    internal const string LogChannel = "OmbrelNet.Social.Chat";

    /// <summary>
    /// A token with 6 minutes left is let be, and one with 5 or fewer is renewed at the next tick
    /// that finds no renewal running.
    /// </summary>
    private static readonly TimeSpan RenewalLead = TimeSpan.FromMinutes(5);

    /// <summary>
    /// Keyed by channel id without regard to case. RefreshAsync compares ids with the same
    /// comparer, so both agree on what the same channel is.
    /// </summary>
    private readonly Dictionary<string, ChatChannelSession> _sessions = new(StringComparer.InvariantCultureIgnoreCase);
    private readonly IAccountInformation _accountInformation;
    private readonly IRoutineManager _routineManager;
    private readonly ILanguageInformation _languageInformation;
    private readonly INetworkInformation _networkInformation;
    private readonly INetworkTime _networkTime;
    /// <summary>
    /// The last renewal, running or ended. OnTick starts no other while it runs, and reads its
    /// failure afterwards.
    /// </summary>
    private Task? _tokenRefresh;

    [Inject]
    public ChatClient(
        IAccountInformation account,
        PostLoginTasks postLoginTasks,
        IConnectivityController connectivityController,
        IRoutineManager routineManager,
        IDisabledServices disabledServices,
        IGameServer gameServer,
        ILanguageInformation languageInformation,
        INetworkInformation networkInformation,
        INetworkTimeProvider clocks,
        ISfcEndpointFactory endpoints,
        ISfcToken token)
        : base(
            new Surroundings(account, postLoginTasks, connectivityController, disabledServices, gameServer, token),
            endpoints.Create(Logging.GetLogger(LogChannel)),
            "CHAT",
            typeof(ConnectivityTags.Chat))
    {
        _accountInformation = account;
        _routineManager = routineManager;
        _languageInformation = languageInformation;
        _networkInformation = networkInformation;
        _networkTime = clocks.GetNetworkTime<Backend.Pirro1>();
        SystemMessageParser.RegisterCoreSystemMessages();
        Endpoint.RegisterEventCallback<UserMessageEvent>(line => Route(line, ChatMessage.Create(line)));
        Endpoint.RegisterEventCallback<SystemMessageEvent>(line => Route(line, ChatMessage.Create(line, SystemMessageParser)));
    }

    public event ChatMessageReceivedEventHandler? ChatMessageReceived;

    /// <summary>A channel is given up because its token could not be renewed. Nothing is heard of it until it is joined again.</summary>
    public event ChannelDeactivatedEventHandler? ChannelDeactivated;

    public SystemMessageParser SystemMessageParser { get; } = new();

    protected override AddressInformation? Address => _networkInformation.Chat;

    /// <summary>Needs no connection: the next one registers the channel.</summary>
    /// <param name="result">Gets the id of the channel.</param>
    public IEnumerator JoinChannel(ChatTokenFetchFunction fetch, TaskResult<string> result) => Carry(result, async () =>
    {
        var token = await FetchAsync(fetch);
        // Joining a known channel again keeps its session, and with it the fetch function of the
        // first time; only the token is replaced.
        var session = _sessions.GetValueOrDefault(token.Id) ?? new ChatChannelSession(_networkTime, fetch);
        session.Token = token;
        _sessions[token.Id] = session;
        await UpdateChannelSubscriptionAsync();
        result.Result = token.Id;
    });

    /// <param name="previousPage">None for the newest page.</param>
    public IEnumerator GetChatLog(string channelId, ChatLogPage? previousPage, TaskResult<ChatLogPage> result)
    {
        if (FindSession(channelId, result, session => session.IsActive) is not { } channel)
        {
            yield break;
        }

        // After the last page an empty one is returned without asking the service. A previousPage
        // of null doesn't match the pattern and goes on to the request.
        if (previousPage is { HasNextPage: false })
        {
            result.Result = new ChatLogPage();
            yield break;
        }

        GetMessageHistoryResult? history = null;
        SfcServerEventCallback<GetMessageHistoryResult> keep = page => history = page;
        var request = new GetMessageHistoryRequest { ChannelToken = channel.Token.AccessKey, PaginationToken = previousPage?.NextPageToken };
        // The page comes as an event of its own and not as the reply to the request. Listening
        // starts before the request is sent, or a quick answer would be missed.
        Endpoint.RegisterEventCallback(keep);
        try
        {
            yield return Carry(result, () => SendAsync(request));
            // The time for the page is counted from the end of the sending, not from its start.
            var end = _networkTime.GetCurrentOrDefault() + request.TimeOut;
            while (result.Error == null && history == null)
            {
                // A lost connection ends the wait at once instead of at the time limit. Once an
                // error is set, the routine yields one last time and the loop ends.
                result.Error = !IsConnected ? new ChatOfflineException()
                    : _networkTime.GetCurrentOrDefault() > end ? new TaskTimeoutException(request.GetType())
                    : null;
                yield return null;
            }

            result.Result = result.Error == null ? new ChatLogPage(history!, SystemMessageParser) : null;
        }
        finally
        {
            // Runs after an error too, so that no callback outlives its call.
            Endpoint.UnregisterEventCallback(keep);
        }
    }

    /// <summary>Whether the player may write there is for the service to say.</summary>
    public IEnumerator SendMessage(string channelId, string message, TaskResult<ChatMessage> result)
    {
        if (FindSession(channelId, result, _ => true) is { } channel)
        {
            yield return SendMessage(
                new PostMessageRequest { ChannelToken = channel.Token.AccessKey, Message = message, Language = _languageInformation.GetISO639_1() }, result);
        }
    }

    public IEnumerator SendMessage(PostMessageRequest request, TaskResult<ChatMessage> result) => Carry(result, async () =>
    {
        // Sent again after a late answer, it would stand there twice.
        request.NbRetries = 0;
        await SendAsync(request);
        // SendAsync has thrown if the request failed, so there is a response here. Only the
        // identifier comes from the service; the time, the author and the text are filled in on
        // this side.
        result.Result = new ChatMessage(
            request.Response!.Identifier, _networkTime.GetCurrentOrDefault(), new UserContent(_accountInformation.AccountId(), request.Message));
    });

    public IEnumerator ReportMessage(string channelId, ReportMessageRequest request, TaskResult result)
    {
        // A report needs an active session whose token also lets the player write. Otherwise
        // FindSession has set the error, or left it null for an unknown channel, and nothing is
        // sent.
        if (FindSession(channelId, result, session => session is { IsActive: true, Token.CanWrite: true }) != null)
        {
            yield return Carry(result, () => SendAsync(request));
        }
    }

    public void ClearChannels() => _sessions.Clear();

    /// <summary>
    /// The task is kept as well as returned, so that OnTick waits for it and doesn't renew the same
    /// tokens alongside.
    /// </summary>
    protected override Task RestoreAsync() => _tokenRefresh = RefreshTokensAsync([.. _sessions.Values]);

    protected override void ForgetAccount() => ClearChannels();

    /// <summary>
    /// The renewal isn't stopped, only forgotten. If it fails because the connection goes away,
    /// OnTick doesn't see that and the channels are kept for the next connection.
    /// </summary>
    protected override void OnDisconnecting() => _tokenRefresh = null;

    protected override void OnTick()
    {
        if (_tokenRefresh is { IsCompleted: false })
        {
            return;
        }

        // A failed fetch doesn't lead here, as RefreshAsync catches it for its own channel. A
        // cancelled subscription doesn't either, because a cancelled task has no Exception; its
        // sessions stay and are renewed when due.
        if (_tokenRefresh?.Exception != null)
        {
            // The service hasn't taken the new tokens, and the old ones are about to end.
            _sessions.Keys.ToList().ForEach(GiveUp);
        }

        List<ChatChannelSession>? expiring = null;
        foreach (var session in _sessions.Values)
        {
            if (session.Token.ExpiresIn(_networkTime) <= RenewalLead)
            {
                (expiring ??= []).Add(session);
            }
        }

        // When the machine has slept, nobody has heard what was said since the tokens ended. Whoever joins anew reads it.
        foreach (var ended in expiring?.FindAll(static session => !session.IsActive) ?? [])
        {
            // FindAll has made a list of its own, so taking entries out of this one doesn't
            // disturb the loop.
            expiring!.Remove(ended);
            GiveUp(ended.Token.Id);
        }

        // This also drops a failed renewal, so that its failure is handled in one tick only.
        _tokenRefresh = expiring is { Count: > 0 } ? RefreshTokensAsync(expiring) : null;
    }

    /// <summary>
    /// Turns a task into a routine that yields until the task is done. As an iterator it starts the
    /// work only at its first step, so a routine that nobody runs sends nothing.
    /// </summary>
    private static IEnumerator Carry(TaskResult result, Func<Task> work)
    {
        var working = work();
        while (!working.IsCompleted)
        {
            yield return null;
        }

        // A cancelled task has no Exception, hence its own case. For a failed one the
        // AggregateException is unwrapped, so the caller sees, for example, the
        // InvalidChatChannelAccessException itself. Success sets the error to null.
        result.Error = working.IsCanceled ? new TaskCanceledException() : working.Exception?.InnerException;
    }

    /// <summary>A channel that was never joined is no error.</summary>
    private ChatChannelSession? FindSession(string channelId, TaskResult result, Func<ChatChannelSession, bool> isAllowed)
    {
        var session = _sessions.GetValueOrDefault(channelId);
        // Being offline is told first, whatever the channel. For an unknown channel both the error
        // and the returned session are null, so the calling routine ends without a result.
        result.Error = !IsConnected ? new ChatOfflineException()
            : session != null && !isAllowed(session) ? new InvalidChatChannelAccessException(session.Token.Id)
            : null;
        return result.Error == null ? session : null;
    }

    private async Task SendAsync(SfcRequest request)
    {
        await Endpoint.SendAsync(request);
        // The endpoint's task can complete although the request has failed. That is turned into an
        // exception here, so that the callers can go on as after a success.
        if (!request.Continue)
        {
            throw request.Error ?? new TaskCanceledException();
        }
    }

    private Task<ChatToken> FetchAsync(ChatTokenFetchFunction fetch)
    {
        var result = new TaskResult<ChatToken>();
        // The game's fetch function is a routine, so the routine manager runs it, and the task
        // gives what it has put into the result.
        return EnumeratorToTask.Start(_routineManager.StartRoutine, fetch(result), result);
    }

    private async Task RefreshTokensAsync(List<ChatChannelSession> expiringSessions)
    {
        foreach (var session in expiringSessions)
        {
            await RefreshAsync(session);
        }

        // Sent once after all fetches, and also when some have failed, so that it names just the
        // channels still held.
        await UpdateChannelSubscriptionAsync();
    }

    private async Task RefreshAsync(ChatChannelSession session)
    {
        var channelId = session.Token.Id;
        try
        {
            // After a move to another guild the same source gives the token of another channel.
            var token = await FetchAsync(session.RefreshToken);
            // With a wrong id the throw comes before the assignment, so the session keeps its old
            // token and the catch gives up the channel under the id noted above.
            session.Token = _sessions.Comparer.Equals(token.Id, channelId) ? token : throw new InvalidChatChannelAccessException(channelId);
        }
        catch (Exception)
        {
            GiveUp(channelId);
        }
    }

    private void GiveUp(string channelId)
    {
        // The event is raised only if the channel was still held, so one that was cleared during
        // its renewal isn't reported.
        if (_sessions.Remove(channelId))
        {
            ChannelDeactivated?.Invoke(channelId);
        }
    }

    /// <summary>
    /// Offline there is nothing to send, and RestoreAsync subscribes once there is a connection.
    /// </summary>
    private Task UpdateChannelSubscriptionAsync() => IsConnected
        ? SendAsync(new SubscribeToChannelRequest { Tokens = [.. _sessions.Values.Select(session => session.Token.AccessKey)] })
        : Task.CompletedTask;

    private void Route(MessageEvent line, ChatMessage message)
    {
        // Lines that still arrive for a channel that was cleared or given up are dropped.
        if (_sessions.ContainsKey(line.Channel))
        {
            ChatMessageReceived?.Invoke(line.Channel, message);
        }
    }
}
