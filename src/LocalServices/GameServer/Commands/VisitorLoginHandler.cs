/*
 * Logs a visitor in by name and secret: the secret is hashed, the name looked up, the account made
 * or updated, the session logged in, and the answer built from the account before and after. A
 * refusal is returned and not thrown, so CommandRunner still marks the reply as Ok and only Result
 * tells of it. A name that nobody has yet is no error, but gets a new account with the given
 * secret.
 */
using System.Security.Cryptography;
using System.Text;
using Kelvar.LocalServices.Accounts;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.GameServer.Commands;

/// <summary>Lets a player in who names himself, and makes an account for a name that is new.</summary>
internal sealed class VisitorLoginHandler : CommandHandler<LoginVisitorRequest, LoginVisitorResponse>
{
    private const long OnlineOptionsVersion = 1;

    protected override LoginVisitorResponse Handle(LoginVisitorRequest request, Session session)
    {
        if (string.IsNullOrEmpty(request.Name) || string.IsNullOrEmpty(request.SecretKey))
        {
            return new LoginVisitorResponse { Result = LoginResult.CredentialError };
        }

        var accounts = session.World.Accounts;
        var secretHash = SHA256.HashData(Encoding.UTF8.GetBytes(request.SecretKey));
        var known = accounts.FindVisitor(request.Name);
        if (known != null && !CryptographicOperations.FixedTimeEquals(known.VisitorSecretHash, secretHash))
        {
            return new LoginVisitorResponse { Result = LoginResult.CredentialError };
        }

        // The state before this login is kept for Welcome, whose LastLoginDate would otherwise be
        // the time of this very login.
        var before = known ?? accounts.Create(request.Name, secretHash);
        var account = accounts.Change(before.Id, account =>
        {
            account.LastLogin = session.World.Clock.GetUtcNow();
            account.DeviceUid = request.DeviceUid;
            account.SessionCount++;
        });
        session.LogIn(account.Id);
        // Must follow LogIn, which makes the salt that the answer carries.
        return Welcome(before, account, isNew: known == null, session);
    }

    private static LoginVisitorResponse Welcome(Account before, Account account, bool isNew, Session session) => new()
    {
        Result = LoginResult.Success,
        NewAccount = isNew,
        Time = session.World.Now,
        LastLoginDate = before.LastLogin?.ToUnixTimeMilliseconds() ?? 0,
        AccountId = account.Id,
        Salt = session.Salt,
        CustomerId = "",
        OnlineOptionsVersion = OnlineOptionsVersion,
        ProgressionLevel = account.ProgressionLevel,
        TotalSpent = 0,
        SessionCount = account.SessionCount,
        SessionId = account.SessionCount,
        AgeStatus = LegislationState.Inactive,
        LastDeviceUid = before.DeviceUid ?? account.DeviceUid,
    };
}
