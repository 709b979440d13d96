using System.Net.Sockets;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>One round of the socket thread: the waits that take part in it and what became of them. Its lists are used again.</summary>
internal sealed class SelectRound(WakeUpSocket wakeUp, TimeProvider clock)
{
    private readonly List<PendingSelect> _active = [];
    private readonly List<PendingSelect> _finished = [];
    private readonly Dictionary<Socket, PendingSelect> _bySocket = new(ReferenceEqualityComparer.Instance);
    private readonly List<Socket> _read = [];
    private readonly List<Socket> _write = [];
    private readonly List<Socket> _error = [];

    /// <summary>The nearest deadline among the waits.</summary>
    public MonotonicTime? Earliest { get; private set; }

    public void Begin()
    {
        Earliest = null;
        _active.Clear();
        _bySocket.Clear();
        _read.Clear();
        _write.Clear();
        _error.Clear();
        _read.Add(wakeUp.Socket);
    }

    /// <summary>Adds a wait to the round, unless it has ended.</summary>
    public bool Take(PendingSelect select)
    {
        if (select.IsOver)
        {
            _finished.Add(select);
            return false;
        }

        select.Ready = SocketEvent.None;
        _active.Add(select);
        _bySocket[select.Socket] = select;
        AddTo(_read, select, SocketEvent.Read);
        AddTo(_write, select, SocketEvent.Write);
        AddTo(_error, select, SocketEvent.Error);
        if (select.Expiration is { } expiration && !(Earliest <= expiration))
        {
            Earliest = expiration;
        }

        return true;
    }

    /// <summary>Ends the waits that were found to be over. Called outside any lock: it runs what waited for them.</summary>
    public void DropFinished()
    {
        foreach (var select in _finished)
        {
            select.Drop();
        }

        _finished.Clear();
    }

    /// <summary>Sleeps until a socket is ready or the thread is woken. A socket closed meanwhile spoils the round.</summary>
    public bool Wait(int microseconds)
    {
        try
        {
            Socket.Select(_read, _write, _error, microseconds);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            return false;
        }

        Mark(_read, SocketEvent.Read);
        Mark(_write, SocketEvent.Write);
        Mark(_error, SocketEvent.Error);
        return true;
    }

    /// <summary>Ends every wait whose socket is ready or whose time is up.</summary>
    public void Complete()
    {
        var now = MonotonicTime.Read(clock);
        foreach (var select in _active)
        {
            if (select.Ready != SocketEvent.None)
            {
                select.TrySetResult(select.Ready);
            }
            else if (select.Expiration <= now)
            {
                select.TrySetResult(SocketEvent.Timeout);
            }
        }
    }

    private static void AddTo(List<Socket> sockets, PendingSelect select, SocketEvent wanted)
    {
        if (select.Events.HasFlag(wanted))
        {
            sockets.Add(select.Socket);
        }
    }

    private void Mark(List<Socket> ready, SocketEvent found)
    {
        foreach (var socket in ready)
        {
            if (socket == wakeUp.Socket)
            {
                wakeUp.Silence();
            }
            else if (_bySocket.TryGetValue(socket, out var select))
            {
                select.Ready |= found;
            }
        }
    }
}
