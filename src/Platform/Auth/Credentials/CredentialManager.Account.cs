using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <content>What the account itself says about its credentials. The routines advance once a frame.</content>
public sealed partial class CredentialManager
{
    /// <summary>Asks for the account's credentials and lets every service find out where it stands.</summary>
    public IEnumerator GetCredentials()
    {
        var request = LastGetCredentials = new GetCredentialsRequest();
        yield return _security.Enabled ? GetCredentialsSecurely(request) : request.Send();
        if (request is { Continue: true, Response: not null })
        {
            DetectCredentialStates();
        }
    }

    /// <summary>Brings the other credentials of this device into line with the account after a login.</summary>
    public IEnumerator LogSecondaryCredentials()
    {
        var saved = GetAllMethods();
        foreach (var service in _loginMethods.ToArray())
        {
            var isSaved = saved.Contains(service.Identifier);
            if (service.IsMandatory && service.CredentialState == CredentialState.Bindable)
            {
                yield return service.AddCredentialTask!.Run();
            }
            else if (service.IsMandatory && !isSaved && service.IsValid)
            {
                AddSecondaryMethod(service.Identifier);
                isSaved = true;
            }

            if (isSaved && service is { CredentialState: CredentialState.Disconnected, AuthenticationTask: { } signIn })
            {
                yield return signIn.Run();
                service.DetectCredentialState(LastGetCredentials?.Response);
            }

            if (service.CredentialState != CredentialState.Connected)
            {
                service.Logout();
            }
        }
    }

    /// <summary>Moves the credentials of this device to the account that is now logged in.</summary>
    public IEnumerator AddLocalCredentials(string currentService)
    {
        var credentials = GetAllMethods();
        ClearPrimaryMethodAndSecondaryCredentials();
        foreach (var service in _loginMethods.ToArray())
        {
            if (service.Identifier == currentService || !credentials.Contains(service.Identifier) || service.AddCredentialTask is not { } add)
            {
                continue;
            }

            yield return add.Run();
            if (add.Continue)
            {
                AddSecondaryMethod(service.Identifier);
            }
        }

        SetPrimaryMethod(currentService);
    }

    private void DetectCredentialStates()
    {
        foreach (var service in _loginMethods)
        {
            service.DetectCredentialState(LastGetCredentials?.Response);
        }
    }
}
