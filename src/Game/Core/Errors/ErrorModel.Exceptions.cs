/*
 * Translates exceptions into the ErrorType values for which the rest of the class registers texts.
 * GetErrorTypeForException walks from the outermost exception inwards and asks Recognize about
 * each; Recognize handles single types itself and hands whole families to a method of their own.
 * Null means "not known, look at the cause", and only the end of the chain turns into Unknown.
 * Recognizing a ban also writes the static EndOfBan, so a look-up is not free of side effects.
 */
using System.Net.Sockets;
using Kelvar.Data;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;

namespace Kelvar;

public sealed partial class ErrorModel
{
    /// <summary>The end of the last ban that refused a login; none when it was for ever. It outlives a restart.</summary>
    public static DateTimeOffset? EndOfBan { get; private set; }

    /// <summary>The error that an exception stands for: that of the first known kind among it and its causes.</summary>
    public static ErrorType GetErrorTypeForException(Exception? exception)
    {
        // The outermost known exception wins: a LoginRequestException around a TimeoutException
        // gives LoginRequest, while a plain Exception around it gives TaskTimeout. Of an
        // AggregateException only the first inner exception is followed, because InnerException
        // returns that one. A null argument skips the loop and gives Unknown.
        for (; exception != null; exception = exception.InnerException)
        {
            if (Recognize(exception) is { } errorType)
            {
                return errorType;
            }
        }

        return ErrorType.Unknown;
    }

    /// <summary>
    /// The arms are tried from top to bottom, so a derived type must stand above its base type.
    /// Once a family arm matches, its answer is final for this exception: a null from
    /// RecognizeLogin does not lead on to the arms below, but sends the caller to the inner
    /// exception.
    /// </summary>
    private static ErrorType? Recognize(Exception exception) => exception switch
    {
        LoginException login => RecognizeLogin(login),
        DisconnectionException disconnection => RecognizeDisconnection(disconnection),
        StatusException status => RecognizeStatus(status),
        ManifestException manifest => RecognizeManifest(manifest),
        WebServicesRequestException request => RecognizeWebRequest(request),
        AddCredentialException linking => RecognizeLinking(linking),
        BootstrapException question => RecognizeQuestion(question),
        AuthenticationInitializationException => ErrorType.AuthentificationInitialization,
        AuthenticationLoginException => ErrorType.AuthentificationLogin,
        RequestInvalidException => ErrorType.RequestInvalid,
        RequestInvalidResponseException => ErrorType.RequestInvalidResponse,
        RequestNotConnectedException => ErrorType.RequestNotConnected,
        TaskTimeoutException or HandshakeTimeoutException or TimeoutException => ErrorType.TaskTimeout,
        NetworkException => ErrorType.StatusConnectivity,
        PreferencesInsufficientSpaceException => ErrorType.PreferencesInsufficientSpace,
        PreferencesException => ErrorType.Preferences,
        MissingNonOptionalParameterException => ErrorType.MissingNonOptionalParameter,
        TypeMismatchException => ErrorType.TypeMismatch,
        _ => null,
    };

    /// <summary>
    /// Bans are handled ahead of the switch because they also have to leave their end date behind.
    /// </summary>
    private static ErrorType? RecognizeLogin(LoginException exception)
    {
        if (exception is LoginBannedException ban)
        {
            // Stored before the type is returned, so that whoever gets the error can read the
            // date. A permanent ban overwrites an earlier date with null, and other errors leave
            // the value alone; null can therefore also mean that no ban was seen, and only the
            // ErrorType tells the two apart.
            EndOfBan = ban.BanEnd;
            return ban.BanEnd == null ? ErrorType.LoginPermanentBan : ErrorType.LoginTemporaryBan;
        }

        return exception switch
        {
            LoginOutOfDateException => ErrorType.LoginOutOfDate,
            LoginInvalidException => ErrorType.LoginInvalid,
            LoginRequestException => ErrorType.LoginRequest,
            LoginInternalException => ErrorType.LoginInternal,
            LoginUnavailableException => ErrorType.LoginUnavailable,
            _ => null,
        };
    }

