/*
 * Logs in to a further service with the current account and token, then gives the endpoint the new
 * salt.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>The login step of the sessions beside the game server's.</summary>
public sealed class LoginWithToken(IAccountInformation account, ISfcEndpoint endpoint, ISfcToken token)
{
    public async Task InvokeAsync()
    {
        var request = new LoginWithTokenRequest { AccountId = account.AccountId(), Token = token.Token };
        await endpoint.SendAsync(request);
        if (!request.Continue)
        {
            // Thrown before SetSalt, so a failed login leaves the endpoint's salt unchanged.
            throw request.Error ?? new OperationCanceledException();
        }

        endpoint.SetSalt(request.Response?.Salt);
    }
}
