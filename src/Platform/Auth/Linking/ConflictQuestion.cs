using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>
/// Finds out whether the credentials of this account could move to the one that a Facebook user already has: only while the
/// other has none of the same kinds. Those of other providers never bring others along.
/// </summary>
internal sealed class ConflictQuestion(LoginService service, CredentialManager credentialManager, long otherAccountId)
{
    /// <summary>Why nobody could tell.</summary>
    public Exception? Error { get; private set; }

    public bool Answer { get; private set; }

    public IEnumerator Ask()
    {
        if (service.Identifier != LoginServiceIdentifiers.Facebook)
        {
            yield break;
        }

        var keys = FindKeys(credentialManager.LastGetCredentials?.Response).ToList();
        if (keys.Count == 0)
        {
            Answer = true;
            yield break;
        }

        var request = new CredentialInfoAccountsRequest { AccountIds = [otherAccountId], CredentialInfoKeys = keys };
        yield return request.Send();
        Error = request.Error;
        Answer = request is { Continue: true, Response.CredentialInfo.Count: 0 };
    }

    private static IEnumerable<string> FindKeys(GetCredentialsResponse? own)
    {
        if (own?.GameCenterCredential != null)
        {
            yield return "cp";
        }

        if (own?.GoogleCredential != null)
        {
            yield return "gi";
        }

        if (own?.AppleCredential != null)
        {
            yield return "su";
        }
    }
}
