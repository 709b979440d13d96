using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

public enum ThirdPartyAuthenticationErrorReason : ushort
{
    Unknown = 0,
    Canceled = 1,
    NotInitialized = 2,
    Authentication = 3,
    Token = 4,
    Revoke = 5,
}

/// <summary>Why a provider has not signed the player in.</summary>
public interface IThirdPartyAuthenticationError : IError<ThirdPartyAuthenticationErrorReason>;

/// <inheritdoc cref="IThirdPartyAuthenticationError"/>
public sealed class ThirdPartyAuthenticationError : Error<ThirdPartyAuthenticationErrorReason>, IThirdPartyAuthenticationError
{
    public ThirdPartyAuthenticationError(ThirdPartyAuthenticationErrorReason reason, string message)
    {
        Reason = reason;
        Message = message;
        StackTrace = Environment.StackTrace;
    }

    public override (char Code, string Name) Prefix => ErrorPrefixCode.OmbrelNet;

    public override ushort ModuleErrorCode => 10;

    public override IError? InnerError => null;

    /// <summary>None when the sign-in went well.</summary>
    internal static ThirdPartyAuthenticationError? Of(SignInResult result) => result.State switch
    {
        LoginState.Authenticated => null,
        LoginState.Cancelled => new(ThirdPartyAuthenticationErrorReason.Canceled, "The user canceled the authentication process."),
        _ => new(ThirdPartyAuthenticationErrorReason.Authentication, result.Error ?? ""),
    };
}
