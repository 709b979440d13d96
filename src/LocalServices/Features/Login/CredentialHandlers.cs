/*
 * Handles the game server's commands about credentials: telling them, adding a visitor, looking up
 * those of other accounts and clearing them. The credentials belong to the account, but the
 * visitor's name and secret in readable form are taken from session.Visitor, which
 * AddVisitorHandler sets here. GetCredentialsHandler answers from it directly, and
 * GetCredentialsUuidHandler puts it into a ticket that AccountCommands redeems for the web.
 */
using OmbrelNet.Authentication;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the ways into the account. The visitor's secret is known only where he has just shown it.</summary>
internal sealed class GetCredentialsHandler : CommandHandler<GetCredentialsRequest, GetCredentialsResponse>
{
    protected override GetCredentialsResponse Handle(GetCredentialsRequest request, Session session)
    {
        var account = session.Account;
        return new GetCredentialsResponse
        {
            VisitorCredential = session.Visitor,
            GoogleCredential = account.FindName(CredentialKind.Google) is { } google ? new CredentialGoogle { Id = google } : null,
            FacebookCredential = account.FindName(CredentialKind.Facebook) is { } facebook ? new CredentialFacebook { Id = facebook } : null,
        };
    }
}

/// <summary>Gives the word with which the web services tell the same.</summary>
internal sealed class GetCredentialsUuidHandler : CommandHandler<GetCredentialsUuidRequest, GetCredentialsUuidResponse>
{
    /// <summary>
    /// The ticket takes the visitor as the session has him at this moment; one added later needs a
    /// new ticket.
    /// </summary>
    protected override GetCredentialsUuidResponse Handle(GetCredentialsUuidRequest request, Session session) =>
        new() { Uuid = session.World.CredentialTickets.Issue(new CredentialTicket(session.Account.Id, session.Visitor)) };
}

/// <summary>Gives the installation a way into the account of its own. It offers the same one whenever it doesn't know whether the account has it.</summary>
internal sealed class AddVisitorHandler : CommandHandler<AddCredentialVisitorRequest, AddCredentialVisitorResponse>
{
    /// <summary>
    /// Repeating the call with the same name and secret succeeds without adding a second
    /// credential. The answer AlreadyUsed comes in two cases: the name belongs to another account,
    /// or it belongs to this one but the secret doesn't prove it.
    /// </summary>
    protected override AddCredentialVisitorResponse Handle(AddCredentialVisitorRequest request, Session session)
    {
        if (string.IsNullOrEmpty(request.Name) || string.IsNullOrEmpty(request.SecretKey))
        {
            throw new CommandException("A visitor needs a name and a secret.", CommandException.ServerError);
        }

        var offered = Credential.OfVisitor(request.Name, request.SecretKey);
        // The owner is looked up by kind and name alone, so that a name leads to one account
        // whatever secret is offered. Only a name without an owner is added.
        if (session.World.Accounts.FindOwner(offered.Kind, offered.Name) is not { } owner)
        {
            session.ChangeAccount(account => account.Credentials.Add(offered));
        }
        else if (owner.Id != session.AccountId || !owner.Credentials.Find(offered.IsSameAs)!.IsProvenBy(offered))
        {
            return new AddCredentialVisitorResponse { Result = CredentialResult.AlreadyUsed, OtherAccountId = owner.Id };
        }

        // Reached only with a credential that was just added or just proven, so the session never
        // remembers a secret that failed.
        session.Visitor = new CredentialVisitor { Name = request.Name, SecretKey = request.SecretKey };
        return new AddCredentialVisitorResponse { Result = CredentialResult.Success };
    }
}

/// <summary>Tells which credentials other accounts have of some kinds.</summary>
internal sealed class CredentialInfoHandler : CommandHandler<CredentialInfoAccountsRequest, CredentialInfoAccountsResponse>
{
    /// <summary>
    /// Maps the keys of a request to kinds of credentials. A key that isn't here is skipped in
    /// Describe, so a new kind needs only an entry.
    /// </summary>
    private static readonly Dictionary<string, CredentialKind> Kinds = new() { ["gi"] = CredentialKind.Google };

    protected override CredentialInfoAccountsResponse Handle(CredentialInfoAccountsRequest request, Session session) => new()
    {
        CredentialInfo = [.. request.AccountIds.Select(session.World.Accounts.Find).OfType<Account>()
            .Select(account => Describe(account, request.CredentialInfoKeys))
            .Where(info => info.CredentialInfoKeyToValue!.Count > 0)],
    };

    /// <summary>
    /// The map stays empty when the account has none of the kinds asked for, and Handle then leaves
    /// the account out of the answer.
    /// </summary>
    private static CredentialInfo Describe(Account account, IEnumerable<string> keys)
    {
        var found = new GameServerMap();
        foreach (var key in keys.Where(Kinds.ContainsKey))
        {
            if (account.FindName(Kinds[key]) is { } name)
            {
                found[key] = name;
            }
        }

        return new CredentialInfo { AccountId = account.Id, CredentialInfoKeyToValue = found };
    }
}

/// <summary>Closes the account: nothing leads there any more.</summary>
internal sealed class DisableCredentialsHandler : CommandHandler<DisableAllCredentialsRequest, DisableAllCredentialsResponse>
{
    protected override DisableAllCredentialsResponse Handle(DisableAllCredentialsRequest request, Session session)
    {
        // Empties the list of credentials and leaves the account itself in place. The session
        // isn't ended here.
        session.ChangeAccount(static account => account.Credentials.Clear());
        return new DisableAllCredentialsResponse();
    }
}
