/*
 * Binds a provider's credential to the account that is logged in. AddCredential notes the listener
 * and starts the run, which signs in with the provider if there is a task for that, builds and
 * sends the command and passes the response to Answer. Answer marks the service as connected, lets
 * the listener decide or records a refusal in Error. Some decisions log in to another account and
 * send the command again, so SendAddCredentialRequest and Answer can run nested inside themselves.
 * Later steps look at Continue before they act.
 */
using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Task = OmbrelNet.Utilities.Task;

namespace OmbrelNet.Authentication;

/// <summary>Binds a credential to the account that is logged in, so that it leads there from then on.</summary>
public abstract class AddCredentialTask : RequestTask
{
    /// <summary>
    /// Set from outside while OnConflict waits. A value set before the question is lost, because
    /// OnConflict resets it first.
    /// </summary>
    public ConflictResolution SelectedConflictResolution { get; set; }

    public CollisionResolution SelectedCollisionResolution { get; set; }

    /// <summary>
    /// Belongs to the latest command, so a binding that is sent again after a switch of accounts
    /// replaces the earlier response.
    /// </summary>
    public abstract AddCredentialBaseResponse? LastResponse { get; }

    /// <param name="listener">Asked where the player has to decide; without one such cases are failures.</param>
    public abstract IEnumerator AddCredential(ICredentialListener? listener);
}

