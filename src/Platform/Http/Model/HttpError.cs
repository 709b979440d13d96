using System.Globalization;
using System.Text;
using System.Text.Json.Serialization;
using Ombrel.Inklet;

namespace OmbrelNet.Framework;

public enum HttpErrorReason : ushort
{
    UnexpectedServerState = 0,
    BadRequest = 1,
    Overload = 2,
    Timeout = 3,
    Forbidden = 4,
    NotFound = 5,
    ClientError = 6,
    ServerError = 7,
}

/// <summary>A server has answered with a status that means failure.</summary>
public interface IHttpError : IError<HttpErrorReason>
{
    long HttpStatusCode { get; }

    string? Details { get; }

    string? ErrorCode { get; }
}

/// <summary>How a server describes a failure.</summary>
public sealed record ErrorMessage([property: JsonPropertyName("code")] string? Code, [property: JsonPropertyName("message")] string? Message);

/// <inheritdoc cref="IHttpError"/>
public sealed class HttpError : Error<HttpErrorReason>, IHttpError
{
    public HttpError(long statusCode, HttpErrorReason reason, string? details = null, string? errorCode = null)
    {
        HttpStatusCode = statusCode;
        Reason = reason;
        Details = details;
        ErrorCode = errorCode;
        StackTrace = Environment.StackTrace;
        var code = statusCode.ToString(CultureInfo.InvariantCulture);
        var more = errorCode == null ? details : details == null ? $"Error code: {errorCode}" : $"{errorCode}: {details}";
        Message = $"Server returned HTTP status code {code}" + (more == null ? "." : $" with the following details: \"{more}\".");
    }

    public long HttpStatusCode { get; }

    public string? Details { get; }

    public string? ErrorCode { get; }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 3;

    public override IError? InnerError => null;

    /// <summary>None for success.</summary>
    public static HttpErrorReason? ParseStatusCode(long code) => code switch
    {
        >= 200 and <= 299 => null,
        400 => HttpErrorReason.BadRequest,
        403 => HttpErrorReason.Forbidden,
        404 => HttpErrorReason.NotFound,
        408 => HttpErrorReason.Timeout,
        >= 400 and <= 499 => HttpErrorReason.ClientError,
        503 or 504 => HttpErrorReason.Overload,
        >= 500 and <= 599 => HttpErrorReason.ServerError,
        _ => HttpErrorReason.UnexpectedServerState,
    };

    public override void ToString(StringBuilder builder, LogLevel verbosity, Type? handlerType)
    {
        base.ToString(builder, verbosity, handlerType);
        builder.AppendLine(CultureInfo.InvariantCulture, $"HTTP status code: {HttpStatusCode}");
    }
}
