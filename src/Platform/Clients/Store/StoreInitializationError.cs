/*
 * Describes a failed store start as a value that is returned rather than thrown. The constructors
 * for a request error and for an exception go through the one that takes a reason, and then set
 * their own message.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.Store;

/// <summary>Why a store has not started.</summary>
public enum StoreInitializationErrorReason : ushort
{
    Unknown = 0,
    Request = 1,
    PurchasingUnavailable = 2,
    NoProductsAvailable = 3,
    AppNotKnown = 4,
}

/// <summary>The store has not started.</summary>
public interface IStoreInitializationError : IError<StoreInitializationErrorReason>
{
    IRequestError? RequestError { get; }
}

/// <inheritdoc cref="IStoreInitializationError"/>
public sealed class StoreInitializationError : Error<StoreInitializationErrorReason>, IStoreInitializationError
{
    public StoreInitializationError(StoreInitializationErrorReason reason)
    {
        Reason = reason;
        Message = "The store of the platform returned an error.";
        // Taken here because an error that isn't thrown gets no stack trace of its own.
        StackTrace = Environment.StackTrace;
    }

    public StoreInitializationError(IRequestError error)
        : this(StoreInitializationErrorReason.Request) =>
        (RequestError, Message) = (error, "RefreshProducts returned an error, see the nested error for details.");

    /// <summary>
    /// The exception is kept in Exception; InnerError stays null, since it only passes on
    /// RequestError.
    /// </summary>
    public StoreInitializationError(Exception exception)
        : this(StoreInitializationErrorReason.Unknown) => (Exception, Message) = (exception, exception.Message);

    public IRequestError? RequestError { get; }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 7;

    public override IError? InnerError => RequestError;
}
