using System.Collections;
using Ombrel.Tasks;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>The sign-in with a provider, as a step of a login.</summary>
public sealed class ProviderSignIn(IThirdPartyAuthenticator authenticator, string identifier) : Task
{
    protected override IEnumerator RunImpl()
    {
        var result = new TaskResult<ThirdPartyAuthenticationError?>();
        yield return new TaskEnumerator<ThirdPartyAuthenticationError?>(authenticator.AuthenticateAsync(), result);
        if (result.Error is OperationCanceledException || result.Result?.Reason == ThirdPartyAuthenticationErrorReason.Canceled)
        {
            Cancel();
        }
        else if (result.Error != null)
        {
            Error = result.Error;
        }
        else if (result.Result is { } failure)
        {
            Error = failure.Reason switch
            {
                ThirdPartyAuthenticationErrorReason.Authentication => new AuthenticationLoginException(failure.Message, identifier),
                ThirdPartyAuthenticationErrorReason.NotInitialized or ThirdPartyAuthenticationErrorReason.Token =>
                    new AuthenticationInitializationException(failure.Message),
                _ => new AuthenticationException("Service is not connected but returned no error."),
            };
        }
    }
}