/// <summary>The binding for one provider, whose command the given function makes.</summary>
public abstract class AddCredentialTask<TRequest, TResponse>(
    LoginSurroundings surroundings, LoginService service, Func<CancellationToken, Task<TRequest>> makeRequest) : AddCredentialTask
    where TRequest : SfcRequest<TResponse>
    where TResponse : AddCredentialBaseResponse
{
    private readonly CredentialManager _credentialManager = surroundings.CredentialManager;
    private readonly IGameServer _gameServer = surroundings.GameServer;
    /// <summary>
    /// Kept in a field because Answer needs it deep inside the run, also when the command is sent a
    /// second time.
    /// </summary>
    private ICredentialListener? _listener;

    public override AddCredentialBaseResponse? LastResponse => Request?.Response;

    protected TRequest? Request { get; private set; }

    public override IEnumerator AddCredential(ICredentialListener? listener)
    {
        _listener = listener;
        // This method is no iterator, so the listener is already set before the returned
        // enumerator is advanced.
        return Run();
    }

    public override void Initialize()
    {
        // Otherwise LastResponse would show the previous run's response until a new command is
        // made.
        Request = null;
        base.Initialize();
    }

    public override void Cancel()
    {
        // The run may be waiting for one of these tasks, so they are cancelled along with it.
        if (IsRunning)
        {
            service.AuthenticationTask?.Cancel();
            service.LoginTask.Cancel();
            surroundings.Status.Cancel();
        }

        base.Cancel();
    }

    protected override IEnumerator RunImpl()
    {
        if (!service.IsValid)
        {
            Error = new AddCredentialInvalidServiceException();
            yield break;
        }

        if (service.AuthenticationTask is { } signIn)
        {
            yield return signIn.Run();
            // Takes over how the sign-in ended, on which the check of Continue below relies.
            CopyTaskState(signIn);
        }

        if (Continue)
        {
            yield return SendAddCredentialRequest();
        }
    }

    private IEnumerator SendAddCredentialRequest() => SendAddCredentialRequest(makeRequest);

    /// <summary>
    /// Takes the function as a parameter so that a derived class can send a command made in another
    /// way through the same steps.
    /// </summary>
    protected IEnumerator SendAddCredentialRequest(Func<CancellationToken, Task<TRequest>> make)
    {
        // An iterator cannot return a value, so the built command comes back in this holder.
        var built = new TaskResult<TRequest>();
        yield return BuildRequest(make, built);
        if (!Continue || built.Result is not { } request)
        {
            yield break;
        }

        // Stored before sending, so that LastResponse already refers to this command while it is
        // under way.
        Request = request;
        yield return request.Send();
        // A command that ends without a response is a failure too, even if it reports no error;
        // the inner exception can then be null.
        if (!request.Continue || request.Response == null)
        {
            Error = new AddCredentialRequestException(request.Error);
            yield break;
        }

        yield return Answer(request.Response);
    }

    /// <summary>
    /// Success and a confirmed earlier link both end in AddLocally. An unknown result throws
    /// instead of setting Error, so a new value of CredentialResult needs its own case.
    /// </summary>
    protected virtual IEnumerator Answer(TResponse response)
    {
        switch (response.Result)
        {
            case CredentialResult.Success:
                AddLocally();
                yield return _credentialManager.GetCredentials();
                break;
            case CredentialResult.AlreadyAdded:
                yield return OnAlreadyAdded(response);
                break;
            case CredentialResult.AlreadyUsed when _listener != null:
                yield return OnConflict(_listener, response);
                break;
            case CredentialResult.AlreadyUsed:
                // The service stays bindable, in contrast to OnAlreadyAdded, where a mismatch
                // makes it unbindable and logs it out.
                service.CredentialState = CredentialState.Bindable;
                Refuse("Credential is already used by another account.", response.Result);
                break;
            case CredentialResult.ThirdPartyFailed:
                service.ThirdPartyLogout();
                Refuse("An error occurred with the third party.", response.Result);
                service.CredentialState = CredentialState.Bindable;
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(response), response.Result, "The server's answer is unknown.");
        }
    }

    /// <summary>
    /// The account already has a credential of this kind, which may or may not be the one offered.
    /// If the known credentials don't show a match, they are fetched and compared once more; a
    /// match then counts as success.
    /// </summary>
    private IEnumerator OnAlreadyAdded(TResponse response)
    {
        if (!IsOwn())
        {
            // The server may have linked it at an earlier try, whose answer got lost.
            yield return _credentialManager.GetCredentials();
        }

        if (IsOwn())
        {
            AddLocally();
        }
        else if (_listener != null)
        {
            yield return OnCollision(_listener);
        }
        else
        {
            service.CredentialState = CredentialState.Unbindable;
            service.Logout();
            Refuse("Used credentials are not the same as the credentials linked to your pirro account.", response.Result);
        }

        // Reads KnownCredentials afresh at each call, so the second check sees what was fetched in
        // between. Unknown credentials count as not the player's own.
        bool IsOwn() => _credentialManager.KnownCredentials is { } known && service.IsSameAccount(known);
    }

    private void AddLocally()
    {
        service.CredentialState = CredentialState.Connected;
        _credentialManager.AddSecondaryMethod(service.Identifier);
    }

    /// <summary>
    /// Only records the error; it does not leave the calling method.
    /// </summary>
    private void Refuse(string message, CredentialResult result) => Error = new AddCredentialBindingException(message, result);

    private IEnumerator OnConflict(ICredentialListener listener, TResponse response)
    {
        var other = response.OtherAccountId
            ?? throw new InvalidOperationException("The server did not say which account has the credential.");
        var canMove = new ConflictQuestion(service, surroundings, other);
        yield return canMove.Ask();
        // No answer means that it is not known whether the account can move, so the player is not
        // asked and the binding fails.
        if (canMove.Answer is not { } movesAlong)
        {
            Error = new AddCredentialRequestException(canMove.Error);
            yield break;
        }

        SelectedConflictResolution = ConflictResolution.Invalid;
        var resolution = movesAlong ? ConflictResolution.RemoteAccount : ConflictResolution.SwitchAccount;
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

    /// <summary>
    /// Binds nothing: the present account keeps its credentials, and only the primary method of
    /// this device changes.
    /// </summary>
    private void SwitchAccount()
    {
        _credentialManager.SetPrimaryMethod(service.Identifier);
        _gameServer.Disconnect(new DisconnectionManualAccountSwitchException());
    }

    private IEnumerator KeepRemoteAccount()
    {
        // Once the command has arrived nothing else leads to an account that is worth anything, also if its answer gets lost or the program ends.
        var former = _credentialManager.GetPrimaryMethod();
        // The former method is read above because the promotion replaces it as the primary one.
        _credentialManager.PromoteMethod(service.Identifier);
        yield return DisableAllCredentials();
        // Only this error undoes the promotion. After others, such as a lost answer, the server
        // may have freed the credentials already, and the former method could lead nowhere.
        if (Error?.InnerException is RequestInvalidResponseException && former != null)
        {
            _credentialManager.PromoteMethod(former);
            // The credential still leads to the other account, so it must not stay among the
            // methods of this one.
            _credentialManager.RemoveSecondaryMethod(service.Identifier);
        }

        yield return SwitchTo(service.LoginTask);
        if (!Continue)
        {
            yield break;
        }

        // The server may now answer that the credential is already added, and OnAlreadyAdded
        // compares it with the known credentials, which have to be those of the new account by
        // then.
        yield return _credentialManager.GetCredentials();
        yield return SendAddCredentialRequest();
        if (Continue)
        {
            yield return _credentialManager.AddLocalCredentials(service.Identifier);
            _gameServer.Disconnect(new DisconnectionManualAccountSwitchException());
        }
    }

    /// <summary>
    /// With account A logged in and the credential leading to B, this logs in to B, frees B's
    /// credentials, returns to A and binds the credential there. A's primary method is not touched.
    /// </summary>
    private IEnumerator KeepLocalAccount()
    {
        var own = surroundings.Bootstrap.GetCurrentLoginMethod()?.LoginTask
            ?? throw new InvalidOperationException("Nobody is logged in.");
        yield return SwitchTo(service.LoginTask);
        yield return DisableAllCredentials();
        // Skipped if a step before it failed, since SwitchTo does nothing once Continue is false.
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
        // Keeps a failed switch from being followed by freeing the credentials of the wrong
        // account.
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

        _gameServer.Disconnect(new DisconnectionInternalAccountSwitchException());
        yield return login.Run();
        // The login task keeps its own error, so it is wrapped here to stop the binding as well.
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

        // Logging out of the provider leaves the game account as it is, so this needs no status
        // check.
        if (SelectedCollisionResolution == CollisionResolution.Logout)
        {
            service.Logout();
            yield break;
        }

        yield return CheckStatus();
        if (Continue)
        {
            SwitchAccount();
        }
    }

    /// <summary>Nothing is changed while the services are down: the player could end up without any account.</summary>
    private IEnumerator CheckStatus()
    {
        // Keeps the first error from being replaced by one of the status check.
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
