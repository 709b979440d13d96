/*
 * Derives from a message's content whom it concerns, which kind it is, whether it is shown and
 * what it says. Nothing is stored here: answers depend on the content, the logged-in account, the
 * players' mute state and the age gates, so they can change for the same message.
 */
using OmbrelNet.Chat;

namespace Social.Chat;

public enum MessageType
{
    Player = 0,
    GuildMember = 1,
    SystemJoinGuild = 2,
    SystemLeftGuild = 3,
    SystemKickGuild = 4,
    SystemNewGuildLeader = 5,

    /// <summary>Also whatever this version cannot show.</summary>
    LoadMore = 6,
}

/// <summary>What a message is to the player.</summary>
public static class ChatUtility
{
    /// <summary>
    /// Null for system news, which has no sender.
    /// </summary>
    public static PlayerInfo? GetSender(ChatMessage message) => message.Content is UserContent text ? PlayerInfo.GetPlayer(text.Sender) : null;

    /// <summary>The sender, or the member of whom the system speaks.</summary>
    public static PlayerInfo? GetSubject(ChatMessage message) => message.Content is GuildMessage news ? PlayerInfo.GetPlayer(news.MemberId) : GetSender(message);

    /// <summary>
    /// System news passes the mute test, since its null sender doesn't match the pattern; a muted
    /// member's joining is therefore still shown.
    /// </summary>
    public static bool IsVisible(ChatMessage message) =>
        GetSender(message) is not { ChatInfo.IsMuted: true } && GetMessageType(message) != MessageType.LoadMore && SocialUtil.AreAgeGatesOff;

    /// <summary>
    /// The player's own messages are told from others only by comparing the sender with the current
    /// account id.
    /// </summary>
    public static MessageType GetMessageType(ChatMessage message) => message.Content switch
    {
        UserContent text => text.Sender == SocialManager.Services.GetAccountId() ? MessageType.Player : MessageType.GuildMember,
        UserJoinedGuild => MessageType.SystemJoinGuild,
        UserLeftGuild => MessageType.SystemLeftGuild,
        UserKickedFromGuild => MessageType.SystemKickGuild,
        GuildLeadershipTransferred => MessageType.SystemNewGuildLeader,
        _ => MessageType.LoadMore,
    };

    /// <summary>
    /// Content of an unlisted kind gives an empty text, matching its type LoadMore, which IsVisible
    /// rejects.
    /// </summary>
    public static string GetText(ChatMessage message) => message.Content switch
    {
        UserContent text => text.Text,
        UserJoinedGuild => Tell(ChatLocalizationKey.SystemMessageUserJoinGuild, message),
        UserLeftGuild => Tell(ChatLocalizationKey.SystemMessageUserLeftGuild, message),
        UserKickedFromGuild => Tell(ChatLocalizationKey.SystemMessageUserKickedFromGuild, message),
        GuildLeadershipTransferred => Tell(ChatLocalizationKey.SystemMessageNewGuildLeader, message),
        _ => "",
    };

    /// <summary>
    /// The length pattern fails for a null subject, missing gamer info, a null alias and an empty
    /// one alike, so one fallback covers them.
    /// </summary>
    private static string Tell(string key, ChatMessage message) =>
        Localization.Format(key, GetSubject(message)?.GamerInfo?.Alias is { Length: > 0 } alias ? alias : Localization.Get(ChatLocalizationKey.SystemMessageDefaultPlayer));
}
