/*
 * Runs a login by credential through one sequence, for which a subclass supplies only Identify,
 * turning its request into a credential or null. Handle looks up the owner of the credential's
 * kind and name, checks the proof, creates an account if nobody owns it, records the visit and
 * binds the session to the account. Welcome then builds the answer from the account before the
 * change and the account after it.
 */
using Kelvar.LocalServices.Web;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Lets a player in who has shown a credential, and makes an account for one that is new.</summary>
internal abstract class LoginHandler<TRequest, TResponse> : CommandHandler<TRequest, TResponse>
    where TRequest : BaseLoginRequest<TResponse>
    where TResponse : BaseLoginResponse, new()
{
    private const long OnlineOptionsVersion = 1;

    protected override TResponse Handle(TRequest request, Session session)
    {
        var accounts = session.World.Accounts;
        if (Identify(request, session) is not { } shown)
        {
            return new TResponse { Result = LoginResult.CredentialError };
        }

        var known = accounts.FindOwner(shown.Kind, shown.Name);
        // The comparison with false matters: an unknown name makes the whole chain null, which
        // passes and leads to a new account. Only a stored credential that the shown one fails to
        // prove is refused.
        if (known?.Credentials.Find(shown.IsSameAs)?.IsProvenBy(shown) == false)
        {
            return new TResponse { Result = LoginResult.CredentialError };
        }

        var before = known ?? accounts.Create(shown);
        // Welcome takes the last login date and device from before, and the session count and
        // level from the account returned here, so the two must not be swapped.
        var account = accounts.Change(before.Id, account =>
        {
            account.LastLogin = session.World.Clock.GetUtcNow();
            account.SessionCount++;

            // The web services are asked before the game's session begins, which tells the language too.
            account.Language = request.LanguageCode is { Length: > 0 } code ? Account.ChooseLanguage(code) : account.Language;
            // Puts the shown credential in the place of the stored one. An index of -1 would
            // throw, so the account must already hold a match, a newly created one too.
            account.Credentials[account.Credentials.FindIndex(shown.IsSameAs)] = shown;
        });
        session.LogIn(account.Id, request.DeviceUid);
        return Welcome(before, account, isNew: known == null, session, request.DeviceUid);
    }

    /// <summary>What the player shows; none when it is worth nothing.</summary>
    protected abstract Credential? Identify(TRequest request, Session session);

    /// <summary>Known once the game has told what the player has answered.</summary>
    private static LegislationState GetAgeStatus(Account account, ServiceWorld world) =>
        world.AgeLaw is not { } law ? LegislationState.Inactive
        : account.BirthDate is not { } birthDate ? LegislationState.Unknown
        : birthDate.AddYears(StatusDocument.AgeLimits[law]) > world.Clock.GetUtcNow() ? LegislationState.Underage
        : LegislationState.Overage;

    /// <summary>
    /// Where before has no earlier visit, the last login is sent as 0 and the device of this
    /// request stands in for the last one. The session id is the account's own count, so two
    /// accounts can have the same.
    /// </summary>
    private static TResponse Welcome(Account before, Account account, bool isNew, Session session, string? deviceUid) => new()
    {
        Result = LoginResult.Success,
        NewAccount = isNew,
        Time = session.World.ClockTime,
        LastLoginDate = before.LastLogin?.ToUnixTimeMilliseconds() ?? 0,
        AccountId = account.Id,
        Salt = session.Salt,
        CustomerId = account.CustomerKey,
        OnlineOptionsVersion = OnlineOptionsVersion,
        ProgressionLevel = account.ProgressionLevel,
        TotalSpent = 0,
        SessionCount = account.SessionCount,
        SessionId = account.SessionCount,
        AgeStatus = GetAgeStatus(account, session.World),
        LastDeviceUid = before.DeviceUid ?? deviceUid,
    };
}

/// <summary>The login of a player who names himself.</summary>
internal sealed class VisitorLoginHandler : LoginHandler<LoginVisitorRequest, LoginVisitorResponse>
{
    protected override Credential? Identify(LoginVisitorRequest request, Session session)
    {
        if (string.IsNullOrEmpty(request.Name) || string.IsNullOrEmpty(request.SecretKey))
        {
            return null;
        }

        // Kept before Handle has looked up the account, so its presence tells what was sent, not
        // that the login succeeded.
        session.Visitor = new CredentialVisitor { Name = request.Name, SecretKey = request.SecretKey };
        return Credential.OfVisitor(request.Name, request.SecretKey);
    }
}
