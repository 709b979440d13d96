using System.Net.Sockets;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// The socket thread: it waits on all sockets at once, ends the waits whose sockets are ready and then runs the work of
/// the socket scheduler.
/// </summary>
[Service(typeof(ISocketManager))]
public sealed class SocketManager : ISocketManager, IDisposable
{
    private const int Forever = -1;

    private readonly Lock _lock = new();
    private readonly List<PendingSelect> _selects = [];
    private readonly SocketScheduler? _scheduler;
    private readonly TimeProvider _clock;
    private readonly WakeUpSocket _wakeUp = new();
    private readonly Alarm _alarm;
    private readonly Thread _thread;
    private volatile bool _exit;

    /// <summary>True while the socket thread is bound to look at the waits again before it sleeps.</summary>
    private volatile bool _looksAgain;

    [Inject]
    public SocketManager(ISocketScheduler scheduler, TimeProvider clock)
    {
        _clock = clock;
        _scheduler = scheduler as SocketScheduler;
        _alarm = new Alarm(clock, _wakeUp.Ring);
        _thread = new Thread(ThreadProc) { Name = "SocketManager", IsBackground = true };
        _thread.Start();
    }

    public Task<SocketEvent> Select(Socket socket, SocketEvent events, TimeSpan? timeout, CancellationToken token)
    {
        ArgumentNullException.ThrowIfNull(socket);
        if (events == SocketEvent.None || events > SocketEvent.All)
        {
            throw new ArgumentOutOfRangeException(nameof(events));
        }

        if (token.IsCancellationRequested)
        {
            return Task.FromCanceled<SocketEvent>(token);
        }

        var expiration = MonotonicTime.Read(_clock) + timeout;
        var select = new PendingSelect(socket, events, expiration, token);
        select.Registration = token.UnsafeRegister(static manager => ((SocketManager)manager!).Notify(), this);
        lock (_lock)
        {
            if (!_exit)
            {
                _selects.Add(select);
                Notify();
                return select.Task;
            }
        }

        select.Drop();
        return select.Task;
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _exit = true;
        }

        _wakeUp.Ring();
        if (Thread.CurrentThread != _thread)
        {
            _thread.Join();
        }
    }

    private void Notify()
    {
        if (!_looksAgain || Thread.CurrentThread != _thread)
        {
            _wakeUp.Ring();
        }
    }

    private void ThreadProc()
    {
        _scheduler?.Register(Notify);
        var round = new SelectRound(_wakeUp, _clock);
        while (!_exit)
        {
            _looksAgain = false;
            TakeSelects(round);
            if (round.Earliest is { } deadline)
            {
                _alarm.Set(deadline);
            }

            var found = round.Wait(Forever);
            _looksAgain = true;
            if (found)
            {
                round.Complete();
            }

            _scheduler?.Drain();
        }

        _scheduler?.Unregister();
        DropAll();
        _alarm.Dispose();
        _wakeUp.Dispose();
    }

    private void TakeSelects(SelectRound round)
    {
        round.Begin();
        lock (_lock)
        {
            for (var index = 0; index < _selects.Count;)
            {
                if (round.Take(_selects[index]))
                {
                    index++;
                }
                else
                {
                    _selects.RemoveAt(index);
                }
            }
        }

        round.DropFinished();
    }

    private void DropAll()
    {
        PendingSelect[] left;
        lock (_lock)
        {
            left = [.. _selects];
            _selects.Clear();
        }

        foreach (var select in left)
        {
            select.Drop();
        }
    }
}
