using System.Reflection;

namespace OmbrelNet.Framework;

public enum RequestErrorReason : ushort
{
    Unknown = 0,
    BadSendState = 1,
    Disabled = 2,
    Internal = 3,
    Token = 4,
    Http = 5,
    Parse = 6,
    Timeout = 7,
    TimeToLive = 8,
    Canceled = 9,
    ResponseValidation = 10,
    RampDown = 11,
    AccountBump = 12,
    SessionNotFound = 13,
    RequestValidation = 14,
}

/// <summary>Says as which reason an exception is reported to who has sent the request.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RequestErrorAttribute(RequestErrorReason reason) : Attribute
{
    public RequestErrorReason Reason { get; } = reason;
}

/// <summary>Why a web request has failed.</summary>
public sealed class RequestError : Error<RequestErrorReason>
{
    public RequestError(IRequest request, RequestErrorReason reason, string message)
    {
        Request = request;
        Reason = reason;
        Message = message;
        StackTrace = Environment.StackTrace;
    }

    public RequestError(IRequest request, Exception exception)
        : this(request, ReasonOf(exception), exception.Message)
    {
        Exception = exception;
        StackTrace = exception.StackTrace ?? "";
    }

    public RequestError(IRequest request, HttpError inner)
        : this(request, RequestErrorReason.Http, "Server returned an unsuccessful status code, see the nested error for details.") =>
        HttpError = inner;

    public IRequest Request { get; }

    public HttpError? HttpError { get; }

    public bool IsTimeout => Reason == RequestErrorReason.Timeout || HttpError?.Reason == HttpErrorReason.Timeout;

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 1;

    public override IError? InnerError => HttpError;

    private static RequestErrorReason ReasonOf(Exception exception) => exception switch
    {
        TimeoutException => RequestErrorReason.Timeout,
        OperationCanceledException => RequestErrorReason.Canceled,
        _ => exception.GetType().GetCustomAttribute<RequestErrorAttribute>(inherit: true)?.Reason ?? RequestErrorReason.Unknown,
    };
}
