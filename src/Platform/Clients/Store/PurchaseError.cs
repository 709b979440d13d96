using OmbrelNet.Framework;

namespace OmbrelNet.Store;

/// <summary>Why nothing was bought.</summary>
public enum PurchaseErrorReason : ushort
{
    Unknown = 0,

    /// <summary>The server hasn't answered. It is asked again at the next login.</summary>
    Request = 1,
    PurchasingUnavailable = 2,
    ExistingPurchasePending = 3,
    ProductUnavailable = 4,

    /// <summary>The game could not deliver, and says so itself.</summary>
    Refused = 5,
    UserCancelled = 6,

    /// <summary>The disk has no room to keep the purchase until the server knows of it, so the server wasn't told.</summary>
    NoRoom = 7,
}

/// <summary>A purchase has not gone through.</summary>
public interface IPurchaseError : IError<PurchaseErrorReason>;

/// <inheritdoc cref="IPurchaseError"/>
public sealed class PurchaseError : Error<PurchaseErrorReason>, IPurchaseError
{
    public PurchaseError(PurchaseErrorReason reason, IError? innerError = null)
    {
        Reason = reason;
        InnerError = innerError;
        Message = "The purchase has not gone through.";
    }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 8;

    public override IError? InnerError { get; }
}
