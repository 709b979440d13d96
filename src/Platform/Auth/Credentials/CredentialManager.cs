using System.Text.Json.Nodes;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;

namespace OmbrelNet.Authentication;

/// <summary>
/// Keeps the ways in which this device logs in: the primary one, which the next login takes without asking, and the others
/// that lead to the same account.
/// </summary>
[Service(typeof(CredentialManager))]
public sealed partial class CredentialManager : IDisposable
{
    private const string LoginMethodKey = "LoginMethod";
    private const string SecondaryCredentialsKey = "SecondaryCredentials";
    private const string AutoLoginAttemptedKey = "AutoLoginAttempted";

    private readonly IPreferences _preferences;
    private readonly ISfcConnectivity _connectivity;
    private readonly IGameServerEndpoint _endpoint;
    private readonly ICredentialSecurity _security;
    private readonly List<LoginService> _loginMethods = [];

    [Inject]
    public CredentialManager(IPreferences preferences, ISfcConnectivity connectivity, IGameServerEndpoint endpoint, ICredentialSecurity security)
    {
        _preferences = preferences;
        _connectivity = connectivity;
        _endpoint = endpoint;
        _security = security;
        _connectivity.ConnectivityChanged += OnConnectivityChanged;
    }

    /// <summary>Every login service, in the order in which they were built.</summary>
    public IReadOnlyList<LoginService> LoginMethods => _loginMethods;

    /// <summary>The last look at the account's credentials.</summary>
    public GetCredentialsRequest? LastGetCredentials { get; set; }

    public void Dispose() => _connectivity.ConnectivityChanged -= OnConnectivityChanged;

    public void AddLoginMethod(LoginService service) => _loginMethods.Add(service);

    public void RemoveLoginMethod(LoginService service) => _loginMethods.Remove(service);

    public LoginService? GetLoginMethod(string? id) =>
        _loginMethods.Find(service => service.IsValid && service.Identifier == id)
            ?? (id == LoginServiceIdentifiers.Visitor ? throw new ArgumentNullException(nameof(id)) : null);

    public List<LoginService> GetAvailableLoginMethods() => _loginMethods.FindAll(static service => service.IsValid);

    public string? GetPrimaryMethod() => _preferences.TryGet<string>(LoginMethodKey, out var id) ? id : null;

    public void SetPrimaryMethod(string id)
    {
        _preferences.Set(LoginMethodKey, id);
        RemoveSecondaryMethod(id);
        _preferences.SaveToDisk();
    }

    /// <summary>Makes it the primary method, and keeps the one that was as another way.</summary>
    public void PromoteMethod(string id)
    {
        var former = GetPrimaryMethod();
        SetPrimaryMethod(id);
        if (former != null && former != id)
        {
            AddSecondaryMethod(former);
        }
    }

    public void RemovePrimaryMethod()
    {
        _preferences.Remove(LoginMethodKey);
        _preferences.SaveToDisk();
    }

    public List<string> GetSecondaryMethods() => ReadList(SecondaryCredentialsKey);

    public void AddSecondaryMethod(string id)
    {
        var methods = GetSecondaryMethods();
        if (!methods.Contains(id))
        {
            WriteList(SecondaryCredentialsKey, [.. methods, id]);
        }
    }

    public void RemoveSecondaryMethod(string id)
    {
        var methods = GetSecondaryMethods();
        if (methods.Remove(id))
        {
            WriteList(SecondaryCredentialsKey, methods);
        }
    }

    /// <summary>The primary method first.</summary>
    public List<string> GetAllMethods() =>
        GetPrimaryMethod() is { Length: > 0 } primary ? [primary, .. GetSecondaryMethods()] : GetSecondaryMethods();

    public void ClearPrimaryMethodAndSecondaryCredentials()
    {
        _preferences.Remove(SecondaryCredentialsKey);
        RemovePrimaryMethod();
    }

    /// <summary>
    /// The service to try without asking the player: the last one that can and was not tried before, else the visitor's on
    /// the first start of all.
    /// </summary>
    public LoginService? GetAutoLoginMethod()
    {
        var attempted = ReadList(AutoLoginAttemptedKey);
        return _loginMethods.FindLast(service => service.IsValid && service.CanAutoLogin && !attempted.Contains(service.Identifier))
            ?? (attempted.Count == 0 ? GetLoginMethod(LoginServiceIdentifiers.Visitor) : null);
    }

    /// <summary>
    /// Keeps a service from being tried automatically again. Only for attempts that have come to an end: a program that died
    /// on the way has to find its account again by itself.
    /// </summary>
    public void SetAutoLoginAttempted(string id)
    {
        var attempted = ReadList(AutoLoginAttemptedKey);
        if (!attempted.Contains(id))
        {
            WriteList(AutoLoginAttemptedKey, [.. attempted, id]);
        }
    }

    /// <summary>Forgets a way to log in. The session ends with the last one.</summary>
    public void RemoveCredential(string id)
    {
        if (GetPrimaryMethod() != id)
        {
            RemoveSecondaryMethod(id);
        }
        else if (GetSecondaryMethods() is [var next, ..])
        {
            SetPrimaryMethod(next);
        }
        else if (_connectivity.State != SfcConnectivityState.Connected)
        {
            RemovePrimaryMethod();
        }
        else
        {
            _endpoint.Disconnect(new AllCredentialRemovedException("There is no login method left. Disconnect the game server."));
        }
    }

    private List<string> ReadList(string key) => _preferences.TryGet<List<string>>(key, out var list) ? list : [];

    private void WriteList(string key, List<string> list)
    {
        _preferences.Set(key, new JsonArray([.. list.Select(static id => JsonValue.Create(id))]));
        _preferences.SaveToDisk();
    }

    private void OnConnectivityChanged(SfcConnectivityStateArgs args)
    {
        if (args is { State: SfcConnectivityState.Disconnected, Exception: DisconnectionManualException or AllCredentialRemovedException })
        {
            ClearPrimaryMethodAndSecondaryCredentials();
        }
    }
}

/// <summary>The player has signed out of everything that led to the account.</summary>
public sealed class AllCredentialRemovedException(string message) : DisconnectionException(message);
