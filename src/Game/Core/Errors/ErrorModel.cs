/*
 * Turns an exception into an ErrorType, and an ErrorType into the texts that the player sees. The
 * static half walks an exception and its causes through the Recognize methods, and on a ban also
 * records when it ends. The instance half is a table that the constructor fills group by group,
 * beside a set of those types that count as refusals. A caller usually goes from
 * GetErrorTypeForException to GetErrorDataForError, and asks IsRefusal, IsServerError or
 * IsFromServer how to treat the result. A type without an entry still gets texts, those of the
 * unknown error.
 */
using System.Net.Sockets;
using System.Text.Json;
using Kelvar.Data;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using Social;
using Zodireru.Mvc;
using static Kelvar.Data.ErrorType;

namespace Kelvar;

/// <summary>Knows what to tell the player about each error.</summary>
public sealed class ErrorModel : IModel
{
    /// <summary>
    /// These constants are localization keys, not texts to show. The three that end in reconnect,
    /// retry and acknowledge name the button, the third argument of ErrorData.
    /// </summary>
    private const string _networkErrorTitle = "global_error_network_title";
    private const string _purchasingTitle = "global_error_iap_title";
    private const string _genericTitle = "global_error_generic_title";
    private const string _arenaTitle = "global_arena_title";
    private const string _errorDisconnected = "global_error_disconnected_title";
    private const string _errorReconnect = "global_error_reconnect";
    private const string _errorRetry = "global_error_retry";
    private const string _errorAcknowledge = "global_error_acknowledge";

    /// <summary>
    /// Kept outside the table, so that a type that nobody registered is answered with it and not
    /// with an exception.
    /// </summary>
    private readonly ErrorData _defaultServerError = new(_genericTitle, "global_error_unknown", _errorAcknowledge);
    /// <summary>
    /// Types registered in one call share a single ErrorData instance.
    /// </summary>
    private readonly Dictionary<ErrorType, ErrorData> _errors = [];

    /// <summary>Those of which the player reads all there is to know.</summary>
    private readonly HashSet<ErrorType> _refusals = [];

    /// <summary>
    /// The groups may run in any order, since none reads what another has added. They must not
    /// overlap, though: a type that two of them register makes Dictionary.Add throw, and the
    /// constructor fails with it.
    /// </summary>
    public ErrorModel()
    {
        AddNetworkErrors();
        AddFeatureErrors();
        AddShopErrors();
        AddGuildErrors();
        AddArenaErrors();
    }

    /// <summary>The texts for an error; those of an unknown error when it has none of its own.</summary>
    public ErrorData GetErrorDataForError(ErrorType errorType) => _errors.GetValueOrDefault(errorType, _defaultServerError);

    /// <summary>Whether it is no fault, but a no with its reason.</summary>
    public bool IsRefusal(ErrorType errorType) => _refusals.Contains(errorType);

    /// <summary>Whether the game server refused the request, so that repeating it would not help.</summary>
    public static bool IsServerError(ErrorType errorType) => errorType > ErrorType.MailNoRewards;

    /// <summary>Whether the server has answered at all. It may only lack the room to keep what was done, and the player can make some.</summary>
    public static bool IsFromServer(ErrorType errorType) => IsServerError(errorType) || errorType == ErrorType.PreferencesInsufficientSpace;

    /// <summary>
    /// Leaves the tables as they are: they depend on no player or session, and only the constructor
    /// fills them. EndOfBan is kept as well.
    /// </summary>
    public void Clear()
    {
    }

    /// <summary>
    /// Registers texts and also marks the types as refusals, which is the only way into that set.
    /// Use Add instead for something that went wrong, so that IsRefusal answers false for it.
    /// </summary>
    private void Refuse(string title, string message, params ErrorType[] errorTypes)
    {
        Add(title, message, errorTypes);
        _refusals.UnionWith(errorTypes);
    }

