/*
 * Registers the popup texts of errors outside the arena, in three groups: general features,
 * purchases and guilds. As for the arena, each Add call ties a title and a message key to one or
 * more error types, named through the static import of ErrorType. Purchases appear under the
 * purchasing title, while guild errors share the generic one with the features. No type stands in
 * two calls here.
 */
using static Kelvar.Data.ErrorType;

namespace Kelvar;

public sealed partial class ErrorModel
{
    private void AddFeatureErrors()
    {
        // The general type for a failed authentication set-up shows the text about the Facebook
        // login.
        Add(_genericTitle, "global_error_login_facebook", AuthentificationInitialization);
        Add(_genericTitle, "global_error_upsell_resources", UpsellRequiredResources);
        Add(_genericTitle, "global_error_gamerid_too_many_attempts", GamerIdTooManyAttempts);
        Add(_genericTitle, "global_error_gamerid_unsupported_char", GamerIdUnsupportedCharacter);
        // The default text belongs to the plain GamerId type alone; it is not a fallback for the
        // specific GamerId errors around it, which need their own calls.
        Add(_genericTitle, "global_error_gamerid_default", GamerId);
        Add(_genericTitle, "global_error_gamerid_burnt", GamerIdBurnt);
        Add(_genericTitle, "global_error_gamerid_refused", GamerIdRefused);
        Add(_genericTitle, "global_error_gamerid_taken", GamerIdTaken);
        Add(_genericTitle, "global_error_gamerid_timeout", GamerIdTimeout);
        Add(_genericTitle, "global_error_book_of_dragon_invalid_parent", BookOfDragonInvalidParent);
        // Mail is the general claim failure; a mail without rewards has its own type and text.
        Add(_genericTitle, "global_error_mail_claim_fail", Mail);
        Add(_genericTitle, "global_error_mail_claim_fail_rewards", MailNoRewards);
        Add(_genericTitle, "global_error_interstitial_expired", InterstitialExpired);
        Add(_genericTitle, "global_error_gacha_not_available", GachaNotAvailable);
        Add(_genericTitle, "global_error_gacha_not_enough_resources", GachaNotEnoughResources);
    }

    private void AddShopErrors()
    {
        Add(_purchasingTitle, "global_error_iap_product_unavailable", IapProductUnavailable);
        Add(_purchasingTitle, "global_error_iap_apple_denied", IapIosDenied);
        Add(_purchasingTitle, "global_error_iap_google_denied", IapGplayDenied);
        Add(_purchasingTitle, "global_error_iap_transaction_server_error", IapTransactionServerError);
        // Three causes share one text because the result for the player is the same: the store
        // cannot be used.
        Add(_purchasingTitle, "global_error_iap_store_unavailable",
            IapAppNotKnown, IapNoProductsAvailable, IapFailedToInitialize);
        Add(_purchasingTitle, "global_error_iap_denied", IapInitPurchasingUnavailable, IapPurchasingUnavailable);
        Add(_purchasingTitle, "global_error_iap_unknown_error", IapPurchaseUnknown);
        // Reuses the message key of GachaNotEnoughResources, but under the purchasing title, so a
        // change to that text shows in both popups.
        Add(_purchasingTitle, "global_error_gacha_not_enough_resources", ShopNotEnoughRunes);
        Add(_purchasingTitle, "global_error_iap_no_longer", ShopNoSuchOffer);
        Add(_purchasingTitle, "global_error_iap_sold_out", ShopOfferOutOfStock);
    }

    private void AddGuildErrors()
    {
        Add(_genericTitle, "global_guild_error_guild_with_same_name", GuildAliasTaken);
        Add(_genericTitle, "global_guild_error_limit_reached", GuildJoinLimitReached);
        Add(_genericTitle, "global_guild_error_player_already_guilded", UserAlreadyInAnotherGuild);
        Add(_genericTitle, "global_guild_error_guild_not_empty", GuildNotEmpty);
        Add(_genericTitle, "global_guild_error_alias_too_small", GuildAliasTooSmall);
        Add(_genericTitle, "global_guild_error_guild_notfound", GuildAcceptInviteGuildNotFound);
        Add(_genericTitle, "global_guild_error_join_limit", GuildAcceptInviteJoinLimit);
        // A full guild has two texts, depending on the way in: this one for accepting an
        // invitation, the next for accepting a join.
        Add(_genericTitle, "global_guild_error_guild_full", GuildAcceptInviteFull);
        Add(_genericTitle, "global_guild_error_accept_join_guild_full", GuildAcceptJoinGuildFull);
        // All nine failures on the way into the guild's alpha event, timeouts included, read as
        // one connection problem.
        Add(_genericTitle, "global_guild_error_world_alpha_connect",
            GuildAlphaEventGetLoopTokenFailed, GuildAlphaEventLoopJoinFailed, GuildAlphaEventLoopCreateFailed,
            GuildAlphaEventGoToServerFailed, GuildAlphaEventValidationFailed, GuildAlphaEventTimeout,
            GuildAlphaEventValidationTimeout, GuildAlphaEventInitSessionFailed, GuildAlphaEventInitSessionTimeout);
        // Collects errors without a text of their own. Besides guild errors it takes those of
        // draft boxes, the draft meter and reward videos, so a change to this guild text also
        // reaches popups that have nothing to do with guilds. To give one of them its own message,
        // move its type into a new call rather than adding it a second time.
        Add(_genericTitle, "global_guild_error_generic",
            GuildUnknown, Guild, GuildAcceptInviteGuildMaster, GuildAcceptInviteInvitationNotFound, GuildAcceptInviteConcurrent,
            GuildAcceptJoinNotFound, GuildAcceptJoinInternalError, DraftBoxNotExisting, DraftBoxPriceNotAvailable,
            DraftBoxNotEnoughResources, DraftBoxNoRemainingItem, DraftBoxNotRefreshable, DraftBoxRewardTypeInvalid,
            DraftMeterNotReadyToClaim, RewardVideoPlacementNotExisting, RewardVideoPlacementOnCooldown,
            RewardVideoNotEnoughResource, RewardVideoCheatRewardGuidNotValid, VideoRewardNotAvailable);
    }
}
