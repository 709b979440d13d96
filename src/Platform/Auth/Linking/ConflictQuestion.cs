using System.Collections;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>
/// Finds out whether the credentials of this account could move to the one that a Facebook user already has: only while the
/// other has none of the same kinds. Those of other providers never bring others along.
/// </summary>
internal sealed class ConflictQuestion(LoginService service, LoginSurroundings surroundings, long otherAccountId)
{
    /// <summary>Why nobody could tell, as far as that is known.</summary>
    public Exception? Error { get; private set; }

    /// <summary>None when nobody could tell.</summary>
    public bool? Answer { get; private set; }

    public IEnumerator Ask()
    {
        if (service.Identifier != LoginServiceIdentifiers.Facebook)
        {
            Answer = false;
            yield break;
        }

        var own = surroundings.CredentialManager.KnownCredentials;
        (object? Credential, string Key, string WebKey)[] kinds =
        [
            (own?.GameCenterCredential, "cp", "gameCenterId"),
            (own?.GoogleCredential, "gi", "gPlayId"),
            (own?.AppleCredential, "su", "signInAppleId"),
        ];
        var held = kinds.Where(static kind => kind.Credential != null).ToList();
        if (held.Count == 0)
        {
            Answer = true;
            yield break;
        }

        yield return surroundings.CredentialSecurity.Enabled
            ? AskWebServices(held.ConvertAll(static kind => kind.WebKey))
            : AskGameServer(held.ConvertAll(static kind => kind.Key));
    }

    private IEnumerator AskGameServer(List<string> keys)
    {
        var request = new CredentialInfoAccountsRequest { AccountIds = [otherAccountId], CredentialInfoKeys = keys };
        yield return request.Send();
        Error = request.Error;
        Answer = request.Continue ? request.Response?.CredentialInfo.Count == 0 : null;
    }

    private IEnumerator AskWebServices(List<string> keys)
    {
        var request = new AccountCredentialInfosRequest(new() { AccountIds = [otherAccountId], InfoKeys = keys })
        {
            TimeToLive = CredentialSecurity.Patience,
        };
        yield return request.Send();
        Error = request.Error;
        Answer = request.Continue ? request.Payload?.Data?.CredentialInfo.Count == 0 : null;
    }
}
