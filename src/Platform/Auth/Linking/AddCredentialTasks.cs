/*
 * Adds a credential to the account, with one sealed task per kind of request. Each class hands the
 * base task a function that makes its request: the visitor's comes from ILoginServiceVisitor, the
 * others come from the shared ProviderProofs. Two tasks do more than that. The visitor's steps
 * into Answer to send a second request after AlreadyUsed, and Apple's waits for the whole base run
 * and then stores the token.
 */
using System.Collections;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>
/// Gives this installation a way into the account. It offers the one that it has: were it another each time, every start with a provider would
/// leave one behind. Only where its own leads to another account it makes up a new one.
/// </summary>
public sealed class VisitorAddCredential(LoginSurroundings surroundings, LoginService service, ILoginServiceVisitor identity)
    : AddCredentialTask<AddCredentialVisitorRequest, AddCredentialVisitorResponse>(surroundings, service, cancellation => OfferOwnAsync(identity, cancellation))
{
    /// <summary>
    /// Set once a made-up identity has been offered, which limits a run to one such extra request.
    /// </summary>
    private bool _isMadeUp;

    public override void Initialize()
    {
        // Without this, a task that is used again would pass its next AlreadyUsed straight to the
        // base.
        _isMadeUp = false;
        base.Initialize();
    }

    protected override IEnumerator Answer(AddCredentialVisitorResponse response)
    {
        // A first AlreadyUsed goes on below; a second one, with the flag set, goes to the base
        // like any other result.
        if (response.Result != CredentialResult.AlreadyUsed || _isMadeUp)
        {
            return base.Answer(response);
        }

        // Set before sending, so that the answer to the made-up identity cannot start another
        // round.
        _isMadeUp = true;
        return SendAddCredentialRequest(MakeUpAsync);
    }

    private static async Task<AddCredentialVisitorRequest> OfferOwnAsync(ILoginServiceVisitor identity, CancellationToken cancellation)
    {
        // Only name and key are taken over from the login request. LoginServiceVisitor makes up
        // and stores a pair here if it has none, and a failed save then throws at this await.
        var own = await identity.GetRequestAsync(cancellation);
        return new AddCredentialVisitorRequest { Name = own.Name, SecretKey = own.SecretKey };
    }

    private static Task<AddCredentialVisitorRequest> MakeUpAsync(CancellationToken cancellation)
    {
        // The stored identity is left alone; the new pair is carried only by the request.
        var (name, secretKey) = LoginVisitorHelper.MakeUpIdentity();
        return Task.FromResult(new AddCredentialVisitorRequest { Name = name, SecretKey = secretKey });
    }
}

public sealed class FacebookAddCredential(LoginSurroundings surroundings, LoginService service)
    : AddCredentialTask<AddCredentialFacebookRequest, AddCredentialFacebookResponse>(
        surroundings, service, surroundings.Proofs.MakeFacebookAsync<AddCredentialFacebookRequest>);

/// <summary>
/// Shares MakeFacebookAsync with the task above; the type argument picks the request that is built.
/// </summary>
public sealed class FacebookLimitedAddCredential(LoginSurroundings surroundings, LoginService service)
    : AddCredentialTask<AddCredentialLimitedFacebookRequest, AddCredentialLimitedFacebookResponse>(
        surroundings, service, surroundings.Proofs.MakeFacebookAsync<AddCredentialLimitedFacebookRequest>);

public sealed class GameCenterAddCredential(LoginSurroundings surroundings, LoginService service)
    : AddCredentialTask<AddCredentialGameCenterRequest, AddCredentialGameCenterResponse>(
        surroundings, service, surroundings.Proofs.MakeGameCenterAsync<AddCredentialGameCenterRequest>);

public sealed class GoogleAddCredential(LoginSurroundings surroundings, LoginService service)
    : AddCredentialTask<AddCredentialGoogleRequest, AddCredentialGoogleResponse>(
        surroundings, service, surroundings.Proofs.MakeGoogleAsync<AddCredentialGoogleRequest>);

/// <summary>Saves the refresh token whatever the result: after a conflict it is what logs in to the other account.</summary>
public sealed class AppleAddCredential(LoginSurroundings surroundings, LoginService service, IAppleAuthenticator authenticator, IBuildInformation build)
    : AddCredentialTask<AddCredentialAppleRequest, AddCredentialAppleResponse>(
        surroundings, service, surroundings.Proofs.MakeAppleAsync<AddCredentialAppleRequest>)
{
    protected override IEnumerator RunImpl()
    {
        // Request and its response are there only after the base run; if either is missing,
        // nothing is saved.
        yield return base.RunImpl();
        if (Request?.Response is { } response)
        {
            authenticator.SaveAppleInfo(Request.UserId, response.RefreshToken ?? Request.RefreshToken, build.GameVersion);
        }
    }
}
