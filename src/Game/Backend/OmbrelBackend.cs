using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Carries out the game's commands on the game server, and passes on what the server tells unasked.</summary>
public sealed class OmbrelBackend : IBackend
{
    private readonly IGameServer _gameServer = ApplicationFacade.GetService<IGameServer>()!;
    private readonly PushRelay _pushes;
    private readonly SignIn _signIn;
    private readonly List<(SfcRequest Request, PromiseBase Answer, Func<bool> Process)> _open = [];
    private readonly List<LostDeed> _lost = [];
    private PromiseBase? _inquiry;

    public OmbrelBackend()
    {
        _pushes = new PushRelay(_gameServer, TakeAnswers);
        var questions = new OmbrelNetEventBus();
        ApplicationFacade.RegisterEventBus<BackendEventBus>(questions);
        _signIn = new SignIn(questions);
    }

    /// <summary>How many commands wait for their answer.</summary>
    public int OpenRequests => _open.Count(static open => !open.Answer.IsDone);

    /// <summary>How many of them would spend or win something once more if they were sent again.</summary>
    public int OpenDeeds => _open.Count(static open => open.Request is not IRepeatable && !open.Answer.IsDone);

    /// <summary>Whether the server is being asked what has become of a deed whose answer was lost.</summary>
    public bool IsFindingOut => _inquiry is { IsDone: false };

    /// <summary>What the player's buildings are just handing over.</summary>
    private IEnumerable<ResourceType> ComingIn => _open.Where(static open => !open.Answer.IsDone)
        .Select(static open => open.Request).OfType<CollectResourceRequest>().Select(static request => (ResourceType)request.CollectedResource);

    public Promise<LoginResponse, BackendError> Login() => _signIn.Login();

    public Promise<LoginService, BackendError> AddCredential(LoginService service) => _signIn.AddCredential(service);

    public Promise<TResponse, BackendError> SendRequest<TResponse>(SfcRequest<TResponse> request, bool showWait = false)
        where TResponse : SfcResponse
    {
        var promise = new EnumeratorPromise<TResponse, BackendError>(Execute(request), autoMoveNext: true, succeedOnExit: false);
        ScreenGate.RememberQuestions(promise);
        _open.RemoveAll(static open => open.Answer.IsDone);
        _open.Add((request, promise, promise.Process));
        if (showWait)
        {
            NetworkUtil.HandleNetworkWaitWithDelay(promise);
        }

        return promise;
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        ApplicationFacade.UnregisterEventBus<BackendEventBus>();
        _pushes.Dispose();
    }

    /// <summary>Those that are there. They would be taken in the next frame.</summary>
    private void TakeAnswers()
    {
        foreach (var open in _open.FindAll(static open => open.Request.GetResponse() != null && !open.Answer.IsDone))
        {
            open.Process();
        }
    }

    private IEnumerator Execute<TResponse>(SfcRequest<TResponse> request)
        where TResponse : SfcResponse
    {
        Belongings? before = null;
        var isInMenus = !ScreenGate.IsFighting;
        if (request is not IRepeatable)
        {
            // The session would send it again when the answer is late.
            request.NbRetries = 0;
            before = Belongings.OfPlayer(ComingIn);
        }

        var sending = _gameServer.SendRequest(request);
        while (sending.MoveNext())
        {
            yield return null;
        }

        if (request.Error is null && sending.Task.Exception is { } fault)
        {
            Log.Error($"The command {request.Id} failed before it was sent", fault.InnerException ?? fault);
        }

        if (request is { Error: null, Response: { Ok: true } response })
        {
            yield return response;
            yield break;
        }

        var error = Explain(request);
        error.IsFromMenus = isInMenus;
        if (before != null && request.Response is not BackendResponse { CustomError: not null })
        {
            error.FindOut = (retry, whenDone) => FindOut(new(before, request is IRewarding, retry, whenDone));
        }

        yield return error;
    }

    /// <summary>All that was lost together is decided by one answer: what is done anew after it would make the rest pass for done.</summary>
    private void FindOut(LostDeed deed)
    {
        _lost.Add(deed);
        if (_lost.Count == 1)
        {
            Inquire();
        }
    }

    /// <summary>Takes the player's state from the server. Where it has changed, a deed was done and only its answer was lost.</summary>
    private void Inquire()
    {
        var asking = SendRequest(new GetPlayerGameRequest(), showWait: true);
        _inquiry = asking;
        asking.AddFailed(error => NetworkUtil.AskAgain(error, Inquire)).AddFulfilled(answer =>
        {
            List<LostDeed> lost = [.. _lost];
            _lost.Clear();
            PlayerController.UpdatePlayerGame(answer.Data);
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();

            // Where the connection has broken again meanwhile, the later ones began with what the first had already brought.
            var now = Belongings.OfPlayer();
            if (lost.Find(deed => now.ShowsDeedSince(deed.Before)) is not { Before: var before })
            {
                lost.ForEach(static deed => deed.Retry?.Invoke());
                return;
            }

            // Of several, the last may never have arrived. Nobody is to pay for them twice.
            var message = lost.Count == 1 ? "global_deed_arrived" : "global_deeds_in_doubt";
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(LocalizationManager.GetLocalizedValue(message));
            lost.ForEach(static deed => deed.WhenDone?.Invoke());
            before.ShowGains(lost.Exists(static deed => deed.BringsGoods));
        });
    }

    /// <summary>The server's own words come first, then what the reply says, then what happened on the way.</summary>
    private static BackendError Explain<TResponse>(SfcRequest<TResponse> request)
        where TResponse : SfcResponse => request switch
        {
            { Response: BackendResponse { CustomError: { } refusal } } => refusal,
            { Error: not null, Response.Error: { } cause } =>
                new BackendError(ErrorModel.GetErrorTypeForException(cause.InnerException ?? cause), request.ErrorString),
            { Error: not null } => new BackendError(ErrorType.RequestInvalidResponse, request.ErrorString),
            { Response: null } => new BackendError(ErrorType.NullResponse, "A null response was received from the backend"),
            _ => new BackendError(ErrorType.BadResponse, request.ErrorString),
        };

    /// <summary>Something that the player did and that got no answer.</summary>
    /// <param name="Before">What he had then.</param>
    private sealed record LostDeed(Belongings Before, bool BringsGoods, Action? Retry, Action? WhenDone);
}
