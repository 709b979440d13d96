using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace OmbrelNet.WebServices;

/// <summary>The routes of the web services.</summary>
public static class Routes
{
    public static readonly IRoute OutsideServices = new Route(path: "outsideservices", key: "OUTSIDESERVICES");
}

/// <summary>Any command for the web services.</summary>
public interface IWebRequest
{
    Exception? Error { get; }

    /// <summary>Sends it, frame by frame. It never fails towards the caller.</summary>
    IEnumerator Send();
}

/// <summary>A command for the web services. After <see cref="Send"/> it tells how it went.</summary>
public abstract class Request<TBody, TResponse>(HttpMethod method, string command, TBody? body) : IWebRequest
    where TBody : class, new()
{
    private readonly CancellationTokenSource _cancellation = new();

    public TBody Body { get; } = body ?? new TBody();

    public Payload<TResponse>? Payload { get; private set; }

    public SendingState SendingState { get; private set; }

    public RequestError? RequestError { get; private set; }

    /// <summary>What went wrong, as an exception of the kind that the game knows.</summary>
    public Exception? Error { get; private set; }

    public bool IsCancelled { get; private set; }

    public bool IsError => Error != null;

    public bool Continue => !IsError && !IsCancelled;

    public virtual IEnumerator Send()
    {
        (Payload, RequestError, Error, IsCancelled) = (null, null, null, false);
        var request = new HttpRequest<TBody, Payload<TResponse>>(Routes.OutsideServices, method, command, null, Body, RequestFlags.None);
        SendingState = SendingState.ReadyToSend;
        var sending = Provider.Resolve<IRequestDispatcher>().SendAsync(request, OnRateLimited, _cancellation.Token);
        yield return sending.Enumerator();
        var (response, error) = sending.Result;
        Payload = response?.Body;
        if (error != null)
        {
            Fail(error);
            yield break;
        }

        SendingState = SendingState.Done;
        OnResponseReceived();
    }

    public void Cancel() => _cancellation.Cancel();

    protected virtual void OnResponseReceived()
    {
    }

    private void Fail(RequestError error)
    {
        RequestError = error;
        IsCancelled = error.Reason == RequestErrorReason.Canceled;
        Error = IsCancelled ? null : WebServicesRequestException.Make(error);
        SendingState = IsCancelled || error.Reason is RequestErrorReason.BadSendState or RequestErrorReason.RequestValidation
            ? SendingState.Cancelled
            : SendingState;
    }

    private void OnRateLimited(LimitState state, TimeSpan remaining, int queuedBefore) =>
        SendingState = state == LimitState.Queued ? SendingState.Queued : SendingState.RateLimited;
}
