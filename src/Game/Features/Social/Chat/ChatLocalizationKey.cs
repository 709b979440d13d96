/*
 * Holds the lookup keys by which chat code asks for its localized texts. ChatUtility passes the
 * keys of the guild's system messages to Localization.Format together with a member's name, and
 * reads the default player key when there is no name to show.
 */
namespace Social.Chat;

/// <summary>The keys of the chat's texts that depend on what happens.</summary>
public static class ChatLocalizationKey
{
    public const string ReportButton = "global_chat_report_button";
    public const string OfflineWarning = "global_chat_offline";
    public const string CoppaWarning = "global_chat_coppa";
    public const string GuidelinesUrl = "global_chat_guidelines_url";
    public const string ReportSubmitButton = "global_chat_report_submit";

    /// <summary>The number of the reason follows.</summary>
    public const string ReportReason = "global_chat_report_reason_category_";
    public const string MuteButton = "global_chat_mute_button";
    public const string UnmuteButton = "global_chat_unmute_button";
    public const string MutePopupTitle = "global_chat_mute_popup_title";
    public const string MutePopupMessage = "global_chat_mute_popup_message";
    public const string UnmutePopupTitle = "global_chat_unmute_popup_title";
    public const string UnmutePopupMessage = "global_chat_unmute_popup_message";
    /// <summary>
    /// The text of this key, like those of the three guild keys after it, is formatted with one
    /// argument: the name of the member concerned.
    /// </summary>
    public const string SystemMessageUserJoinGuild = "global_chat_user_join_guild";
    public const string SystemMessageUserLeftGuild = "global_chat_user_left_guild";
    public const string SystemMessageUserKickedFromGuild = "global_chat_user_kicked_from_guild";
    public const string SystemMessageNewGuildLeader = "global_chat_new_guild_leader";
    /// <summary>
    /// Takes the place of the name when the member's alias is unknown or empty.
    /// </summary>
    public const string SystemMessageDefaultPlayer = "global_chat_default_player";
    public const string ModeratedMessage = "global_chat_message_moderated";
}
