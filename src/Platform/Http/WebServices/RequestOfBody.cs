using System.Collections;
using Ombrel.Support;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace OmbrelNet.WebServices;

/// <summary>A command with its content and the type of its answer.</summary>
public abstract class Request<TBody, TResponse>(IRoute route, HttpMethod method, string command, TBody? body) : Request(route, method, command)
    where TBody : class, new()
{
    private readonly CancellationTokenSource _cancellation = new();

    public TBody Body { get; set; } = body ?? new TBody();

    public Payload<TResponse>? Payload { get; private set; }

    /// <summary>Headers of this request alone.</summary>
    public Dictionary<string, string> Header { get; } = [];

    public HttpRequest<TBody, Payload<TResponse>> ToHttpRequest()
    {
        var flags = Attribute.GetCustomAttributes(GetType()).ToFlags() & ~RequestFlags.ModifyToken;
        return (flags & (RequestFlags.DisconnectedSend | RequestFlags.DisconnectedRefreshableSend)) == RequestFlags.None
            ? new HttpRequest<TBody, Payload<TResponse>>(Route, Method, Command, Header, Body, flags)
            : throw new InvalidOperationException("The send connection specifying attributes can only be used with Pirro 2.");
    }

    public override IEnumerator Send()
    {
        var request = ToHttpRequest();
        Payload = null;
        RequestError = null;
        Error = null;
        IsCancelled = false;
        SendingState = SendingState.ReadyToSend;
        var sending = Provider.Resolve<IRequestDispatcher>().SendAsync(request, OnRateLimited, _cancellation.Token, TimeOut, TimeToLive);
        yield return sending.Enumerator();
        if (sending.IsCanceled)
        {
            Fail(new RequestError(null, request, RequestErrorReason.Canceled, "The send task was unexpectedly cancelled."));
        }
        else if (sending.Exception?.Unwrap() is { } fault)
        {
            SendingState = SendingState.Cancelled;
            Error = new InvalidOperationException($"Failed to send \"{GetType().Name}\".", fault);
            RequestError = new RequestError(null, request, RequestErrorReason.Unknown, Error);
        }
        else
        {
            Receive(sending.Result.Response?.Body, sending.Result.Error);
        }
    }

    public override void Cancel() => _cancellation.Cancel();

    private void Receive(Payload<TResponse>? payload, IRequestError? error)
    {
        Payload = payload;
        if (error != null)
        {
            Fail(error);
            return;
        }

        SendingState = payload?.IsCached() == true ? SendingState.Cached : SendingState.Done;
        OnResponseReceived();
    }

    private void Fail(IRequestError error)
    {
        IsCancelled = error.Reason == RequestErrorReason.Canceled;
        if (IsCancelled && Provider.Resolve<IConnectivity>().Pirro1 == ConnectivityState.Disconnected)
        {
            error = new RequestError(error.Client, error.Request, RequestErrorReason.BadSendState, BadSendStateException.NotConnected);
        }

        RequestError = error;
        Error = error.Reason == RequestErrorReason.Canceled ? null : WebServicesRequestException.MakeException(this, error);
        if (error.Reason is RequestErrorReason.Canceled or RequestErrorReason.BadSendState or RequestErrorReason.RequestValidation)
        {
            SendingState = SendingState.Cancelled;
        }
    }
}
