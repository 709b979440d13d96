/*
 * Registers the player texts for failures of connection, login, server status, manifest, disk
 * space and download. An entry ties one ErrorData, made of title key, message key and button key,
 * to the error types that show it. The button differs from entry to entry, so the calls here build
 * the ErrorData themselves. None of these types enters the set of refusals.
 */
using static Kelvar.Data.ErrorType;

namespace Kelvar;

public sealed partial class ErrorModel
{
    /// <summary>
    /// An error type may stand in one entry only, here or in another group: the dictionary's Add
    /// throws on a key that it already holds, and the model could then not be constructed.
    /// </summary>
    private void AddNetworkErrors()
    {
        Add(new ErrorData(_networkErrorTitle, "global_error_bad_connectivity", _errorReconnect),
            LoginInvalid, LoginTimeout, DisconnectionReachability, StatusConnectivity, TaskTimeout);
        Add(new ErrorData(_networkErrorTitle, "global_error_login", _errorRetry),
            LoginRequest, LoginInternal, LoginUnavailable, AuthentificationToken, AuthentificationLogin,
            AddCredentialInvalidService, AddCredentialStatus, AddCredentialAccountSwitch, AddCredentialDisableCredentials,
            AddCredentialRequest, StatusConfiguration, StatusFailed, InitSessionFailed);
        Add(new ErrorData("global_error_game_update_title", "global_error_game_update", "global_error_download_button"),
            LoginOutOfDate, StatusRetired);
        // Both bans show the same message key and differ in their title, so they need an entry
        // each.
        Add(new ErrorData("global_error_temporary_ban_title", "global_error_ban_message", _errorRetry), LoginTemporaryBan);
        Add(new ErrorData("global_error_permanent_ban_title", "global_error_ban_message", _errorRetry), LoginPermanentBan);
        Add(new ErrorData(_errorDisconnected, "global_error_network_message", _errorReconnect),
            DisconnectionManual, DisconnectionThirdParty, DisconnectionSocket, DisconnectionShutdown,
            DisconnectionInternalAccountSwitch, DisconnectionManualAccountSwitch, DisconnectionKick, DisconnectionTimeOut);
        Add(new ErrorData(_errorDisconnected, "global_error_authentification_otherlogin", _errorReconnect), DisconnectionBump);
        Add(new ErrorData("global_error_rebootstrap_title", "global_error_rebootstrap", _errorReconnect),
            DisconnectionOnlineOptionsRebootstrap);
        Add(new ErrorData(_networkErrorTitle, "global_error_login_already_added", _errorAcknowledge), AddCredentialBinding);
        Add(new ErrorData("global_error_maintenance_title", "global_error_maintenance", _errorRetry), StatusOffline);
        Add(new ErrorData(_networkErrorTitle, "global_error_ssl", _errorReconnect), StatusSslException);
        Add(new ErrorData(_networkErrorTitle, "global_error_manifest", _errorRetry),
            ManifestFetchFailed, ManifestParseFailed, ManifestNoAssets, ManifestUnauthorized, ManifestServer);
        // Lack of space while saving and while downloading reads the same to the player.
        Add(new ErrorData("global_error_disk_space_title", "global_error_disk_space", _errorRetry),
            PreferencesInsufficientSpace, DownloadInsufficientSpace);
        Add(new ErrorData(_networkErrorTitle, "global_error_download", _errorRetry), Download);
    }
}
