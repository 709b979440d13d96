using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>
/// Keeps the ways in which this device logs in: the primary one, which the next login takes without asking, and the others
/// that lead to the same account.
/// </summary>
[Service(typeof(CredentialManager))]
public sealed class CredentialManager : IDisposable
{
    private const string LoginMethodKey = "LoginMethod";
    private const string SecondaryCredentialsKey = "SecondaryCredentials";
    private const string AutoLoginAttemptedKey = "AutoLoginAttempted";

    private readonly IPreferences _preferences;
    private readonly ISfcConnectivity _connectivity;
    private readonly IGameServerEndpoint _endpoint;
    private readonly ICredentialSecurity _security;
    private readonly List<LoginService> _loginMethods = [];
    private GetCredentialsRequest? _asking;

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

    /// <summary>The last look at the account's credentials, which may not have been answered.</summary>
    public GetCredentialsRequest? LastGetCredentials { get; private set; }

    /// <summary>The account's credentials as the server has last told them.</summary>
    public GetCredentialsResponse? KnownCredentials { get; private set; }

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
        if (!methods.Contains(id) && id != GetPrimaryMethod())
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

    /// <summary>Whoever has given up his ways in is asked for another. None of them leads him into a new account unasked.</summary>
    public void ClearPrimaryMethodAndSecondaryCredentials()
    {
        _loginMethods.ForEach(service => SetAutoLoginAttempted(service.Identifier));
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
        _asking = args.State == SfcConnectivityState.Disconnected ? null : _asking;
        if (args is { State: SfcConnectivityState.Disconnected, Exception: DisconnectionManualException or AllCredentialRemovedException })
        {
            ClearPrimaryMethodAndSecondaryCredentials();
        }
    }

    /// <summary>Asks for the account's credentials and lets every service find out where it stands.</summary>
    public IEnumerator GetCredentials()
    {
        // Beside another one, the session would answer from its cache, which knows nothing of what was linked since.
        while (_asking is { IsRunning: true })
        {
            yield return null;
        }

        var request = LastGetCredentials = new GetCredentialsRequest();
        if (_security.Enabled)
        {
            yield return GetCredentialsSecurely(request);
        }
        else
        {
            _asking = request;
            yield return request.Send();
        }

        if (request is { Continue: true, Response: { } answer })
        {
            KnownCredentials = answer;
            _loginMethods.ForEach(service => service.DetectCredentialState(answer));
        }
    }

    /// <summary>Brings the other credentials of this device into line with the account after a login.</summary>
    public IEnumerator LogSecondaryCredentials()
    {
        var saved = GetAllMethods();
        foreach (var service in _loginMethods.ToArray())
        {
            var isSaved = saved.Contains(service.Identifier);
            if (service.IsMandatory && service.CredentialState == CredentialState.Bindable)
            {
                yield return service.AddCredentialTask!.Run();
            }
            else if (!isSaved && service.IsValid && (service.IsMandatory || service.CredentialState == CredentialState.Connected))
            {
                // The server may have linked one without its answer having arrived.
                AddSecondaryMethod(service.Identifier);
                isSaved = true;
            }

            if (isSaved && service is { CredentialState: CredentialState.Disconnected, AuthenticationTask: { } signIn })
            {
                yield return signIn.Run();
                service.DetectCredentialState(KnownCredentials);
            }

            if (service.CredentialState != CredentialState.Connected)
            {
                service.Logout();
            }
        }
    }

    /// <summary>Moves the credentials of this device to the account that is now logged in.</summary>
    public IEnumerator AddLocalCredentials(string currentService)
    {
        var credentials = GetAllMethods();

        // From the first moment on: a program that died on the way would no longer know which account it is in.
        _preferences.Remove(SecondaryCredentialsKey);
        SetPrimaryMethod(currentService);
        foreach (var service in _loginMethods.ToArray())
        {
            if (service.Identifier == currentService || !credentials.Contains(service.Identifier) || service.AddCredentialTask is not { } add)
            {
                continue;
            }

            yield return add.Run();
            if (add.Continue)
            {
                AddSecondaryMethod(service.Identifier);
            }
        }
    }

    [return: NotNullIfNotNull(nameof(answer))]
    public static GetCredentialsResponse? TranslateCredentialsResponse(AccountCredentialsResponse? answer) => answer == null ? null : new()
    {
        FacebookCredential = answer.Social is { } social
            ? new CredentialFacebook { Id = social.Id, FirstName = social.FirstName, LastName = social.LastName, Email = social.Email }
            : null,
        GameCenterCredential = answer.GameCenter is { } gameCenter ? new CredentialGameCenter { Id = gameCenter.Id } : null,
        GoogleCredential = answer.GPlay is { } google ? new CredentialGoogle { Id = google.Id } : null,
        AppleCredential = answer.SignInApple is { } apple ? new CredentialApple { Id = apple.Id, RefreshToken = apple.RefreshToken } : null,
        VisitorCredential = answer.Visitor is { } visitor ? new CredentialVisitor { Name = visitor.Name, SecretKey = visitor.SecretKey } : null,
    };

    /// <param name="outcome">Never sent; it ends as if it had been.</param>
    private static IEnumerator GetCredentialsSecurely(GetCredentialsRequest outcome)
    {
        outcome.Initialize();
        var ticket = new GetCredentialsUuidRequest();
        yield return ticket.Send();
        if (ticket is not { Continue: true, Response.Uuid: { } uuid })
        {
            Fail(ticket.Error);
            yield break;
        }

        var request = new AccountCredentialsRequest(new() { Uuid = uuid }) { TimeToLive = CredentialSecurity.Patience };
        yield return request.Send();
        if (request.Continue)
        {
            outcome.SetResponse(TranslateCredentialsResponse(request.Payload!.Data));
        }
        else
        {
            Fail(request.Error);
        }

        void Fail(Exception? error)
        {
            outcome.Error = error;
            if (error == null)
            {
                outcome.SetCancelled();
            }
        }
    }
}

/// <summary>The player has signed out of everything that led to the account.</summary>
public sealed class AllCredentialRemovedException(string message) : DisconnectionException(message);