    /// <summary>
    /// Shorthand for entries whose button merely acknowledges. An entry that offers to retry,
    /// reconnect or download has to build its own ErrorData and call the other overload.
    /// </summary>
    private void Add(string title, string message, params ErrorType[] errorTypes) =>
        Add(new ErrorData(title, message, _errorAcknowledge), errorTypes);

    /// <summary>
    /// The overload that the other registrations end in. With an empty list of types it adds
    /// nothing.
    /// </summary>
    private void Add(ErrorData errorData, params ErrorType[] errorTypes)
    {
        foreach (var errorType in errorTypes)
        {
            // Add, unlike the indexer, throws on a key that is present. A type listed twice thus
            // shows up as soon as the model is constructed, where an assignment would silently
            // replace the earlier texts.
            _errors.Add(errorType, errorData);
        }
    }

    /// <summary>
    /// Nearly all of these are answers of the rules of the arena and therefore refusals. The two
    /// calls to Add are the exceptions: their types show a general text and IsRefusal is false for
    /// them.
    /// </summary>
    private void AddArenaErrors()
    {
        Refuse(_arenaTitle, "global_arena_error_defeat_season_over", ArenaServerBattleLostSeasonOver);
        // ArenaJoinBattleOverLoop reads as a defeat by inactivity, while the similarly named
        // ArenaJoinBattleOver gets the general joining text further down. Take care not to swap
        // them.
        Refuse(_arenaTitle, "global_arena_error_defeat_inactivity", ArenaServerBattleLostInactivity, ArenaJoinBattleOverLoop);
        Refuse(_arenaTitle, "global_arena_error_not_enough_trophies", ArenaCollectNotEnoughTrophies);
        Refuse(_arenaTitle, "global_arena_error_already_collected", ArenaCollectAlreadyClaimed);
        Refuse(_arenaTitle, "global_arena_error_collect_no_reward", ArenaCollectNoReward);
        Refuse(_arenaTitle, "global_arena_error_unavailable", ArenaFeatureUnavailable);
        Refuse(_arenaTitle, "global_arena_error_level", ArenaLevelRequired);
        Add(_arenaTitle, "global_arena_error_join_generic", ArenaJoinBattleOver, ArenaJoinBattleSave);
        Refuse(_arenaTitle, "global_arena_error_join_energy", ArenaJoinBattleNotEnoughEnergy);
        Refuse(_arenaTitle, "global_arena_error_join_season_over", ArenaJoinBattleSeasonOver);
        Refuse(_arenaTitle, "global_arena_error_join_match", ArenaJoinBattleNotMatched);
        Refuse(_arenaTitle, "global_arena_error_no_offensive_battle", ArenaEndBattleNoOffensiveBattle);
        Refuse(_arenaTitle, "global_arena_error_opponent_already_loaded",
            ArenaMatchmakingOpponentAlreadyLoaded, ArenaMatchmakingOpponentAlreadySet);
        // Nine different causes share one message, so the player cannot tell them apart; the
        // ErrorType still can.
        Add(_arenaTitle, "global_arena_error_fail_to_read",
            ArenaMatchmakingOpponentFailToRead, ArenaMatchmakingOpponentExpiredNoOpponent,
            ArenaMatchmakingOpponentExpiredNotExpired, ArenaRequestBotMatchmakingAlreadySet,
            ArenaRequestBotMatchmakingIncorrectAttempt, ArenaMatchmakingOpponentIsSelf, ArenaMatchmakingOpponentInvalidTrophies,
            ArenaMatchmakingOpponentEmptyDefense, ArenaMatchmakingRetryWonAgainstOpponent);
        Refuse(_arenaTitle, "global_arena_error_already_fought", ArenaMatchmakingOpponentAlreadyFought);
        Refuse(_arenaTitle, "global_arena_error_already_rejected", ArenaMatchmakingOpponentAlreadyRejected);
        Refuse(_arenaTitle, "global_arena_error_too_many_rerolls", ArenaMatchmakingRerollTooMany);
        Refuse(_arenaTitle, "global_arena_error_not_enough_runes", ArenaMatchmakingRerollNotEnoughRunes);
        // Three types from rerolls, the leaderboard and revenge share this text. To word one of
        // them differently, take it out of this list before giving it an entry of its own.
        Refuse(_arenaTitle, "global_arena_error_not_matched",
            ArenaMatchmakingRerollNotMatched, ArenaLeaderboardSeasonOver, ArenaMatchmakingRevengeBattleNotFound);
        Refuse(_arenaTitle, "global_arena_error_revenge_too_many", ArenaMatchmakingRevengeTooManyRevenges);
        Refuse(_arenaTitle, "global_arena_error_revenge_expired", ArenaMatchmakingRevengeBattleExpired);
        Refuse(_arenaTitle, "global_arena_error_revenge_already_taken", ArenaMatchmakingRevengeAlreadyTaken);
        Refuse(_arenaTitle, "global_arena_error_retry_max_attemps", ArenaMatchmakingRetryMaxAttempts);
        Refuse(_arenaTitle, "global_arena_error_retry_too_many", ArenaMatchmakingRetryTooManyRetries);
        Refuse(_arenaTitle, "global_arena_error_retry_expired", ArenaMatchmakingRetryBattleExpired);
        Refuse(_arenaTitle, "global_arena_error_retry_opponent_not_found", ArenaMatchmakingRetryOpponentNotFound);
        Refuse(_arenaTitle, "global_arena_error_protection_upsell_not_enough_runes", ArenaProtectionUpsellNotEnoughRunes);
        Refuse(_arenaTitle, "global_arena_error_opponent_protected", ArenaOpponentProtected);
        Refuse(_arenaTitle, "global_arena_error_end_season", ArenaEndSeasonNotOver, ArenaNoSeasonToEnd);
    }

