using System.Reflection;
using System.Threading.Channels;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.LocalServices.GameServer;

/// <summary>What one client is still to be sent, in order. A client that takes nothing for too long loses its session.</summary>
internal sealed class Outbox
{
    private const int LongestQueue = 1000;

    private readonly Lock _lock = new();
    private readonly Channel<SfcFrame> _frames = Channel.CreateBounded<SfcFrame>(LongestQueue);
    private readonly Queue<SfcServerEvent> _heldEvents = new();
    private bool _isHolding;

    /// <summary>Sends an event, or keeps it while a command is being answered: the reply comes first.</summary>
    public void Push(SfcServerEvent serverEvent)
    {
        lock (_lock)
        {
            if (_isHolding)
            {
                _heldEvents.Enqueue(serverEvent);
            }
            else
            {
                Send(serverEvent, serverEvent.GetType().GetCustomAttribute<SfcServerEventAttribute>()!.Id);
            }
        }
    }

    /// <summary>Keeps events back until <see cref="Release"/>.</summary>
    public void Hold()
    {
        lock (_lock)
        {
            _isHolding = true;
        }
    }

    public void Release()
    {
        lock (_lock)
        {
            _isHolding = false;
            while (_heldEvents.TryDequeue(out var serverEvent))
            {
                Push(serverEvent);
            }
        }
    }

    public void Send(object record, string command) => Send(new Packet(new Command(record) { Name = command }));

    /// <summary>A message that cannot be written fails here, and nothing of it is sent.</summary>
    public void Send(Packet packet)
    {
        if (!_frames.Writer.TryWrite(new SfcFrame(packet, enumToLower: false)))
        {
            Close();
        }
    }

    /// <summary>Ends the session once all is sent that is here now.</summary>
    public void Close() => _frames.Writer.TryComplete();

    /// <summary>Sends until the session is closed.</summary>
    public async Task WriteToAsync(IConnection connection)
    {
        await foreach (var frame in _frames.Reader.ReadAllAsync().ConfigureAwait(false))
        {
            using (frame)
            {
                await frame.WriteToAsync(connection).ConfigureAwait(false);
            }
        }
    }
}
