namespace OmbrelNet.Framework;

/// <summary>What a wait on a socket is for, and what ended it.</summary>
[Flags]
public enum SocketEvent : uint
{
    None = 0,

    /// <summary>There is data, or the peer has ended its stream.</summary>
    Read = 1,

    /// <summary>There is room to send, or a connection attempt has ended.</summary>
    Write = 2,

    Error = 4,

    /// <summary>The wait's time ran out first.</summary>
    Timeout = 8,

    All = Read | Write | Error | Timeout,
}
