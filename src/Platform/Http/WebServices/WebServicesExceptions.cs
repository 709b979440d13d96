using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>A command to the web services has failed. What there is to do about it is decided by the kind.</summary>
public class WebServicesRequestException(string message, Exception? inner = null) : Exception(message, inner)
{
    internal static Exception Make(RequestError error) => error.Reason switch
    {
        RequestErrorReason.BadSendState => new WebServicesRequestNotConnectedException(error.Message),
        RequestErrorReason.Disabled => new WebServicesRequestDisabledException(error.Message),
        RequestErrorReason.Internal => new WebServicesRequestInternalException(error.Message, error.Exception),
        RequestErrorReason.Token => new WebServicesRequestTokenException(error.Message),
        RequestErrorReason.Parse => new WebServicesRequestJsonException(error.Message, error.Exception),
        RequestErrorReason.ResponseValidation when error.Exception?.InnerException is HttpResponseException refusal => refusal,
        RequestErrorReason.ResponseValidation => new WebServicesRequestInvalidResponseException(error.Message, error.Exception),
        RequestErrorReason.RequestValidation => new WebServicesRequestInvalidException(error.Exception?.InnerException),
        RequestErrorReason.Http when error.HttpError!.Reason == HttpErrorReason.Overload =>
            new WebServicesRequestOverloadException(error.HttpError.Message),
        RequestErrorReason.Http when error.HttpError!.HttpStatusCode is >= 400 and < 500 && !error.IsTimeout =>
            new WebServicesRequestFormatException(error.HttpError.Message),
        _ => new WebServicesRequestException(error.HttpError?.Message ?? error.Message, error.Exception),
    };
}

public sealed class WebServicesRequestNotConnectedException(string message) : WebServicesRequestException(message);

public sealed class WebServicesRequestDisabledException(string message) : WebServicesRequestException(message);

public sealed class WebServicesRequestInternalException(string message, Exception? inner) : WebServicesRequestException(message, inner);

public sealed class WebServicesRequestTokenException(string message) : WebServicesRequestException(message);

public sealed class WebServicesRequestFormatException(string message) : WebServicesRequestException(message);

public sealed class WebServicesRequestOverloadException(string message) : WebServicesRequestException(message);

public sealed class WebServicesRequestJsonException(string message, Exception? inner) : WebServicesRequestException(message, inner);

public sealed class WebServicesRequestInvalidResponseException(string message, Exception? inner) : WebServicesRequestException(message, inner);

public sealed class WebServicesRequestInvalidException(Exception? inner)
    : WebServicesRequestException("The request's body is invalid, check the nested exception for details.", inner);

/// <summary>The services have understood a command and refused it.</summary>
public sealed class HttpResponseException(Type responseType, string message) : Exception($"[{responseType.Name}] {message}")
{
    public Type ResponseType { get; } = responseType;
}
