using System.Collections;
using Ombrel.Tasks;
using Reason = OmbrelNet.Authentication.ThirdPartyAuthenticationErrorReason;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>The sign-in with a provider, as a step of a login.</summary>
public abstract class AuthenticationTask(IThirdPartyAuthenticator authenticator, string identifier) : Task
{
    protected override IEnumerator RunImpl()
    {
        var result = new TaskResult<IThirdPartyAuthenticationError?>();
        var signIn = new TaskEnumerator<IThirdPartyAuthenticationError?>(authenticator.AuthenticateAsync(), result);

        // A provider whose window the player has left may never answer.
        while (Continue && signIn.MoveNext())
        {
            yield return null;
        }

        if (result.Error is OperationCanceledException || result.Result?.Reason == Reason.Canceled)
        {
            Cancel();
        }
        else
        {
            Error = result.Result is { } failure ? Explain(failure) : result.Error;
        }
    }

    protected virtual AuthenticationException Explain(IThirdPartyAuthenticationError failure) => failure.Reason == Reason.Authentication
        ? new AuthenticationLoginException(failure.Message, identifier)
        : new AuthenticationException("Service is not connected but returned no error.");
}

public sealed class GoogleAuthentication(IThirdPartyAuthenticator authenticator) : AuthenticationTask(authenticator, LoginServiceIdentifiers.Google)
{
    protected override AuthenticationException Explain(IThirdPartyAuthenticationError failure) => failure.Reason switch
    {
        Reason.Authentication => base.Explain(failure),
        Reason.Token => new AuthenticationInitializationException(failure.Message),
        _ => new AuthenticationException("Unexpected error while trying to authenticate with GooglePlayGames."),
    };
}

public sealed class FacebookAuthentication(IThirdPartyAuthenticator authenticator) : AuthenticationTask(authenticator, LoginServiceIdentifiers.Facebook)
{
    protected override AuthenticationException Explain(IThirdPartyAuthenticationError failure) => failure.Reason switch
    {
        Reason.Authentication => new AuthenticationLoginException("Facebook LogInWithReadPermissions failed.", LoginServiceIdentifiers.Facebook),
        Reason.NotInitialized => new AuthenticationInitializationException("Facebook failed to initialize."),
        _ => base.Explain(failure),
    };
}

public sealed class GameCenterAuthentication(IThirdPartyAuthenticator authenticator)
    : AuthenticationTask(authenticator, LoginServiceIdentifiers.GameCenter);

public sealed class AppleAuthentication(IThirdPartyAuthenticator authenticator) : AuthenticationTask(authenticator, LoginServiceIdentifiers.Apple);
