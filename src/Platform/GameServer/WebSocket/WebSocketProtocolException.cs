namespace OmbrelNet.Framework;

/// <summary>The other side, or a message, does not follow the protocol.</summary>
/// <param name="code">The close code that names this kind of failure.</param>
/// <param name="recoverable">Whether the connection can still be used.</param>
public sealed class WebSocketProtocolException(ushort code, bool recoverable, string message, Exception? inner = null) : Exception(message, inner)
{
    internal const ushort ProtocolError = 1002;
    internal const ushort InvalidData = 1007;
    internal const ushort TooBig = 1009;
    internal const ushort TlsFailed = 1015;

    public ushort Code { get; } = code;

    public bool Recoverable { get; } = recoverable;
}
