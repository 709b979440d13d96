/*
 * Reads and writes one socket through a NetworkStream that owns it, so disposing the stream in
 * CloseAsync closes the socket too.
 */
using System.Net.Sockets;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>The server's end of a connection.</summary>
internal sealed class StreamConnection(Socket socket) : IConnection
{
    private readonly NetworkStream _stream = new(socket, ownsSocket: true);

    /// <summary>
    /// Returns once at least the required bytes have come, perhaps more, up to count; a stream that
    /// ends earlier throws an EndOfStreamException.
    /// </summary>
    public async Task<int> ReadAsync(byte[] buffer, int offset, int count, int required) =>
        await _stream.ReadAtLeastAsync(buffer.AsMemory(offset, count), required).ConfigureAwait(false);

    public async Task<int> WriteAsync(byte[] buffer, int offset, int count, int required)
    {
        await _stream.WriteAsync(buffer.AsMemory(offset, count)).ConfigureAwait(false);
        return count;
    }

    public async Task CloseAsync(CloseType type) => await _stream.DisposeAsync().ConfigureAwait(false);
}
