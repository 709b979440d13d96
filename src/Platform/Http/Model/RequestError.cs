using System.Text;
using System.Text.Json;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>Why a web request has failed.</summary>
public interface IRequestError : IError<RequestErrorReason>
{
    /// <summary>The class of the manager that had the request; none when it got to no manager.</summary>
    Type? Client { get; }

    IRequest? Request { get; }

    IHttpError? HttpError { get; }
}

/// <inheritdoc cref="IRequestError"/>
public sealed class RequestError : Error<RequestErrorReason>, IRequestError
{
    private static readonly JsonSerializerOptions Indented = new(JsonDefaults.Options) { WriteIndented = true };

    public RequestError(Type? client, IRequest? request, RequestErrorReason reason, string message)
    {
        Client = client;
        Request = request;
        Reason = reason;
        Message = message;
        StackTrace = Environment.StackTrace;
    }

    public RequestError(Type? client, IRequest? request, RequestErrorReason reason, Exception exception)
        : this(client, request, reason, exception.Message)
    {
        Exception = exception;
        StackTrace = exception.StackTrace ?? "";
    }

    public RequestError(Type? client, IRequest? request, IHttpError innerError)
        : this(client, request, RequestErrorReason.Http, "Server returned an unsuccessful status code, see the nested error for details.") =>
        HttpError = innerError;

    public Type? Client { get; }

    public IRequest? Request { get; }

    public IHttpError? HttpError { get; }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 1;

    public override IError? InnerError => HttpError;

    public override void ToString(StringBuilder builder, LogLevel verbosity, Type? handlerType)
    {
        base.ToString(builder, verbosity, handlerType);
        if (Request == null)
        {
            return;
        }

        builder.AppendLine($"Request: {Request.GetType()}");
        if (verbosity > LogLevel.Info)
        {
            builder.AppendLine(Secrets.Hide(JsonSerializer.SerializeToNode(Request, Request.GetType(), Indented))!.ToJsonString(Indented));
        }
    }
}

public static class IRequestErrorExtensions
{
    /// <summary>Whether either side has given up waiting for the other.</summary>
    public static bool IsTimeout(this IRequestError error) =>
        error.Reason == RequestErrorReason.Timeout || error.HttpError?.Reason == HttpErrorReason.Timeout;
}
