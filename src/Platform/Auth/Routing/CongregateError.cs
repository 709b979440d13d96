/*
 * Tells why a move to a loop's server has failed, as a value to be returned. The general
 * constructor takes the reason, the text and an exception if there was one. The other builds on it
 * for a failed request: it fixes the reason to Request and nests the request's own error, which
 * InnerError then hands on.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

public enum CongregateErrorReason : ushort
{
    Unknown = 0,
    InvalidLoopToken = 1,
    MissingRequest = 2,
    Request = 3,
    NoLoginServicesAvailable = 4,
    ThirdPartyError = 5,
    ConnectionFailed = 6,
    ConnectionStillPending = 7,
}

/// <summary>Why the player has not got to the server of a loop.</summary>
public interface ICongregateError : IError<CongregateErrorReason>
{
    IRequestError? RequestError { get; }
}

/// <inheritdoc cref="ICongregateError"/>
public sealed class CongregateError : Error<CongregateErrorReason>, ICongregateError
{
    public CongregateError(CongregateErrorReason reason, string message, Exception? cause = null)
    {
        Reason = reason;
        Message = message;
        Exception = cause;
        // An exception gets its trace when it is thrown. This error is returned, so it notes the
        // trace here.
        StackTrace = Environment.StackTrace;
    }

    public CongregateError(IRequestError requestError)
        : this(CongregateErrorReason.Request, "LoopCongregation http request failed, see the nested error for details.") =>
        RequestError = requestError;

    public IRequestError? RequestError { get; }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 13;

    public override IError? InnerError => RequestError;
}