    /// <summary>
    /// The socket arm also takes a disconnection whose direct cause is a SocketException, which
    /// makes the order matter. A DisconnectionTimeOutException with that cause stays
    /// DisconnectionTimeOut, since its arm is above; a DisconnectionShutdownException with that
    /// cause becomes DisconnectionSocket, since its arm is below.
    /// </summary>
    private static ErrorType? RecognizeDisconnection(DisconnectionException exception) => exception switch
    {
        DisconnectionBumpException => ErrorType.DisconnectionBump,
        DisconnectionKickException => ErrorType.DisconnectionKick,
        DisconnectionReachabilityException => ErrorType.DisconnectionReachability,
        DisconnectionTimeOutException => ErrorType.DisconnectionTimeOut,
        DisconnectionThirdPartyException => ErrorType.DisconnectionThirdParty,
        DisconnectionManualException => ErrorType.DisconnectionManual,
        DisconnectionSocketException or { InnerException: SocketException } => ErrorType.DisconnectionSocket,
        DisconnectionShutdownException => ErrorType.DisconnectionShutdown,
        DisconnectionInternalAccountSwitchException => ErrorType.DisconnectionInternalAccountSwitch,
        DisconnectionManualAccountSwitchException => ErrorType.DisconnectionManualAccountSwitch,
        _ => null,
    };

    /// <summary>
    /// An unknown build key is treated like a retired build. StatusConnectivity is also what
    /// Recognize gives for a NetworkException, so that type does not prove that a status check
    /// failed.
    /// </summary>
    private static ErrorType? RecognizeStatus(StatusException exception) => exception switch
    {
        StatusConfigurationException => ErrorType.StatusConfiguration,
        StatusOfflineException => ErrorType.StatusOffline,
        StatusConnectivityException => ErrorType.StatusConnectivity,
        StatusFailedException => ErrorType.StatusFailed,
        StatusRetiredException or StatusUnknownBuildKeyException => ErrorType.StatusRetired,
        StatusSslCertificateException => ErrorType.StatusSslException,
        _ => null,
    };

    /// <summary>
    /// A listed linking failure keeps its own type whatever caused it: a StatusException inside an
    /// AddCredentialStatusException is not examined.
    /// </summary>
    private static ErrorType? RecognizeLinking(AddCredentialException exception) => exception switch
    {
        AddCredentialInvalidServiceException => ErrorType.AddCredentialInvalidService,
        AddCredentialStatusException => ErrorType.AddCredentialStatus,
        AddCredentialAccountSwitchException => ErrorType.AddCredentialAccountSwitch,
        AddCredentialDisableCredentialsException => ErrorType.AddCredentialDisableCredentials,
        AddCredentialRequestException => ErrorType.AddCredentialRequest,
        AddCredentialBindingException => ErrorType.AddCredentialBinding,
        _ => null,
    };

    /// <summary>
    /// Covers the questions of the boot, such as the login method or the terms. A new subtype
    /// without an arm falls back to its cause, and to Unknown if that is not known either.
    /// </summary>
    private static ErrorType? RecognizeQuestion(BootstrapException exception) => exception switch
    {
        BootstrapListenerException => ErrorType.BootstrapListener,
        BootstrapCoppaException => ErrorType.BootstrapCoppa,
        BootstrapLoginMethodException => ErrorType.BootstrapLoginMethod,
        BootstrapTermsOnlineOptionException => ErrorType.BootstrapTermsOnlineOption,
        BootstrapTermsUnchangedException => ErrorType.BootstrapTermsUnchanged,
        _ => null,
    };

    /// <summary>
    /// The cause of a listed failure is lost in the result: ManifestFetchFailedException around a
    /// TimeoutException gives ManifestFetchFailed, not TaskTimeout.
    /// </summary>
    private static ErrorType? RecognizeManifest(ManifestException exception) => exception switch
    {
        ManifestFetchFailedException => ErrorType.ManifestFetchFailed,
        ManifestParseFailedException => ErrorType.ManifestParseFailed,
        ManifestNoAssetsException => ErrorType.ManifestNoAssets,
        ManifestUnauthorizedException => ErrorType.ManifestUnauthorized,
        ManifestServerErrorException => ErrorType.ManifestServer,
        _ => null,
    };

    /// <summary>
    /// An unlisted request failure is judged by its cause, so one around a TimeoutException gives
    /// TaskTimeout.
    /// </summary>
    private static ErrorType? RecognizeWebRequest(WebServicesRequestException exception) => exception switch
    {
        WebServicesRequestInvalidException => ErrorType.WebServicesRequestInvalid,
        WebServicesRequestDisabledException => ErrorType.WebServicesRequestDisabled,
        WebServicesRequestInternalException => ErrorType.WebServicesRequestInternal,
        WebServicesRequestTokenException => ErrorType.WebServicesRequestToken,
        WebServicesRequestFormatException => ErrorType.WebServicesRequestFormat,
        WebServicesRequestOverloadException => ErrorType.WebServicesRequestOverload,
        WebServicesRequestJsonException => ErrorType.WebServicesRequestJson,
        _ => null,
    };
}
