using System.Net;
using System.Net.Sockets;

namespace Kelvar.Tests;

/// <summary>A port of this machine that no other process is given, also while nobody listens on it.</summary>
internal sealed class ReservedPort : IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    /// <param name="number">Any that is free when it is 0.</param>
    public ReservedPort(int number = 0)
    {
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, number));
        Number = ((IPEndPoint)_socket.LocalEndPoint!).Port;
        if (!OperatingSystem.IsLinux())
        {
            // Elsewhere nobody could listen on it either.
            _socket.Dispose();
        }
    }

    public int Number { get; }

    /// <summary>Two of them in a row, for services that take the next port too.</summary>
    public static (ReservedPort First, ReservedPort Next) Two()
    {
        while (true)
        {
            var first = new ReservedPort();
            try
            {
                return (first, new ReservedPort(first.Number + 1));
            }
            catch (SocketException)
            {
                first.Dispose();
            }
        }
    }

    public void Dispose() => _socket.Dispose();
}
