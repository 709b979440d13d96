using System.Globalization;
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>What every message for a mailbox has. Its reference id lets the server recognise one that comes twice.</summary>
public abstract class InGameMessagesBaseSendRequest<T> : SfcRequest<T>
    where T : SfcResponse
{
    private static int _count = -1;

    protected InGameMessagesBaseSendRequest() => RefId = string.Create(
        CultureInfo.InvariantCulture, $"{CurrentSession.AccountId}-{CurrentSession.ServerTime}-{Interlocked.Increment(ref _count)}");

    [SfcParameter("p")]
    public long Priority { get; set; }

    [SfcParameter("de")]
    public long DateExpires { get; set; }

    [SfcParameter("dd")]
    public long DateDies { get; set; }

    [SfcParameter("c")]
    public GameServerMap? Content { get; set; }

    [SfcParameter("r")]
    public string? RefId { get; set; }

    [SfcParameter("fo", optional: true)]
    public string? Folder { get; set; }
}
