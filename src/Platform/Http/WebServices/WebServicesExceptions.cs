using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace OmbrelNet.WebServices;

/// <summary>A command to the web services has failed. What there is to do about it is decided by the kind.</summary>
public class WebServicesRequestException(Request request, string message, Exception? inner = null) : Exception(message, inner)
{
    public Request Request { get; } = request;

    public Type RequestType => Request.GetType();

    internal static Exception MakeException(Request request, IRequestError error) => error.Reason switch
    {
        RequestErrorReason.BadSendState => new WebServicesRequestNotConnectedException(request, error.Message),
        RequestErrorReason.Disabled => new WebServicesRequestDisabledException(request, error.Message),
        RequestErrorReason.Internal => new WebServicesRequestInternalException(request, error.Message, error.Exception),
        RequestErrorReason.Token => new WebServicesRequestTokenException(request, error.Message),
        RequestErrorReason.Http => MakeException(request, error.HttpError!),
        RequestErrorReason.Parse => new WebServicesRequestJsonException(request, error.Message, error.Exception),
        RequestErrorReason.Timeout or RequestErrorReason.TimeToLive => new TaskTimeoutException(request.GetType(), error.Exception),
        RequestErrorReason.ResponseValidation when error.Exception?.InnerException is HttpResponseException refusal => refusal,
        RequestErrorReason.ResponseValidation => new WebServicesRequestInvalidResponseException(request, error.Message, error.Exception),
        RequestErrorReason.RequestValidation => new WebServicesRequestInvalidException(request, error.Exception?.InnerException),
        _ => new WebServicesRequestException(request, error.Message, error.Exception),
    };

    private static WebServicesRequestException MakeException(Request request, IHttpError error) => error.Reason switch
    {
        HttpErrorReason.BadRequest or HttpErrorReason.Forbidden or HttpErrorReason.NotFound or HttpErrorReason.ClientError =>
            new WebServicesRequestFormatException(request, error.Message),
        HttpErrorReason.Overload => new WebServicesRequestOverloadException(request, error.Message),
        _ => new WebServicesRequestException(request, error.Message),
    };
}

public sealed class WebServicesRequestNotConnectedException(Request request, string message) : WebServicesRequestException(request, message);

public sealed class WebServicesRequestDisabledException(Request request, string message) : WebServicesRequestException(request, message);

public sealed class WebServicesRequestInternalException(Request request, string message, Exception? inner)
    : WebServicesRequestException(request, message, inner);

public sealed class WebServicesRequestTokenException(Request request, string message) : WebServicesRequestException(request, message);

public sealed class WebServicesRequestFormatException(Request request, string message) : WebServicesRequestException(request, message);

public sealed class WebServicesRequestOverloadException(Request request, string message) : WebServicesRequestException(request, message);

public sealed class WebServicesRequestJsonException(Request request, string message, Exception? inner)
    : WebServicesRequestException(request, message, inner);

public sealed class WebServicesRequestInvalidResponseException(Request request, string message, Exception? inner)
    : WebServicesRequestException(request, message, inner);

public sealed class WebServicesRequestInvalidException(Request request, Exception? inner)
    : WebServicesRequestException(request, "The request's body is invalid, check the nested exception for details.", inner);

/// <summary>The services have understood a command and refused it.</summary>
public sealed class HttpResponseException(Type responseType, string message) : Exception($"[{responseType.Name}] {message}")
{
    public Type ResponseType { get; } = responseType;
}
