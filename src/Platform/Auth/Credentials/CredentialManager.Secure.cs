using System.Collections;
using System.Diagnostics.CodeAnalysis;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <content>The account's credentials by way of the web services.</content>
public sealed partial class CredentialManager
{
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
