/*
 * Passes the requests of the social modules on to the framework's services, which it gets from the
 * provider anew at each call. Most calls go through Get, which throws when a service is missing.
 * The class itself keeps two things: the routines started through it, so that a tear-down can stop
 * them together, and one group of post-login tasks. Preferences are stored under a key that
 * carries the account id, and reading one first moves a value found under the plain key.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using OmbrelNet.Presence;
using OmbrelNet.Utilities;
using Social;
using Task = OmbrelNet.Utilities.Task;

namespace Kelvar;

/// <summary>Looks each service up when it is needed, so that one which is replaced is seen at once.</summary>
public sealed class SocialServiceMediator(IServiceProvider provider) : ISocialServicesMediator
{
    private readonly List<Routine> _routines = [];
    private readonly SideBySideTasks _postLoginTasks = new();

    /// <summary>
    /// A service that the provider doesn't have counts as disabled: null fails the pattern, so the
    /// answer is true where Get would throw.
    /// </summary>
    public bool IsServiceDisabled<T>() where T : Legislation => provider.GetService(typeof(T)) is not T { IsDisabled: false };

    public LegislationState GetLegislationState<T>() where T : Legislation => Get<T>().CurrentState;

    public CredentialState GetLoginCredentials<T>() where T : LoginService => Get<T>().CredentialState;

    public T? GetPreference<T>(string key)
    {
        var preferences = Get<Preferences>();
        // Has to come before the read, or a value still under the plain key would be missed.
        Adopt(key, preferences);
        // A missing preference gives the default of T, so for an int the caller can't tell it from
        // a stored 0.
        return preferences.TryGet<T>(OwnKey(key), out var value) ? value : default;
    }

    /// <summary>
    /// Writes under the account's key only and leaves a plain one alone. The next GetPreference
    /// then drops the plain value, since the account has its own.
    /// </summary>
    public void SetPreference<T>(string key, T value) => Get<Preferences>().SetStructure(OwnKey(key), value);

    public void SavePreferences() => Get<Preferences>().SaveToDisk();

    public bool IsConnected() => Get<IConnectivity>().Pirro1.IsConnected();

    public long GetAccountId() => Get<IAccountInformation>().AccountId();

    public LoginService GetFacebookService() => Get<Facebook>();

    public bool IsFacebookConnected() => Get<Facebook>().IsConnected;

    public string GetGoogleDisplayName() => Get<IPlayGamesSdk>().UserId ?? "";

    public DateTimeOffset GetCurrentNetworkDateTime() => Get<IPirroTime>().GetCurrentOrDefault<Backend.Pirro1>();

    public string GetLoginCountryCode() => Get<ILanguageInformation>().GetLoginCountryCode();

    public Routine StartRoutine(Task task) => StartRoutine(task.Run());

    public Routine StartRoutine(IEnumerator routine)
    {
        // Handles of finished routines are dropped at each start, so the list doesn't grow with
        // every routine ever run.
        _routines.RemoveAll(static earlier => !earlier.IsRunning);
        var handle = Get<IRoutineManager>().StartRoutine(routine);
        _routines.Add(handle);
        return handle;
    }

    public void StopRoutine(Routine handle) => Get<IRoutineManager>().StopRoutine(handle);

    public void StopAllRoutines()
    {
        // Walks over a copy, because a list that changed during the walk, through code that a stop
        // sets off, would throw. Routines started elsewhere are not in it and go on.
        Array.ForEach([.. _routines], static routine => routine.Stop());
        _routines.Clear();
    }

    public string GetCustomerId() => Get<ISessionInformation>().CustomerId;

    /// <summary>
    /// 0 stands for a session without an account.
    /// </summary>
    public long GetSessionAccountId() => Get<ISessionInformation>().AccountId ?? 0;

    public string GetGameVersion() => Get<IBuildInformation>().GameVersion;

    public void AddBootstrapSuccessListener(EventHandler handler) => Get<Bootstrap>().OnSuccessEvent += handler;

    /// <summary>
    /// Takes off only a handler equal to the added one, the same method on the same object; a new
    /// lambda would match nothing.
    /// </summary>
    public void RemoveBootstrapSuccessListener(EventHandler handler) => Get<Bootstrap>().OnSuccessEvent -= handler;

    public void AddBootstrapPostLoginListener(EventHandler handler) => Get<Bootstrap>().OnPostLoginEvent += handler;

    public void RemoveBootstrapPostLoginListener(EventHandler handler) => Get<Bootstrap>().OnPostLoginEvent -= handler;

    /// <summary>The login waits for all of them at once: web services that say nothing would otherwise hold it up once for each.</summary>
    public void AddBootstrapPostLoginTask(Task task)
    {
        var all = Get<PostLoginTasks>();
        // Taking the group out before adding it keeps it in the login's list once, however many
        // tasks are added, and puts it at the end.
        all.Remove(_postLoginTasks);
        all.Add(_postLoginTasks);
        _postLoginTasks.Add(task);
    }

    /// <summary>A restart may come in the middle of a login.</summary>
    public void RemoveBootstrapPostLoginTask(Task task)
    {
        // The whole group leaves the login's list, not just this task. The next
        // AddBootstrapPostLoginTask puts it back with the tasks that it still holds.
        Get<PostLoginTasks>().CancelAndRemove(_postLoginTasks);
        _postLoginTasks.Cancel();
        _postLoginTasks.Remove(task);
    }

    public IDirectoryManager GetDirectoryManager() => Get<IDirectoryManager>();

    public PresenceClient GetPresenceClientService() => Get<PresenceClient>();

    public void AddPresenceStatusChangedListener(PresenceStatusChangedEventHandler handler) => Get<PresenceClient>().PresenceStatusChanged += handler;

    public void RemovePresenceStatusChangedListener(PresenceStatusChangedEventHandler handler) => Get<PresenceClient>().PresenceStatusChanged -= handler;

    public void AddPresenceDisconnectedListener(EventHandler handler) => Get<PresenceClient>().Disconnected += handler;

    public void RemovePresenceDisconnectedListener(EventHandler handler) => Get<PresenceClient>().Disconnected -= handler;

    public void SetPresenceStatus(PresenceState state) => Get<PresenceClient>().Status = state.ToString();

    public ChatClient GetChatClientService() => Get<ChatClient>();

    public void AddChatMessageReceivedListener(ChatMessageReceivedEventHandler handler) => Get<ChatClient>().ChatMessageReceived += handler;

    public void RemoveChatMessageReceivedListener(ChatMessageReceivedEventHandler handler) => Get<ChatClient>().ChatMessageReceived -= handler;

    public void AddChatDisconnectedListener(EventHandler handler) => Get<ChatClient>().Disconnected += handler;

    public void RemoveChatDisconnectedListener(EventHandler handler) => Get<ChatClient>().Disconnected -= handler;

    public bool IsChatConnected() => Get<ChatClient>().IsConnected;

    /// <summary>Accounts may take turns on one machine, and what one has seen is news to the other.</summary>
    private string OwnKey(string key) => GetAccountId() is not 0 and var accountId ? $"{key}.{accountId}" : key;

    /// <summary>A preference of an earlier version names no account. It goes to the first that asks for it.</summary>
    private void Adopt(string key, Preferences preferences)
    {
        // Without an account, OwnKey returns the key itself and nothing moves. For account 42,
        // "seen" becomes "seen.42". JsonNode takes the value whatever its type, as T isn't known
        // here.
        if (OwnKey(key) is var own && own != key && preferences.TryGet<JsonNode>(key, out var value))
        {
            // Removed even when the account has a value of its own, which wins. A second account
            // therefore finds nothing under the plain key.
            preferences.Remove(key);
            if (!preferences.Exist(own))
            {
                preferences.Set(own, value);
            }
        }
    }

    /// <summary>
    /// GetService returns null for an unknown type; throwing here names the missing service instead
    /// of failing later at its use.
    /// </summary>
    private T Get<T>() => (T?)provider.GetService(typeof(T)) ?? throw new InvalidOperationException($"The client framework has no {typeof(T).Name}.");
}
