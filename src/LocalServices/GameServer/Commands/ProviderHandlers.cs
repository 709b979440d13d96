/*
 * Lets players log in with a Google or Facebook user, or add one to the account they are in. The
 * handlers only pick the kind and pass on the request's values; ProviderUser does the work for
 * both. Its Check turns a user and his proof into a Credential, which the login handlers return to
 * their base class and Link adds to the account.
 */
using Kelvar.LocalServices.Accounts;
using OmbrelNet.Authentication;

namespace Kelvar.LocalServices.GameServer.Commands;

internal sealed class GoogleLoginHandler : LoginHandler<LoginGoogleRequest, LoginGoogleResponse>
{
    protected override Credential? Identify(LoginGoogleRequest request, Session session) =>
        ProviderUser.Check(CredentialKind.Google, request.ProviderId, request.AccessToken, session);
}

internal sealed class FacebookLoginHandler : LoginHandler<LoginFacebookRequest, LoginFacebookResponse>
{
    protected override Credential? Identify(LoginFacebookRequest request, Session session) =>
        ProviderUser.Check(CredentialKind.Facebook, request.ProviderId, request.AccessToken, session);
}

internal sealed class AddGoogleHandler : CommandHandler<AddCredentialGoogleRequest, AddCredentialGoogleResponse>
{
    protected override AddCredentialGoogleResponse Handle(AddCredentialGoogleRequest request, Session session) =>
        ProviderUser.Link<AddCredentialGoogleResponse>(CredentialKind.Google, request.ProviderId, request.AccessToken, session);
}

internal sealed class AddFacebookHandler : CommandHandler<AddCredentialFacebookRequest, AddCredentialFacebookResponse>
{
    protected override AddCredentialFacebookResponse Handle(AddCredentialFacebookRequest request, Session session) =>
        ProviderUser.Link<AddCredentialFacebookResponse>(CredentialKind.Facebook, request.ProviderId, request.AccessToken, session);
}

/// <summary>Plays the providers, whose users here are test users.</summary>
internal static class ProviderUser
{
    /// <summary>
    /// Null stands for a proof that does not hold. The user! relies on IsValid refusing a missing
    /// user.
    /// </summary>
    public static Credential? Check(CredentialKind kind, string? user, string? proof, Session session) =>
        TestUserProof.IsValid(session.World.IntegrityText, user, proof) ? new Credential(kind, user!) : null;

    public static TResponse Link<TResponse>(CredentialKind kind, string? user, string? proof, Session session)
        where TResponse : AddCredentialBaseResponse, new()
    {
        // Comes first, so that without a valid proof the answer tells nothing about who owns the
        // user.
        if (Check(kind, user, proof, session) is not { } credential)
        {
            return new TResponse { Result = CredentialResult.ThirdPartyFailed };
        }

        // An account gets at most one credential of each kind here: beside a Google user a second
        // one is refused, but a Facebook user may still be added.
        if (session.Account.Credentials.Exists(own => own.Kind == kind))
        {
            return new TResponse { Result = CredentialResult.AlreadyAdded };
        }

        // The account itself has none of this kind, so an owner found here is another account.
        if (session.World.Accounts.FindOwner(kind, credential.Name) is { } owner)
        {
            return new TResponse { Result = CredentialResult.AlreadyUsed, OtherAccountId = owner.Id };
        }

        session.ChangeAccount(account => account.Credentials.Add(credential));
        return new TResponse { Result = CredentialResult.Success };
    }
}
