/*
 * Keeps at most one accepted request and is driven by callbacks of the game server. A request
 * whose state is in ValidStates is noted in _accepted and answered with yes, others with no. A
 * good reply to the yes ends the countdown in Tick, but _accepted stays until the outcome with the
 * same Uuid starts Follow, which reconnects if needed and raises OnSuccessEvent. Failures go
 * through Fail, which raises OnErrorEvent.
 */
using System.Collections;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Answers other players who want this one on their game server, and goes there when all have agreed.</summary>
[Service(typeof(GoToSameServer))]
[Filter(typeof(Condition.EnginePlayer))]
public sealed class GoToSameServer : ITickable, IDisposable
{
    private readonly IGameServer _gameServer;
    private readonly IBootstrap _bootstrap;
    private readonly IRoutineManager _routines;
    private GtssRequestForward? _accepted;
    private TimeSpan _timeLeft;

    [Inject]
    public GoToSameServer(IGameServer gameServer, IBootstrap bootstrap, IRoutineManager routines)
    {
        _gameServer = gameServer;
        _bootstrap = bootstrap;
        _routines = routines;
        _gameServer.RegisterEventCallback<GtssRequestForward>(OnRequest);
        _gameServer.RegisterEventCallback<GtssResponseForward>(OnOutcome);
    }

    public event Action<GtssErrorArgs>? OnErrorEvent;

    public event Action<GtssSuccessArgs>? OnSuccessEvent;

    public enum ErrorCode
    {
        Failed = 'F',
        Offline = 'U',
        ServerError = 'I',
        TimeOut = 'T',
        Decline = 'D',
        ResponseError = 'R',
        StatusError = 'S',
    }

    /// <summary>For what the player may be moved. The game fills it anew after each request that was accepted.</summary>
    public List<string> ValidStates { get; set; } = [];

    /// <summary>Whether the player's yes is on its way. A no is sent and forgotten.</summary>
    public bool IsGtssProgress { get; private set; }

    public void Tick(TimeSpan elapsed)
    {
        // The time runs only while the yes is on its way, as && skips the subtraction otherwise.
        // With a TimeOut of 5000 and ticks of 2 seconds, 3, 1 and -1 seconds are left, so the
        // third tick fails.
        if (IsGtssProgress && (_timeLeft -= elapsed) <= TimeSpan.Zero)
        {
            Fail(ErrorCode.TimeOut, []);
        }
    }

    public void Dispose()
    {
        _gameServer.UnregisterEventCallback<GtssRequestForward>(OnRequest);
        _gameServer.UnregisterEventCallback<GtssResponseForward>(OnOutcome);
    }

    private void OnRequest(GtssRequestForward request)
    {
        var isWelcome = request.State != null && ValidStates.Contains(request.State);
        if (isWelcome)
        {
            // Noted before the answer is sent, so that OnAnswered can tell this request by its
            // reference however soon the reply comes.
            _accepted = request;
            _timeLeft = TimeSpan.FromMilliseconds(request.TimeOut);
            IsGtssProgress = true;
            ValidStates.Clear();
        }

        var answer = isWelcome ? GtssAnswer.Yes : GtssAnswer.No;
        _gameServer.Send(
            new GtssResponseOut { RequestMaker = request.RequestMaker, Answer = answer, State = request.State ?? "", Uuid = request.Uuid ?? "" },
            reply => OnAnswered(request, reply));
    }

    private void OnAnswered(GtssRequestForward request, GtssResponseIn? reply)
    {
        // The reply is passed over when it belongs to a no, to a request that another has
        // replaced, or to one that a time-out or the outcome has settled already.
        if (request != _accepted || !IsGtssProgress)
        {
            return;
        }

        IsGtssProgress = false;
        // No reply at all counts as a failure too.
        if (reply is not { Ok: true })
        {
            Fail(ErrorCode.ResponseError, []);
        }
    }

    private void OnOutcome(GtssResponseForward outcome)
    {
        if (_accepted is { } request && request.Uuid == outcome.Uuid)
        {
            IsGtssProgress = false;
            _routines.StartRoutine(Follow(request, outcome));
        }
    }

    private IEnumerator Follow(GtssRequestForward request, GtssResponseForward outcome)
    {
        List<long> decliners = [.. from answer in outcome.Answers where answer.Answer == GtssAnswer.No select answer.AccountId];
        var move = new TaskResult();
        // With no decliner and no token there is nowhere to go: move.Error stays null, and the
        // player counts as arrived.
        if (decliners.Count == 0 && !string.IsNullOrEmpty(outcome.Token))
        {
            yield return _bootstrap.ReconnectWithToken(outcome.Token, move);
        }

        if (decliners.Count > 0 || move.Error != null)
        {
            Fail(decliners.Count > 0 ? ErrorCode.Decline : ErrorCode.StatusError, decliners);
            yield break;
        }

        _accepted = null;
        // With the DestinationIds 7 and 9 and the RequestMaker 3, the participants are 7, 9, 3.
        OnSuccessEvent?.Invoke(new GtssSuccessArgs(request.Uuid ?? "", [.. request.DestinationIds, request.RequestMaker]));
    }

    /// <summary>
    /// The state is cleared before the event, so a handler finds no exchange running, and an
    /// outcome that comes later for this request is ignored.
    /// </summary>
    private void Fail(ErrorCode error, List<long> decliners)
    {
        (_accepted, IsGtssProgress) = (null, false);
        OnErrorEvent?.Invoke(new GtssErrorArgs(error, decliners));
    }

    public sealed record GtssErrorArgs(ErrorCode Error, IReadOnlyList<long> DeclineIds);

    /// <param name="Participants">Those who were asked, and last who has asked.</param>
    public sealed record GtssSuccessArgs(string Id, IReadOnlyList<long> Participants);
}
