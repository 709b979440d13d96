/*
 * Answers web commands about the credentials of accounts, and issues login cookies. Offer
 * registers two commands by name: one tells a player his own credentials against a ticket, the
 * other lists the Google names of several accounts. IssueLoginCookie is not among them and is
 * called directly.
 */
using OmbrelNet.Authentication;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>The web commands about the ways into accounts.</summary>
internal sealed class AccountCommands(ServiceWorld world) : IWebFeature
{
    private const string GoogleKey = "gPlayId";

    public void Offer(WebCommandTable commands)
    {
        commands.Add("accountCredential", GetCredentials);
        commands.Add("accountCredentialInfos", GetCredentialInfos);
    }

    /// <summary>None for who shows no token of the provider.</summary>
    public SocialNetworkDataResponse? IssueLoginCookie(SocialNetworkDataRequest? request) =>
        request is { CredentialId: { Length: > 0 } user, CredentialToken: { Length: > 0 } proof }
            ? new SocialNetworkDataResponse { Uuid = world.LoginCookies.Issue(Credential.Of(CredentialKind.Facebook, user, proof)) }
            : null;

    /// <summary>
    /// The ticket is the one GetCredentialsUuidHandler issues in the game session. It carries the
    /// visitor's name and secret, because those come from the session, while the Google and
    /// Facebook names are looked up in the account itself.
    /// </summary>
    public AccountCredentialsResponse GetCredentials(WebCall call)
    {
        var player = call.Player;
        // Redeeming comes first, so a ticket of another account has already been handed in when
        // the comparison of ids refuses it. Both cases get the same message.
        if (world.CredentialTickets.Redeem(call.Parameters.GetValueOrDefault("uuid", "")) is not { } ticket || ticket.AccountId != player.Id)
        {
            throw new WebRefusal("The word for the credentials is used up, or not yours. Ask the game server for a new one.");
        }

        return new AccountCredentialsResponse
        {
            Visitor = ticket.Visitor is { } visitor ? new AccountCredentialVisitor { Name = visitor.Name, SecretKey = visitor.SecretKey } : null,
            GPlay = player.FindName(CredentialKind.Google) is { } google ? new AccountCredentialGooglePlay { Id = google } : null,
            Social = player.FindName(CredentialKind.Facebook) is { } facebook ? new AccountCredentialSocial { Id = facebook } : null,
        };
    }

    /// <summary>Lists the accounts that have a credential of the kinds asked for, of which only one exists here.</summary>
    public AccountCredentialInfosResponse GetCredentialInfos(WebCall call) => new()
    {
        CredentialInfo =
        [
            .. from account in call.FindAccounts("accountIds", world.Accounts)
               let google = account.FindName(CredentialKind.Google)
               where google != null && call.ReadList("infoKeys").Contains(GoogleKey)
               select new AccountCredentialInfosEntry { AccountId = account.Id, CredentialInfoKeyToValue = { [GoogleKey] = google } },
        ],
    };
}
