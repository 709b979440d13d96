using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>Reads what the server has stored about the status of messages.</summary>
internal static class StoredStatuses
{
    /// <summary>The server hears of what was read only when a screen closes, so until then the game knows better.</summary>
    public static MessageStatus StatusOf(this GameServerMap statusMap, string id, MessageStatus known)
    {
        var stored = statusMap.TryGetValue(id, out var value) ? (MessageStatus)DataUtil.UnboxToLong(value) : known;
        return stored is not (MessageStatus.Unset or MessageStatus.Unread) ? stored : known == MessageStatus.Read ? known : MessageStatus.Unread;
    }
}
