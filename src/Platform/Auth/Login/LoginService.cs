using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

public interface ILoginService : IDisposable
{
    LoginTask LoginTask { get; }
}

/// <summary>How the credential of a login service stands to the account that is logged in.</summary>
public enum CredentialState
{
    Unknown = 0,

    /// <summary>The account has it, and the provider knows the player as the same user.</summary>
    Connected = 1,

    /// <summary>It can be added to the account.</summary>
    Bindable = 2,

    /// <summary>The account has it, but the player is not signed in with the provider.</summary>
    Disconnected = 3,

    /// <summary>The account has it, but the player is signed in with the provider as somebody else.</summary>
    Unbindable = 4,

    /// <summary>It cannot be used on this device, or by this player.</summary>
    NotAvailable = 5,
}

/// <summary>One way to log in, with its sign-in, its login and its binding to an account.</summary>
public abstract class LoginService : ILoginService
{
    protected LoginService(LoginSurroundings surroundings)
    {
        Surroundings = surroundings;
        surroundings.GameServer.RegisterEventCallback<ThirdPartyBumpResponse>(OnDisplaced);
        surroundings.Connectivity.ConnectivityChanged += OnConnectivityChanged;
        surroundings.CredentialManager.AddLoginMethod(this);
    }

    public abstract LoginTask LoginTask { get; }

    public abstract AddCredentialTask AddCredentialTask { get; }

    /// <summary>None where the player has nothing to sign in with.</summary>
    public virtual AuthenticationTask? AuthenticationTask => null;

    public abstract string Identifier { get; }

    /// <summary>Whether this player may use it here.</summary>
    public abstract bool IsValid { get; }

    /// <summary>Whether it may be tried without asking the player.</summary>
    public virtual bool CanAutoLogin => false;

    /// <summary>Whether every account has to have such a credential.</summary>
    public virtual bool IsMandatory => false;

    public CredentialState CredentialState
    {
        get => Builder.CredentialState;
        set => Builder.CredentialState = value;
    }

    /// <summary>Whether the player is signed in with the provider.</summary>
    public abstract bool IsConnected { get; }

    protected LoginSurroundings Surroundings { get; }

    protected abstract ILoginRequestBuilder Builder { get; }

    public void DetectCredentialState(GetCredentialsResponse? response) => CredentialState =
        !IsValid ? CredentialState.NotAvailable
        : response == null || !IsFound(response) ? CredentialState.Bindable
        : !IsConnected ? CredentialState.Disconnected
        : IsSameAccount(response) ? CredentialState.Connected
        : CredentialState.Unbindable;

    /// <summary>Signs out, and takes this way to the account from the device.</summary>
    public void Logout()
    {
        ThirdPartyLogout();
        Surroundings.CredentialManager.RemoveCredential(Identifier);
        MarkDisconnected();
    }

    /// <summary>Whether the provider's user is the one that the account knows.</summary>
    public abstract bool IsSameAccount(GetCredentialsResponse response);

    /// <summary>Whether the account has such a credential.</summary>
    public abstract bool IsFound(GetCredentialsResponse response);

    public abstract void ThirdPartyLogout();

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        Surroundings.CredentialManager.RemoveLoginMethod(this);
        Surroundings.Connectivity.ConnectivityChanged -= OnConnectivityChanged;
        Surroundings.GameServer.UnregisterEventCallback<ThirdPartyBumpResponse>(OnDisplaced);
    }

    private void OnDisplaced(ThirdPartyBumpResponse bump) => ThirdPartyLogout();

    private void OnConnectivityChanged(SfcConnectivityStateArgs args)
    {
        if (args is { State: SfcConnectivityState.Disconnected, Exception: DisconnectionManualException })
        {
            ThirdPartyLogout();
            MarkDisconnected();
        }
    }

    private void MarkDisconnected()
    {
        if (CredentialState is CredentialState.Connected or CredentialState.Unbindable)
        {
            CredentialState = CredentialState.Disconnected;
        }
    }
}