    /// <summary>The end of the last ban that refused a login; none when it was for ever. It outlives a restart.</summary>
    public static DateTimeOffset? EndOfBan { get; private set; }

    /// <summary>The error that an exception stands for: that of the first known kind among it and its causes.</summary>
    public static ErrorType GetErrorTypeForException(Exception? exception)
    {
        for (; exception != null; exception = exception.InnerException)
        {
            // The pattern tests for null and unwraps the value at once. An ErrorType whose number
            // is 0 still counts as recognized.
            if (Recognize(exception) is { } errorType)
            {
                return errorType;
            }
        }

        return ErrorType.Unknown;
    }

    /// <summary>
    /// Judges a single exception without looking at its causes, apart from one case among the
    /// disconnections. Null means that the caller should try the next cause. Arms are tried from
    /// top to bottom and the first match decides: once a family such as LoginException has matched,
    /// its method's null is final for this exception, and no later arm is tried. A derived type
    /// must therefore stand above its base type. A HandshakeTypeInitializationException is kept out
    /// of the handshake arm, so that it is not reported as a socket failure there.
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
        AuthenticationTokenException => ErrorType.AuthentificationToken,
        AuthenticationLoginException => ErrorType.AuthentificationLogin,
        RequestInvalidException => ErrorType.RequestInvalid,
        RequestInvalidResponseException => ErrorType.RequestInvalidResponse,
        RequestNotConnectedException => ErrorType.RequestNotConnected,
        TaskTimeoutException or HandshakeTimeoutException or TimeoutException => ErrorType.TaskTimeout,
        HandshakeException and not HandshakeTypeInitializationException => ErrorType.DisconnectionSocket,
        NetworkException => ErrorType.StatusConnectivity,

