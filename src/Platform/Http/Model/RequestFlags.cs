namespace OmbrelNet.Framework;

/// <summary>How a request behaves when it cannot go at once.</summary>
[Flags]
public enum RequestFlags
{
    None = 0,
    CancelInsteadOfQueue = 1,
    Critical = 2,
    ConnectedSend = 32,
    DisconnectedRefreshableSend = 64,
    DisconnectedSend = 128,
    ModifyToken = 256,
}

internal static class RequestMarks
{
    /// <summary>What the marks on a request's class say.</summary>
    public static RequestFlags ToFlags(this IEnumerable<Attribute?> marks) => marks.Aggregate(RequestFlags.None, static (flags, mark) => flags | mark switch
    {
        CancelInsteadOfQueueAttribute => RequestFlags.CancelInsteadOfQueue,
        IsCriticalAttribute => RequestFlags.Critical,
        SendWhenDisconnectedRefreshableAttribute => RequestFlags.DisconnectedRefreshableSend,
        SendWhenDisconnectedAttribute => RequestFlags.DisconnectedSend,
        TokenModifierAttribute => RequestFlags.ModifyToken,
        _ => RequestFlags.None,
    });
}
