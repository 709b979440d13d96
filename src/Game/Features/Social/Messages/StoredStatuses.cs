using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Reads what the server has stored about the status of messages.</summary>
internal static class StoredStatuses
{
    /// <summary>The server hears of what was read only when a screen closes, so until then the game knows better.</summary>
    public static MessageStatus StatusOf(this GameServerMap statusMap, string id, MessageStatus known)
    {
        var stored = statusMap.TryGetValue(id, out var value) ? (MessageStatus)DataUtil.UnboxToLong(value) : known;
        return stored is MessageStatus.Unset or MessageStatus.Unread && known == MessageStatus.Read ? known : stored;
    }

    /// <summary>The same for what is announced to everybody: where nothing is stored of it, the player has not seen it.</summary>
    public static MessageStatus StatusOfNews(this GameServerMap statusMap, string id, MessageStatus known) =>
        statusMap.StatusOf(id, known) is not MessageStatus.Unset and var status ? status : MessageStatus.Unread;
}
