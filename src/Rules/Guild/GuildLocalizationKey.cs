/*
 * Holds the keys of the texts about guilds, as constants and as two families that CountryName and
 * ReportReason build by putting a code or a number behind a fixed prefix. Nothing here checks that
 * a text exists for a key, so a mistyped value shows up no earlier than its lookup. Constants are
 * compiled into the assemblies that use them, so those must be built again after a value changes.
 * AvailableCountryCodes is split once, when the class is initialised, at \r as well as \n, so that
 * no code carries a line end whichever way the source ends its lines.
 */
namespace Social;

/// <summary>The keys of the texts about guilds, and the countries that have a name among them.</summary>
public static class GuildLocalizationKey
{
    // Buttons.
    public const string SubmitButton = "global_guild_submit_button";
    public const string InviteGuildButton = "global_guild_invite_button";
    public const string CreateButton = "global_guild_create_button";
    /// <summary>
    /// A key of its own beside CreateButton, with edit_create in its value.
    /// </summary>
    public const string CreateConfirmButton = "global_guild_edit_create_button";
    public const string RequestJoinYes = "global_guild_requestjoin_yes_button";
    public const string RequestJoinNo = "global_guild_requestjoin_no_button";

    // Titles and labels.
    public const string ProfileMembersCount = "global_guild_profile_members";
    public const string Locked = "global_guild_locked";
    public const string Maintenance = "global_guild_maintenance";
    /// <summary>
    /// The value says alias, as in ErrorGuildAliasTooSmall, while ErrorTooLong says name; a search
    /// for one word misses the other.
    /// </summary>
    public const string NameTitle = "global_guild_alias_title";
    public const string EditGuildTitle = "global_guild_edit_title";
    public const string InviteExpirationTimer = "global_guild_expiration_timer";
    /// <summary>
    /// Lies outside the global_guild_ keys, so a search by that prefix doesn't find it.
    /// </summary>
    public const string InviteExpirationExpired = "global_messagecenter_expired";
    public const string RequestJoinDescription = "global_guild_requestjoin_description";
    public const string DescriptionModerated = "global_guild_description_moderation";
    public const string KickedFromGuildTitle = "global_guild_kicked_title";
    public const string KickedFromGuildDescription = "global_guild_kicked_description";

    // Errors.
    public const string ErrorTooLong = "global_guild_error_name_too_long";
    public const string ErrorUnsupportedChar = "global_guild_error_unsupported_char";
    public const string ErrorTaken = "global_guild_error_guild_with_same_name";
    public const string ErrorPending = "global_guild_error_pending";
    public const string ErrorTooManyChanges = "global_guild_error_too_many_changes";
    public const string ErrorJoinLimitReached = "global_guild_error_limit_reached";
    public const string ErrorUserAlreadyInAnotherGuild = "global_guild_error_player_already_guilded";
    public const string ErrorGuildNotEmpty = "global_guild_error_guild_not_empty";
    public const string ErrorGuildAliasTooSmall = "global_guild_error_alias_too_small";
    public const string ErrorTagSize = "global_guild_error_tag_size";
    public const string ErrorOutOfSync = "global_guild_error_outofsync";
    /// <summary>
    /// Tells of a success although its value contains "error": it extends the value of
    /// ErrorOutOfSync by _success. The word in a key therefore doesn't prove that something failed.
    /// </summary>
    public const string SyncSuccess = "global_guild_error_outofsync_success";
    public const string SyncFailed = "global_guild_error_outofsync_failed";
    public const string ErrorGeneric = "global_guild_error_generic";
    /// <summary>
    /// Differs from GuildNotFound by a single underscore, notfound against not_found. They are two
    /// keys, so one can't replace the other.
    /// </summary>
    public const string ErrorGuildNotFound = "global_guild_error_guild_notfound";
    /// <summary>
    /// Not to be mixed up with ErrorJoinLimitReached, which ends in limit_reached, or
    /// PlayerLimitReached, which ends in player_limit_reached: three limits, three keys.
    /// </summary>
    public const string ErrorGuildInviteJoinLimit = "global_guild_error_join_limit";
    public const string ErrorGuildInviteFullGuild = "global_guild_error_guild_full";
    public const string ErrorGuildAcceptJoinGuildFull = "global_guild_error_accept_join_guild_full";
    public const string PlayerNotFound = "global_guild_error_player_not_found";
    public const string PlayerLimitReached = "global_guild_error_player_limit_reached";
    public const string GuildNotFound = "global_guild_error_guild_not_found";
    public const string ErrorUnreachable = "global_guild_error_unreachable";
    public const string InvitationAlreadyExists = "global_guild_error_invitation_already_exists";

