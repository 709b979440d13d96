using System.Net;
using System.Net.Sockets;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// A socket that talks to itself, so that a thread which waits on sockets can be woken. However often it is rung, one
/// byte lies in it until it is silenced.
/// </summary>
internal sealed class WakeUpSocket : IDisposable
{
    private readonly byte[] _received = new byte[1];
    private int _rung;

    public WakeUpSocket()
    {
        Socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        Socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        Socket.Connect(Socket.LocalEndPoint!);
    }

    public Socket Socket { get; }

    public void Ring()
    {
        if (Interlocked.Exchange(ref _rung, 1) != 0)
        {
            return;
        }

        try
        {
            Socket.Send([1]);
        }
        catch (ObjectDisposedException)
        {
            // The thread has ended: nobody is left to wake.
        }
    }

    public void Silence()
    {
        Socket.Receive(_received);
        Volatile.Write(ref _rung, 0);
    }

    public void Dispose() => Socket.Dispose();
}
