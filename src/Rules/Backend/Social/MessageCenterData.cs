using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar;

/// <summary>What the player did with messages, mails and news.</summary>
public sealed class MessageCenterData
{
    /// <summary>For how long the mail keeps what found no room.</summary>
    public const int DaysOfKeeping = 7;

    /// <summary>How far each message is, by its id.</summary>
    [SfcParameter("messages")] public GameServerMap MessageStatusData { get; set; } = new();

    [SfcParameter("mail_res")] public GameServerMap PendingResourceMailData { get; set; } = new();
    [SfcParameter("mail_ack")] public GameServerMap PendingAcknowledgementMailData { get; set; } = new();

    /// <summary>When an announcement may be shown again.</summary>
    [SfcParameter("repeat_ts")] public GameServerMap RepeatedTimestamps { get; set; } = new();
}