    // Reports.
    public const string ReportChoose = "global_guild_report_choose";
    public const string ReportReasonName = "global_guild_report_reason_name";
    public const string ReportReasonDescription = "global_guild_report_reason_description";
    public const string ReportReasonNameDescription = "global_guild_report_reason_name_description";
    public const string ReportReasonTitle = "global_guild_report_reason_title";

    // Questions, and what answers them.
    public const string DeleteConfirmationTitle = "global_guild_deleteconfirmation_title";
    public const string DeleteConfirmationContent = "global_guild_deleteconfirmation_content";
    public const string RenameConfirmationTitle = "global_guild_renameconfirmation_title";
    /// <summary>
    /// Ends in _message where the content for deleting ends in _content, so a content key can't be
    /// derived from its title key by one rule.
    /// </summary>
    public const string RenameConfirmationContent = "global_guild_renameconfirmation_message";
    public const string QuitConfirmationTitle = "global_guild_quitconfirmation_title";
    public const string QuitConfirmationContent = "global_guild_quitconfirmation_message";
    /// <summary>
    /// The value says requestjoinsuccess, not requestjoinconfirmation as the pattern of its
    /// neighbours would suggest.
    /// </summary>
    public const string RequestJoinConfirmationTitle = "global_guild_requestjoinsuccess_title";
    public const string RequestJoinConfirmationContent = "global_guild_requestjoinsuccess_message";
    /// <summary>
    /// This key and the next start with guild_, without the global_ that the others have.
    /// </summary>
    public const string AdmissionTitle = "guild_admission_title";
    public const string AdmissionContent = "guild_admission_message";
    public const string KickConfirmationTitle = "global_guild_kickconfirmation_title";
    public const string KickConfirmationContent = "global_guild_kickconfirmation_message";
    public const string PromoteConfirmationTitle = "global_guild_promoteconfirmation_title";
    public const string PromoteConfirmationContent = "global_guild_promoteconfirmation_message";
    public const string InviteConfirmationTitle = "global_guild_inviteconfirmation_title";
    public const string ReportConfirmationTitle = "global_guild_reportconfirmation_title";
    public const string ReportConfirmationContent = "global_guild_reportconfirmation_message";

    public const string DefaultLocation = "global_guild_default_location";
    public const string FallbackName = "global_guild_fallback_name";
    /// <summary>
    /// Goes with ReportReason, which puts the number it is given into the key without comparing it
    /// with this count.
    /// </summary>
    public const int ReportReasonCount = 4;

    /// <summary>Those that a guild may choose, by their numbers in ISO 3166-1.</summary>
    public static IReadOnlyList<string> AvailableCountryCodes { get; } = """
        008 012 024 028 031 032 036 040 044 048 050 051 052 056 060 068 070 072 076 084 090 092 100 112 116 120 124 132 136 144 148 152
        158 170 180 188 191 196 203 204 208 212 214 218 222 233 242 246 250 266 268 270 276 288 300 308 320 328 332 340 344 348 352 356
        360 372 376 380 388 392 398 400 404 410 414 417 418 422 428 430 438 440 442 446 450 454 458 466 470 478 480 484 492 496 498 500
        504 508 512 516 524 528 554 558 562 566 578 583 585 586 591 598 600 604 608 616 620 624 634 642 643 646 660 662 678 682 686 690
        702 703 704 705 710 716 724 740 752 756 762 764 768 780 784 788 792 795 796 800 804 807 818 826 834 840 850 854 858 860 862 887
        894
        """.Split([' ', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// The code goes in as it stands, so its leading zeros matter: "008" gives
    /// global_guild_country_008, while the number 8 turned into text would give
    /// global_guild_country_8, a different key. Codes must therefore stay strings on their way
    /// here.
    /// </summary>
    public static string CountryName(string code) => $"global_guild_country_{code}";

    /// <summary>
    /// For example, 2 gives global_guild_report_reason_category_2.
    /// </summary>
    public static string ReportReason(int category) => $"global_guild_report_reason_category_{category}";
}
