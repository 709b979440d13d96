/*
 * Logs players in by a Google or Facebook credential, or adds such a credential to the account of
 * a running session. The handlers only pick the fields out of their requests, and ProviderUser
 * does the work. Its two checks give a credential or null, which goes either into the sequence of
 * LoginHandler or to Link, which answers with a result code.
 */
using OmbrelNet.Authentication;

namespace Kelvar.LocalServices.Features;

internal sealed class GoogleLoginHandler : LoginHandler<LoginGoogleRequest, LoginGoogleResponse>
{
    protected override Credential? Identify(LoginGoogleRequest request, Session session) =>
        ProviderUser.Check(CredentialKind.Google, request.ProviderId, request.AccessToken, session);
}

internal sealed class FacebookLoginHandler : LoginHandler<LoginFacebookRequest, LoginFacebookResponse>
{
    protected override Credential? Identify(LoginFacebookRequest request, Session session) =>
        ProviderUser.CheckFacebook(request, request.AccessToken, session);
}

internal sealed class AddGoogleHandler : CommandHandler<AddCredentialGoogleRequest, AddCredentialGoogleResponse>
{
    protected override AddCredentialGoogleResponse Handle(AddCredentialGoogleRequest request, Session session) =>
        ProviderUser.Link<AddCredentialGoogleResponse>(ProviderUser.Check(CredentialKind.Google, request.ProviderId, request.AccessToken, session), session);
}

internal sealed class AddFacebookHandler : CommandHandler<AddCredentialFacebookRequest, AddCredentialFacebookResponse>
{
    protected override AddCredentialFacebookResponse Handle(AddCredentialFacebookRequest request, Session session) =>
        ProviderUser.Link<AddCredentialFacebookResponse>(ProviderUser.CheckFacebook(request, request.AccessToken, session), session);
}

/// <summary>Plays the providers, whose users here are test users.</summary>
internal static class ProviderUser
{
    /// <summary>
    /// Both the user and the unmasked proof must be non-empty, and a missing proof is unmasked as
    /// empty text. Null becomes CredentialError in a login and ThirdPartyFailed in Link.
    /// </summary>
    public static Credential? Check(CredentialKind kind, string? user, string? maskedProof, Session session) =>
        user is { Length: > 0 } && new TokenMask(session.World.IntegrityText).FromMask(maskedProof ?? "") is { Length: > 0 } proof
            ? Credential.Of(kind, user, proof)
            : null;

    /// <summary>
    /// A request with a Uuid is judged by that cookie alone: when Redeem yields nothing, the
    /// provider id and access token are not tried instead.
    /// </summary>
    public static Credential? CheckFacebook(IFacebookProof request, string? maskedProof, Session session) => request.Uuid is { } cookie
        ? session.World.LoginCookies.Redeem(cookie)
        : Check(CredentialKind.Facebook, request.ProviderId, maskedProof, session);

    /// <param name="credential">None when the provider has not vouched for it.</param>
    public static TResponse Link<TResponse>(Credential? credential, Session session)
        where TResponse : AddCredentialBaseResponse, new()
    {
        if (credential == null)
        {
            return new TResponse { Result = CredentialResult.ThirdPartyFailed };
        }

        // An account takes one credential of a kind. This check comes before the search for an
        // owner, so a player who links his own credential again hears AlreadyAdded, and is not
        // told of his own account as if it were another.
        if (session.Account.FindName(credential.Kind) != null)
        {
            return new TResponse { Result = CredentialResult.AlreadyAdded };
        }

        if (session.World.Accounts.FindOwner(credential.Kind, credential.Name) is { } owner)
        {
            return new TResponse { Result = CredentialResult.AlreadyUsed, OtherAccountId = owner.Id };
        }

        // Reached only when nobody owns this kind and name, so that a later FindOwner leads to
        // this account.
        session.ChangeAccount(account => account.Credentials.Add(credential));
        return new TResponse { Result = CredentialResult.Success };
    }
}
