/*
 * Runs one login in stages: the provider's sign-in if there is one, the making of the request, and
 * the connection to the game server. LoginTask lets callers start it and read the outcome without
 * knowing the request types; the generic class does the work and keeps the command in Request,
 * which Retriable and LastResponse read. A stage starts only while Continue holds. Initialize
 * clears Request, so that a new run does not show the outcome of the last one.
 */
using System.Collections;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.GameServer.ThirdParty;

namespace OmbrelNet.Authentication;

/// <summary>Fills in what advertisers know of the player. A failure of it never stops a login.</summary>
public delegate void LoginThirdPartyIdentifierProvider(LoginThirdPartyIdentifiers identifiers);

/// <summary>One login to the game server.</summary>
public abstract class LoginTask : RequestTask
{
    internal const string NoAddress = "Nobody has told where the game server is.";

    /// <summary>Whether the login was sent and failed, so that the same way may work the next time.</summary>
    public abstract bool Retriable { get; }

    public abstract BaseLoginResponse? LastResponse { get; }

    public IEnumerator Run(LoginThirdPartyIdentifierProvider? provider, Guid? av2SessionId) => Run(RunImpl(provider, av2SessionId));

    protected abstract IEnumerator RunImpl(LoginThirdPartyIdentifierProvider? provider, Guid? av2SessionId);

    /// <summary>
    /// A run without arguments takes the same path, with no identifiers and no session id.
    /// </summary>
    protected override IEnumerator RunImpl() => RunImpl(null, null);
}

/// <summary>Lets the player sign in with the provider, if there is one, and opens the session with what comes of it.</summary>
public abstract class LoginTask<TRequest, TResponse>(LoginSurroundings surroundings, LoginService service, ILoginRequestBuilder<TRequest> builder)
    : LoginTask
    where TRequest : BaseLoginRequest<TResponse>
    where TResponse : BaseLoginResponse
{
    /// <summary>
    /// False while Request is null, as when the sign-in or the making of the request ended the run.
    /// </summary>
    public override bool Retriable => !IsCancelled && Request is { IsError: true };

    public override BaseLoginResponse? LastResponse => Request?.Response;

    protected TRequest? Request { get; private set; }

    public override void Initialize()
    {
        Request = null;
        base.Initialize();
    }

    public override void Cancel()
    {
        // The sign-in task belongs to the service and not to this login, so it is cancelled only
        // while this login runs.
        if (IsRunning)
        {
            service.AuthenticationTask?.Cancel();
            if (Request != null)
            {
                surroundings.GameServer.Abort(Request);
            }
        }

        base.Cancel();
    }

    protected override IEnumerator RunImpl(LoginThirdPartyIdentifierProvider? provider, Guid? av2SessionId)
    {
        if (service.AuthenticationTask is { } signIn)
        {
            yield return signIn.Run();
            // Takes over the outcome of the sign-in, which the check of Continue below then sees.
            CopyTaskState(signIn);
        }

        if (!Continue)
        {
            yield break;
        }

        // An iterator cannot return a value, so the request comes back through this holder.
        var built = new TaskResult<TRequest>();
        yield return BuildRequest(builder.GetRequestAsync, built);
        if (!Continue || built.Result is not { } request)
        {
            yield break;
        }

        // From here on Cancel can abort the request, and a failure of it counts for Retriable.
        Request = request;
        request.ThirdPartyIdentifiers = AskIdentifiers(provider);
        request.AV2SessionUUID = av2SessionId;
        if (surroundings.FindAddress() is not { } address)
        {
            // The request gets the error too because Retriable looks there and not at the task.
            Error = request.Error = new LoginUnavailableException(NoAddress);
            yield break;
        }

        var connecting = surroundings.GameServer.ConnectAsync(request, address);
        yield return connecting.Enumerator();
        // The connection may end without an exception and still leave an error or no response. The
        // request's own error goes first as the cause; for a cancelled connection without one, the
        // cause is null.
        if (request.IsError || !connecting.IsCompletedSuccessfully || request.Response == null)
        {
            Error = new LoginRequestException(request, request.Error ?? connecting.Exception?.Unwrap());
        }
    }

    private static LoginThirdPartyIdentifiers? AskIdentifiers(LoginThirdPartyIdentifierProvider? provider)
    {
        if (provider == null)
        {
            return null;
        }

        var identifiers = new LoginThirdPartyIdentifiers();
        try
        {
            provider(identifiers);
            return identifiers;
        }
        catch (Exception)
        {
            // What the provider filled in before it threw is dropped, and the login goes on
            // without identifiers.
            return null;
        }
    }
}