        // The answer was cut short on its way, or somebody else has given it, such as the page of a hotel's network.
        JsonException => ErrorType.StatusConnectivity,
        PreferencesInsufficientSpaceException => ErrorType.PreferencesInsufficientSpace,
        PreferencesException => ErrorType.Preferences,
        MissingNonOptionalParameterException => ErrorType.MissingNonOptionalParameter,
        TypeMismatchException => ErrorType.TypeMismatch,
        _ => null,
    };

    /// <summary>
    /// Names a refused login and, for a ban, stores its end on the way. Kinds that are not listed
    /// give null, which sends the search on to their cause.
    /// </summary>
    private static ErrorType? RecognizeLogin(LoginException exception)
    {
        // Taken before the switch because a ban needs its data read, and because one exception
        // type leads to two error types.
        if (exception is LoginBannedException ban)
        {
            // Set before the result is returned, so a caller that receives a ban type can read
            // EndOfBan at once. A permanent ban has no end and writes null, which also wipes the
            // date of an earlier temporary one. Null alone therefore does not tell a permanent ban
            // from no ban at all; the ErrorType does.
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
    /// The socket arm also accepts a disconnection whose direct cause is a SocketException.
    /// Recognize has no arm for a bare SocketException, so an unlisted kind with that cause would
    /// otherwise end as Unknown. The place of the arm matters: a DisconnectionTimeOutException
    /// caused by a SocketException stays a timeout, since its arm comes earlier, but a
    /// DisconnectionShutdownException with the same cause becomes DisconnectionSocket.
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
        DisconnectOnlineOptionsException => ErrorType.DisconnectionOnlineOptionsRebootstrap,
        _ => null,
    };

    /// <summary>
    /// An unknown build key is treated like a retired build, so both show the request to update the
    /// game with its download button. StatusConnectivity is also what Recognize gives for a
    /// NetworkException or a JsonException, so it does not prove that a status check failed.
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
    /// Of these results, AddCredentialBinding has a text of its own, that the login was already
    /// added. The others share the general login text and its retry button.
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
    /// None of these results is registered in the tables, so GetErrorDataForError answers them with
    /// the unknown error. Register them in one of the groups if the player is to read something
    /// more precise.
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
    /// The five results share one entry in AddNetworkErrors. A new kind needs both an arm here and
    /// a place in that entry, or else it shows the unknown error.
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
    /// These results tell callers apart what went wrong, but have no texts in the tables: the
    /// player reads the unknown error for them.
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

    /// <summary>
    /// Mixes refusals and faults, so the choice between Refuse and Add matters line by line. Among
    /// the GamerId types, for example, only the timeout is a fault; the others tell the player what
    /// is wrong with the name or the attempt.
    /// </summary>
    private void AddFeatureErrors()
    {
        Add(_genericTitle, "global_error_login_facebook", AuthentificationInitialization);
        Refuse(_genericTitle, "global_error_upsell_resources", UpsellRequiredResources);
        Refuse(_genericTitle, "global_error_gamerid_too_many_attempts", GamerIdTooManyAttempts);
        Refuse(_genericTitle, "global_error_gamerid_unsupported_char", GamerIdUnsupportedCharacter);
        Refuse(_genericTitle, "global_error_gamerid_default", GamerId);
        Refuse(_genericTitle, "global_error_gamerid_burnt", GamerIdBurnt);
        Refuse(_genericTitle, "global_error_gamerid_refused", GamerIdRefused);
        Refuse(_genericTitle, "global_error_gamerid_taken", GamerIdTaken);
        Add(_genericTitle, "global_error_gamerid_timeout", GamerIdTimeout);
        Refuse(_genericTitle, "global_error_book_of_dragon_invalid_parent", BookOfDragonInvalidParent);
        Add(_genericTitle, "global_error_mail_claim_fail", Mail);
        // A refusal, although IsServerError is false for it: that method compares with a strict
        // greater-than against this very value. The two questions are independent, so do not
        // derive one from the other. Moving MailNoRewards within the enum, or placing a new member
        // before or after it, also changes what IsServerError answers.
        Refuse(_genericTitle, "global_error_mail_claim_fail_rewards", MailNoRewards);
        Refuse(_genericTitle, "global_error_interstitial_expired", InterstitialExpired);
        Refuse(_genericTitle, "global_error_gacha_not_available", GachaNotAvailable);
        Refuse(_genericTitle, "global_error_gacha_not_enough_resources", GachaNotEnoughResources);
    }

    /// <summary>
    /// Separates a store that fails from one that says no. Failures of the transaction, the product
    /// list or the start-up are plain entries; denied purchases, missing offers and lack of runes
    /// are refusals.
    /// </summary>
    private void AddShopErrors()
    {
        Refuse(_purchasingTitle, "global_error_iap_product_unavailable", IapProductUnavailable);
        Refuse(_purchasingTitle, "global_error_iap_apple_denied", IapIosDenied);
        Refuse(_purchasingTitle, "global_error_iap_google_denied", IapGplayDenied);
        Add(_purchasingTitle, "global_error_iap_transaction_server_error", IapTransactionServerError);
        Add(_purchasingTitle, "global_error_iap_store_unavailable",
            IapAppNotKnown, IapNoProductsAvailable, IapFailedToInitialize);
        // Purchasing that is unavailable counts as denied and not as a failing store, even when it
        // is found during initialization. IapFailedToInitialize belongs to the entry above.
        Refuse(_purchasingTitle, "global_error_iap_denied", IapInitPurchasingUnavailable, IapPurchasingUnavailable);
        Add(_purchasingTitle, "global_error_iap_unknown_error", IapPurchaseUnknown);
        // Borrows the message of GachaNotEnoughResources and puts it under the purchasing title,
        // so a change to that text shows in both places.
        Refuse(_purchasingTitle, "global_error_gacha_not_enough_resources", ShopNotEnoughRunes);
        Refuse(_purchasingTitle, "global_error_iap_no_longer", ShopNoSuchOffer);
        Refuse(_purchasingTitle, "global_error_iap_sold_out", ShopOfferOutOfStock);
    }

    /// <summary>
    /// Message keys come partly from GuildLocalizationKey and partly from literals; both end up in
    /// the same ErrorData.
    /// </summary>
    private void AddGuildErrors()
    {
        Refuse(_genericTitle, GuildLocalizationKey.ErrorTaken, GuildAliasTaken);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorJoinLimitReached, GuildJoinLimitReached);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorUserAlreadyInAnotherGuild, UserAlreadyInAnotherGuild);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildNotEmpty, GuildNotEmpty);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildAliasTooSmall, GuildAliasTooSmall);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildNotFound, GuildAcceptInviteGuildNotFound);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildInviteJoinLimit, GuildAcceptInviteJoinLimit);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildInviteFullGuild, GuildAcceptInviteFull);
        Refuse(_genericTitle, GuildLocalizationKey.ErrorGuildAcceptJoinGuildFull, GuildAcceptJoinGuildFull);
        Add(_genericTitle, "global_guild_error_world_alpha_connect",
            GuildAlphaEventGetLoopTokenFailed, GuildAlphaEventLoopJoinFailed, GuildAlphaEventLoopCreateFailed,
            GuildAlphaEventGoToServerFailed, GuildAlphaEventValidationFailed,
            GuildAlphaEventValidationTimeout, GuildAlphaEventInitSessionFailed, GuildAlphaEventInitSessionTimeout);
        // Apart from the two timeouts in the entry above, which mean that connecting failed. This
        // one has its own title and is a refusal.
        Refuse("global_guild_error_world_alpha_expire_title", "global_guild_error_world_alpha_expire", GuildAlphaEventTimeout);
        // Gathers what has no wording of its own, including the draft box and reward video types.
        // They are not marked as refusals, so even DraftBoxNotEnoughResources makes IsRefusal
        // answer false.
        Add(_genericTitle, GuildLocalizationKey.ErrorGeneric,
            GuildUnknown, Guild, GuildAcceptInviteGuildMaster, GuildAcceptInviteInvitationNotFound, GuildAcceptInviteConcurrent,
            GuildAcceptJoinNotFound, GuildAcceptJoinInternalError, DraftBoxNotExisting, DraftBoxPriceNotAvailable,
            DraftBoxNotEnoughResources, DraftBoxNoRemainingItem, DraftBoxNotRefreshable, DraftBoxRewardTypeInvalid,
            DraftMeterNotReadyToClaim, RewardVideoPlacementNotExisting, RewardVideoPlacementOnCooldown,
            RewardVideoNotEnoughResource, RewardVideoCheatRewardGuidNotValid, VideoRewardNotAvailable);
    }

    /// <summary>
    /// Builds each ErrorData in full, because apart from AddCredentialBinding these entries need a
    /// button other than the acknowledging one.
    /// </summary>
    private void AddNetworkErrors()
    {
        // Timeouts of tasks and handshakes arrive here as TaskTimeout, and unreadable JSON as
        // StatusConnectivity. LoginInvalid is here too, so it asks the player to reconnect and not
        // to retry like the other login failures below.
        Add(new ErrorData(_networkErrorTitle, "global_error_bad_connectivity", _errorReconnect),
            LoginInvalid, LoginTimeout, DisconnectionReachability, StatusConnectivity, TaskTimeout);
        Add(new ErrorData(_networkErrorTitle, "global_error_login", _errorRetry),
            LoginRequest, LoginInternal, LoginUnavailable, AuthentificationToken, AuthentificationLogin,
            AddCredentialInvalidService, AddCredentialStatus, AddCredentialAccountSwitch, AddCredentialDisableCredentials,
            AddCredentialRequest, StatusConfiguration, StatusFailed, InitSessionFailed);
        Add(new ErrorData("global_error_game_update_title", "global_error_game_update", "global_error_download_button"),
            LoginOutOfDate, StatusRetired);
        // The ban entries hold fixed keys only. The date of a temporary ban is not part of
        // ErrorData and has to be read from EndOfBan.
        Add(new ErrorData("global_error_temporary_ban_title", "global_error_ban_message", _errorRetry), LoginTemporaryBan);
        Add(new ErrorData("global_error_permanent_ban_title", "global_error_ban_message", _errorRetry), LoginPermanentBan);
        Add(new ErrorData(_errorDisconnected, "global_error_network_message", _errorReconnect),
            DisconnectionManual, DisconnectionThirdParty, DisconnectionSocket, DisconnectionShutdown,
            DisconnectionInternalAccountSwitch, DisconnectionManualAccountSwitch, DisconnectionKick, DisconnectionTimeOut);
        // Kept out of the list above to tell the player about the other login, where the general
        // disconnection text would not.
        Add(new ErrorData(_errorDisconnected, "global_error_authentification_otherlogin", _errorReconnect), DisconnectionBump);
        Add(new ErrorData("global_error_rebootstrap_title", "global_error_rebootstrap", _errorReconnect),
            DisconnectionOnlineOptionsRebootstrap);
        Add(new ErrorData(_networkErrorTitle, "global_error_login_already_added", _errorAcknowledge), AddCredentialBinding);
        Add(new ErrorData("global_error_maintenance_title", "global_error_maintenance", _errorRetry), StatusOffline);
        Add(new ErrorData(_networkErrorTitle, "global_error_ssl", _errorReconnect), StatusSslException);
        Add(new ErrorData(_networkErrorTitle, "global_error_manifest", _errorRetry),
            ManifestFetchFailed, ManifestParseFailed, ManifestNoAssets, ManifestUnauthorized, ManifestServer);
        // PreferencesInsufficientSpace is the one type that IsFromServer accepts by name, besides
        // those that IsServerError covers. The button is retry because the player can free some
        // space first.
        Add(new ErrorData("global_error_disk_space_title", "global_error_disk_space", _errorRetry),
            PreferencesInsufficientSpace, DownloadInsufficientSpace);
        Add(new ErrorData(_networkErrorTitle, "global_error_download", _errorRetry), Download);
    }
}
