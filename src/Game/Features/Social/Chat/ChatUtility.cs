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
    public static PlayerInfo? GetSender(ChatMessage message) => message.Content is UserContent text ? PlayerInfo.GetPlayer(text.Sender) : null;

    /// <summary>The sender, or the member of whom the system speaks.</summary>
    public static PlayerInfo? GetSubject(ChatMessage message) => message.Content is GuildMessage news ? PlayerInfo.GetPlayer(news.MemberId) : GetSender(message);

    public static bool IsVisible(ChatMessage message) =>
        GetSender(message) is not { ChatInfo.IsMuted: true } && GetMessageType(message) != MessageType.LoadMore && SocialUtil.AreAgeGatesOff;

    public static MessageType GetMessageType(ChatMessage message) => message.Content switch
    {
        UserContent text => text.Sender == SocialManager.Services.GetAccountId() ? MessageType.Player : MessageType.GuildMember,
        UserJoinedGuild => MessageType.SystemJoinGuild,
        UserLeftGuild => MessageType.SystemLeftGuild,
        UserKickedFromGuild => MessageType.SystemKickGuild,
        GuildLeadershipTransferred => MessageType.SystemNewGuildLeader,
        _ => MessageType.LoadMore,
    };

    public static string GetText(ChatMessage message) => message.Content switch
    {
        UserContent text => text.Text,
        UserJoinedGuild => Tell("global_chat_user_join_guild", message),
        UserLeftGuild => Tell("global_chat_user_left_guild", message),
        UserKickedFromGuild => Tell("global_chat_user_kicked_from_guild", message),
        GuildLeadershipTransferred => Tell("global_chat_new_guild_leader", message),
        _ => "",
    };

    public static string ToElapsedText(DateTimeOffset time) => (SocialManager.Services.GetCurrentNetworkDateTime() - time) switch
    {
        { Days: >= 1 and var days } => Localization.Format(days == 1 ? "global_chat_day_ago" : "global_chat_days_ago", days),
        { Hours: >= 1 and var hours } => Localization.Format(hours == 1 ? "global_chat_hour_ago" : "global_chat_hours_ago", hours),
        { Minutes: >= 1 and var minutes } => Localization.Format(minutes == 1 ? "global_chat_minute_ago" : "global_chat_minutes_ago", minutes),
        _ => Localization.Get("global_chat_now"),
    };

    private static string Tell(string key, ChatMessage message) =>
        Localization.Format(key, GetSubject(message)?.GamerInfo?.Alias is { Length: > 0 } alias ? alias : Localization.Get("global_chat_default_player"));
}
