/*
 * Carries out what the player decides when a credential or an account is already taken. OnConflict
 * and OnCollision put the question to the listener and then yield until the matching Selected
 * property is set from outside or the task stops. Choices that switch or move accounts pass
 * CheckStatus before they change anything. The helpers report failures through Error and return at
 * once when Continue is false, so callers can chain them without a check after each.
 */
using System.Collections;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <content>What happens where the credential or the account is already taken, as the player decides.</content>
public abstract partial class AddCredentialTask<TRequest, TResponse>
{
    private IEnumerator OnConflict(ICredentialListener listener, TResponse response)
    {
        var other = response.OtherAccountId
            ?? throw new InvalidOperationException("The server did not say which account has the credential.");
        var canMove = new ConflictQuestion(service, surroundings, other);
        yield return canMove.Ask();
        if (canMove.Error != null)
        {
            Error = new AddCredentialRequestException(canMove.Error);
            yield break;
        }

        // Reset before the listener is called, since it may answer during the call and a later
        // reset would wipe that out.
        SelectedConflictResolution = ConflictResolution.Invalid;
        // The player is offered one way forward besides Cancel: moving to the other account if the
        // question was answered with yes, otherwise just switching to it.
        var resolution = canMove.Answer ? ConflictResolution.RemoteAccount : ConflictResolution.SwitchAccount;
        listener.OnConflict(new ConflictArgs(service, other, [resolution, ConflictResolution.Cancel]));
        while (Continue && SelectedConflictResolution == ConflictResolution.Invalid)
        {
            yield return null;
        }

        if (Continue)
        {
            yield return ResolveConflict(SelectedConflictResolution);
        }
    }

    private IEnumerator ResolveConflict(ConflictResolution resolution)
    {
        // Cancelling needs no services, so it comes before the status check.
        if (resolution == ConflictResolution.Cancel)
        {
            Cancel();
            yield break;
        }

        yield return CheckStatus();
        if (!Continue)
        {
            yield break;
        }

        switch (resolution)
        {
            case ConflictResolution.SwitchAccount:
                SwitchAccount();
                break;
            case ConflictResolution.RemoteAccount:
                yield return KeepRemoteAccount();
                break;
            case ConflictResolution.LocalAccount:
                yield return KeepLocalAccount();
                break;
        }
    }

    private void SwitchAccount()
    {
        // Set before the disconnect, so that a login that follows it already finds the new primary
        // method.
        _credentialManager.SetPrimaryMethod(service.Identifier);
        _gameServer.Disconnect(new DisconnectionManualAccountSwitchException());
    }

    /// <summary>
    /// Frees the credentials of the present account, logs in through the service and sends the
    /// binding again from that session. If the freeing fails, the promotion is skipped and SwitchTo
    /// does nothing, so the present login stays.
    /// </summary>
    private IEnumerator KeepRemoteAccount()
    {
        yield return DisableAllCredentials();
        if (Continue)
        {
            // From here on nothing else leads to an account that is worth anything, also if the program ends now.
            _credentialManager.PromoteMethod(service.Identifier);
        }

        yield return SwitchTo(service.LoginTask);
        if (!Continue)
        {
            yield break;
        }

        yield return _credentialManager.GetCredentials();
        yield return SendAddCredentialRequest();
        if (Continue)
        {
            yield return _credentialManager.AddLocalCredentials(service.Identifier);
            _gameServer.Disconnect(new DisconnectionManualAccountSwitchException());
        }
    }

    private IEnumerator KeepLocalAccount()
    {
        // Has to be read before the first switch, after which the current login would be another
        // one.
        var own = surroundings.Bootstrap.GetCurrentLoginMethod()?.LoginTask
            ?? throw new InvalidOperationException("Nobody is logged in.");
        yield return SwitchTo(service.LoginTask);
        yield return DisableAllCredentials();
        yield return SwitchTo(own);
        if (!Continue)
        {
            yield break;
        }

        yield return SendAddCredentialRequest();
        if (Continue)
        {
            _credentialManager.AddSecondaryMethod(service.Identifier);
        }
    }

    /// <summary>Frees the credentials of the account that is logged in now, which is given up with that.</summary>
    private IEnumerator DisableAllCredentials()
    {
        if (!Continue)
        {
            yield break;
        }

        var request = new DisableAllCredentialsRequest();
        yield return request.Send();
        if (!request.Continue)
        {
            Error = new AddCredentialDisableCredentialsException(request.Error);
        }
    }

    private IEnumerator SwitchTo(LoginTask login)
    {
        if (!Continue)
        {
            yield break;
        }

        // The internal reason marks a switch in the middle of a binding; the manual one is used
        // where the switch is the final step.
        _gameServer.Disconnect(new DisconnectionInternalAccountSwitchException());
        yield return login.Run();
        if (!login.Continue)
        {
            Error = new AddCredentialAccountSwitchException(login.Error);
        }
    }

    private IEnumerator OnCollision(ICredentialListener listener)
    {
        SelectedCollisionResolution = CollisionResolution.Invalid;
        listener.OnCollision(new CollisionArgs(service));
        while (Continue && SelectedCollisionResolution == CollisionResolution.Invalid)
        {
            yield return null;
        }

        if (SelectedCollisionResolution == CollisionResolution.Logout)
        {
            service.Logout();
            yield break;
        }

        // A wait that was stopped also arrives here, with the resolution still Invalid.
        // CheckStatus then returns at once and the check of Continue prevents the switch.
        yield return CheckStatus();
        if (Continue)
        {
            SwitchAccount();
        }
    }

    /// <summary>Nothing is changed while the services are down: the player could end up without any account.</summary>
    private IEnumerator CheckStatus()
    {
        if (!Continue)
        {
            yield break;
        }

        yield return surroundings.Status.Run();
        if (!surroundings.Status.Continue)
        {
            Error = new AddCredentialStatusException(surroundings.Status.Error);
        }
    }
}
