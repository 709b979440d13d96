using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using OmbrelNet.Presence;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>What the social features need of the client framework.</summary>
public interface ISocialServicesMediator
{
    /// <summary>Whether the law keeps nothing from this player. One that the game doesn't know keeps nothing.</summary>
    bool IsServiceDisabled<T>() where T : Legislation;

    LegislationState GetLegislationState<T>() where T : Legislation;

    CredentialState GetLoginCredentials<T>() where T : LoginService;

    T? GetPreference<T>(string key);

    /// <summary>Reaches the disk with <see cref="SavePreferences"/>.</summary>
    void SetPreference<T>(string key, T value);

    void SavePreferences();

    /// <summary>Whether the player is logged in, without which the web services let nobody in.</summary>
    bool IsConnected();

    /// <summary>0 while it isn't known.</summary>
    long GetAccountId();

    LoginService GetFacebookService();

    bool IsFacebookConnected();

    /// <summary>The name of the player who is signed in with Google; empty when nobody is.</summary>
    string GetGoogleDisplayName();

    DateTimeOffset GetCurrentNetworkDateTime();

    string GetLoginCountryCode();

    Routine StartRoutine(Task task);

    Routine StartRoutine(IEnumerator routine);

    void StopRoutine(Routine handle);

    /// <summary>Ends all that were started here.</summary>
    void StopAllRoutines();

    string GetCustomerId();

    /// <summary>0 before the login.</summary>
    long GetSessionAccountId();

    string GetGameVersion();

    void AddBootstrapSuccessListener(EventHandler handler);

    void RemoveBootstrapSuccessListener(EventHandler handler);

    void AddBootstrapPostLoginListener(EventHandler handler);

    void RemoveBootstrapPostLoginListener(EventHandler handler);

    /// <summary>Makes the task a part of every login.</summary>
    void AddBootstrapPostLoginTask(Task task);

    void RemoveBootstrapPostLoginTask(Task task);

    IDirectoryManager GetDirectoryManager();

    PresenceClient GetPresenceClientService();

    void AddPresenceStatusChangedListener(PresenceStatusChangedEventHandler handler);

    void RemovePresenceStatusChangedListener(PresenceStatusChangedEventHandler handler);

    void AddPresenceDisconnectedListener(EventHandler handler);

    void RemovePresenceDisconnectedListener(EventHandler handler);

    /// <summary>What others see of this player.</summary>
    void SetPresenceStatus(PresenceState state);

    ChatClient GetChatClientService();

    void AddChatMessageReceivedListener(ChatMessageReceivedEventHandler handler);

    void RemoveChatMessageReceivedListener(ChatMessageReceivedEventHandler handler);

    void AddChatDisconnectedListener(EventHandler handler);

    void RemoveChatDisconnectedListener(EventHandler handler);

    bool IsChatConnected();
}
