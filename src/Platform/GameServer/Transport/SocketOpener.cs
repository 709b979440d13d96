/*
 * Resolves a host name to one address and opens a non-blocking TCP socket to an end point.
 * ConnectAsync starts the connect, waits through the socket manager while it is under way, and
 * then reads the outcome from the socket itself. A socket that is returned belongs to the caller,
 * who closes it with Close; one whose connect fails is closed here before the exception goes on.
 * Nothing is kept between calls.
 */
using System.Net;
using System.Net.Sockets;
using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Opens TCP sockets that do not block, and closes them.</summary>
internal static class SocketOpener
{
    /// <summary>The first IPv6 address of the host, else its first IPv4 address. No other one is tried.</summary>
    public static async Task<IPAddress> ResolveAsync(IDnsResolver resolver, string hostname)
    {
        var addresses = (await resolver.ResolveAsync(hostname).ConfigureAwait(false)).AddressList;
        return addresses.FirstOrDefault(address => address.AddressFamily == AddressFamily.InterNetworkV6)
            ?? addresses.FirstOrDefault(address => address.AddressFamily == AddressFamily.InterNetwork)
            ?? throw new InvalidOperationException("No usable addresses.");
    }

    public static async Task<Socket> ConnectAsync(
        ISocketManager manager, TaskScheduler scheduler, IPEndPoint endPoint, TimeSpan? timeout, CancellationToken token)
    {
        token.ThrowIfCancellationRequested();
        var socket = new Socket(endPoint.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { Blocking = false, NoDelay = true };
        try
        {
            if (!TryConnect(socket, endPoint))
            {
                // A connect under way is decided when the socket becomes writable or reports an
                // error, so both are waited for.
                const SocketEvent Decided = SocketEvent.Write | SocketEvent.Error;
                Check(socket, await manager.Select(socket, Decided, timeout, token).ConfigureAwait(scheduler, force: true));
            }

            return socket;
        }
        catch
        {
            // The caller never gets to see this socket, so nobody else could close it.
            Close(socket, forced: true);
            throw;
        }
    }

    /// <summary>Closes the socket. A forced one drops what it has not sent and resets the connection.</summary>
    public static void Close(Socket socket, bool forced)
    {
        try
        {
            if (forced)
            {
                // This must come before Dispose, which carries out the close by the option set
                // here.
                socket.LingerState = new LingerOption(enable: true, seconds: 0);
            }
        }
        catch (SocketException)
        {
            // A connection that the peer has reset cannot linger.
        }

        socket.Dispose();
    }

    private static bool TryConnect(Socket socket, IPEndPoint endPoint)
    {
        try
        {
            socket.Connect(endPoint);
            return true;
        }
        catch (SocketException error) when (error.SocketErrorCode is SocketError.WouldBlock or SocketError.InProgress)
        {
            // The connect has begun and its outcome is still open. Other socket errors are not
            // caught and reach ConnectAsync.
            return false;
        }
    }

    private static void Check(Socket socket, SocketEvent events)
    {
        if (events == SocketEvent.Timeout)
        {
            // A timeout surfaces as the same exception type that an already cancelled token gives
            // at the start of ConnectAsync.
            throw new OperationCanceledException();
        }

        // Being writable does not prove success. The socket's error option holds the result of the
        // connect, and zero means that it went through.
        var error = (int)socket.GetSocketOption(SocketOptionLevel.Socket, SocketOptionName.Error)!;
        if (error != 0 || events.HasFlag(SocketEvent.Error))
        {
            throw new SocketException(error);
        }
    }
}
