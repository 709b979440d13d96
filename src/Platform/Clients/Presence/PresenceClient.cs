/*
 * Publishes the player's own status and remembers the last known one of each watched account.
 * Watching and unwatching edit the dictionary and send the whole list anew; news from the server
 * passes through OnStatusChanged into Take, which stores it and raises PresenceStatusChanged.
 * SideClient runs the connection and calls the overrides: RestoreAsync sends list and status on a
 * new connection, OnDisconnecting drops running requests, and OnDisconnected turns the watched
 * accounts offline. Changes made without a connection are only remembered until RestoreAsync.
 */
using Ombrel.Inklet;
using Ombrel.Support;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Presence;

public interface IPresence : ISideClient
{
    string Status { get; }
}

/// <param name="changed">Only good during the call.</param>
public delegate void PresenceStatusChangedEventHandler(PresenceClient client, IReadOnlyList<PresenceStatus> changed);

/// <summary>Tells others whether the player is there, and follows whether they are.</summary>
[Service(typeof(PresenceClient))]
[Service(typeof(IPresence))]
public sealed class PresenceClient : SideClient, IPresence
{
    private const string Offline = "offline";

    private readonly INetworkInformation _networkInformation;
    private readonly INetworkBehaviorInformation _behavior;
    /// <summary>
    /// The keys are the watched accounts. A value is Offline until the server reports something
    /// else.
    /// </summary>
    private readonly Dictionary<long, string> _watchedStatuses = [];
    /// <summary>
    /// Cleared and refilled by each Take, so a handler that wants to keep the changes must copy
    /// them.
    /// </summary>
    private readonly List<PresenceStatus> _statusUpdateBuffer = [];
    private SfcRequest? _currentSubscribeRequest;
    private SfcRequest? _currentStatusRequest;

    [Inject]
    public PresenceClient(
        IAccountInformation account,
        PostLoginTasks postLoginTasks,
        IConnectivityController connectivityController,
        IDisabledServices disabledServices,
        IGameServer gameServer,
        INetworkBehaviorInformation behavior,
        INetworkInformation networkInformation,
        ISfcEndpointFactory endpoints,
        ISfcToken token)
        : base(
            new Surroundings(account, postLoginTasks, connectivityController, disabledServices, gameServer, token),
            endpoints.Create(idleStrategy: null, Logging.GetLogger("OmbrelNet.Social.Presence")),
            "PRESENCE",
            typeof(ConnectivityTags.Presence))
    {
        (_networkInformation, _behavior) = (networkInformation, behavior);
        Endpoint.RegisterEventCallback<PresenceStatusChangedEvent>(OnStatusChanged);
        Endpoint.Idle += KeepAlive;
    }

    public event PresenceStatusChangedEventHandler? PresenceStatusChanged;

    /// <summary>The own one. Without a connection it goes out with the next.</summary>
    public string Status
    {
        get;
        // Null, empty and a mere change of case are ignored: "Offline" after "offline" sends
        // nothing. The field is set before sending, so RestoreAsync finds the new value if there
        // is no connection now.
        set
        {
            if (!string.IsNullOrEmpty(value) && !AreSame(value, field))
            {
                field = value;
                SendInPlaceOf(ref _currentStatusRequest, new SetPresenceStatusRequest { Status = value });
            }
        }
    } = Offline;

    protected override AddressInformation? Address => _networkInformation.Presence;

    /// <summary>
    /// Counting does the adding: TryAdd is true only for a new id, and Count visits each id where
    /// Any would stop at the first. Ids 5, 5 and 7 on an empty dictionary count 2 and send one
    /// list; the same call again counts 0 and sends nothing.
    /// </summary>
    public void WatchUsers(IReadOnlyList<long> accountIds) => SendWatchListIf(accountIds.Count(id => _watchedStatuses.TryAdd(id, Offline)) > 0);

    /// <summary>
    /// Watches aren't counted: one removal ends the watch on an account, however often it was
    /// added.
    /// </summary>
    public void UnwatchUsers(IReadOnlyList<long> accountIds) => SendWatchListIf(accountIds.Count(_watchedStatuses.Remove) > 0);

    /// <summary>
    /// The keys are copied, because UnwatchUsers removes entries while it goes through the list.
    /// </summary>
    public void ClearWatchedUsers() => UnwatchUsers([.. _watchedStatuses.Keys]);

    /// <summary>
    /// Both requests are awaited, so a failure here makes SideClient count the whole attempt at
    /// connecting as failed.
    /// </summary>
    protected override async Task RestoreAsync()
    {
        await Endpoint.SendAsync(MakeWatchList());
        await Endpoint.SendAsync(new SetPresenceStatusRequest { Status = Status });
    }

    protected override void ForgetAccount() => ClearWatchedUsers();

    protected override void OnDisconnecting()
    {
        Abort(ref _currentStatusRequest);
        Abort(ref _currentSubscribeRequest);
    }

    /// <summary>
    /// Accounts already offline are left out, so handlers hear only of changes. All stay watched
    /// for the next connection.
    /// </summary>
    protected override void OnDisconnected() =>
        Take(_watchedStatuses.Where(watched => watched.Value != Offline).Select(watched => new PresenceStatus { AccountId = watched.Key, Status = Offline }));

    private static bool AreSame(string first, string second) => string.Equals(first, second, StringComparison.InvariantCultureIgnoreCase);

    private SubscribeToUserStatusRequest MakeWatchList() => new() { AccountIds = [.. _watchedStatuses.Keys] };

    private void SendWatchListIf(bool hasChanged)
    {
        if (hasChanged)
        {
            SendInPlaceOf(ref _currentSubscribeRequest, MakeWatchList());
        }
    }

    /// <summary>
    /// The older request is aborted even when the new one can't be sent, and current is then left
    /// null.
    /// </summary>
    private void SendInPlaceOf(ref SfcRequest? current, SfcRequest request)
    {
        Abort(ref current);
        if (IsConnected)
        {
            Endpoint.Send(current = request, callback: null);
        }
    }

    private void Abort(ref SfcRequest? request)
    {
        if (request is { IsRunning: true })
        {
            Endpoint.Abort(request);
        }

        request = null;
    }

    /// <summary>
    /// Not stored in _currentStatusRequest, so a change of status doesn't abort it.
    /// </summary>
    private void KeepAlive() => Endpoint.Send(new SetPresenceStatusRequest { Status = Status, TimeOut = _behavior.SfcKeepAliveTimeout }, callback: null);

    /// <summary>
    /// Skips empty statuses, accounts that aren't watched, and statuses equal but for case: with
    /// "offline" known, "OFFLINE" is dropped and "online" goes through.
    /// </summary>
    private void OnStatusChanged(PresenceStatusChangedEvent news) => Take(news.Status.Where(entry =>
        !string.IsNullOrEmpty(entry.Status) && _watchedStatuses.TryGetValue(entry.AccountId, out var known) && !AreSame(known, entry.Status)));

    /// <summary>
    /// The changes may be a lazy query over _watchedStatuses, so they are copied to the buffer
    /// before the dictionary is written. Handlers run last and find the new statuses stored.
    /// </summary>
    private void Take(IEnumerable<PresenceStatus> changes)
    {
        _statusUpdateBuffer.Clear();
        _statusUpdateBuffer.AddRange(changes);
        _statusUpdateBuffer.ForEach(change => _watchedStatuses[change.AccountId] = change.Status);
        if (_statusUpdateBuffer.Count > 0)
        {
            PresenceStatusChanged?.Invoke(this, _statusUpdateBuffer);
        }
    }
}
