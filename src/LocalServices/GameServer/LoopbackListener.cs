using System.Net;
using System.Net.Sockets;
using Kelvar.Engine;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Accepts connections of this machine only, under both of its addresses where it has two.</summary>
internal sealed class LoopbackListener : IDisposable
{
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(100);

    private readonly List<TcpListener> _listeners;
    private volatile bool _isDisposed;

    /// <param name="port">0 for any free one.</param>
    public LoopbackListener(int port)
    {
        _listeners = [Start(IPAddress.Loopback, port)];
        try
        {
            _listeners.Add(Start(IPAddress.IPv6Loopback, Port));
        }
        catch (UserErrorException)
        {
            // Many machines have the one address only, and every client knows it.
        }
    }

    public int Port => ((IPEndPoint)_listeners[0].LocalEndpoint).Port;

    /// <summary>Hands over every client that comes, until the listener is disposed.</summary>
    public Task AcceptAsync(Action<Socket> receive) => Task.WhenAll(_listeners.Select(listener => AcceptAsync(listener, receive)));

    public void Dispose()
    {
        _isDisposed = true;
        _listeners.ForEach(listener => listener.Dispose());
    }

    private static TcpListener Start(IPAddress address, int port)
    {
        var listener = new TcpListener(address, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException error)
        {
            listener.Dispose();
            throw new UserErrorException($"The port {port} cannot be used: {error.Message}. Choose another one.", error);
        }
    }

    private async Task AcceptAsync(TcpListener listener, Action<Socket> receive)
    {
        while (!_isDisposed)
        {
            try
            {
                receive(await listener.AcceptSocketAsync().ConfigureAwait(false));
            }
            catch (Exception error) when (error is SocketException or InvalidOperationException)
            {
                if (!_isDisposed)
                {
                    // The client has left again, or there are too many. The next one must find us all the same.
                    Log.Warning($"A client was not accepted: {error.Message}");
                    await Task.Delay(Pause, TimeProvider.System).ConfigureAwait(false);
                }
            }
        }
    }
}
