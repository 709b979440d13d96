namespace OmbrelNet.Framework;

/// <summary>How a connection ends.</summary>
public enum CloseType : uint
{
    /// <summary>Sends what is queued and waits until the peer has ended its stream too.</summary>
    Graceful = 0,

    /// <summary>Sends what is queued and reads no more.</summary>
    Immediate = 1,

    /// <summary>Drops everything and resets the connection.</summary>
    Forced = 2,
}

/// <summary>
/// Bytes to and from a peer. An operation ends when it has moved at least <c>required</c> and at most <c>count</c> bytes;
/// a negative number stands for all that the buffer holds.
/// </summary>
public interface IConnection
{
    Task<int> ReadAsync(byte[] buffer, int offset, int count, int required);

    Task<int> WriteAsync(byte[] buffer, int offset, int count, int required);

    Task CloseAsync(CloseType type);
}
