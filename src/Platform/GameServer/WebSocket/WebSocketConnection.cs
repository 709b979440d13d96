/*
 * Sends and receives web socket messages over a connection and watches whether the server still
 * answers. Sends and receives have a slot each, so one of either kind can be under way at once,
 * but two of the same kind never mix their frames. What AnswerAsync sends during a receive goes
 * through the send slot like everything else. When the connection is idle a ping goes out, and if
 * the next idle call finds it unanswered the connection is closed by force. The closed flag is set
 * once and never taken back.
 */
using System.Net.Sockets;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework.Implementation;

internal sealed class WebSocketConnection(IConnection connection, WebSocketEvents events) : IWebSocketConnection
{
    private const int LargestFragment = 65_536;

    private readonly OperationSlot _sends = new();
    private readonly OperationSlot _receives = new();
    private readonly WebSocketReader _reader = new(connection);
    /// <summary>
    /// Number of the last ping, counted from 0 and raised before the ping is sent; -1 means none
    /// yet. The field below holds the last number known to be answered.
    /// </summary>
    private int _lastPing = -1;
    private volatile int _answeredPing = -1;
    private int _closed;

    public Task SendTextAsync(string data)
    {
        ArgumentNullException.ThrowIfNull(data);
        // Reported before the send is queued, so the event tells of an attempt and is posted even
        // if the send then fails.
        events.Passed(Direction.Outgoing, new WebSocketText(data));
        return SendAsync(Opcode.Text, EncodingPolyfill.UTF8NoBomThrow.GetBytes(data));
    }

    public Task SendBinaryAsync(byte[] data)
    {
        ArgumentNullException.ThrowIfNull(data);
        events.Passed(Direction.Outgoing, new WebSocketBinary(data));
        return SendAsync(Opcode.Binary, data);
    }

    public Task SendCloseAsync(ushort code, string? reason)
    {
        events.Passed(Direction.Outgoing, new WebSocketClose(code, reason ?? ""));
        // The payload is the code in two bytes, high byte first, then the reason: 1000 gives 3 and
        // 232. A control frame holds 125 bytes, which leaves 123 for the encoded reason.
        return SendAsync(Opcode.Close, [(byte)(code >> 8), (byte)code, .. EncodingPolyfill.UTF8NoBomThrow.GetBytes(reason ?? "")]);
    }

    public Task<WebSocketMessage> ReceiveAsync() => _receives.RunAsync(async () =>
    {
        // Checked when the turn comes and not on entry, since the connection may have been closed
        // while this call waited in the slot.
        ThrowIfClosed();
        var message = await _reader.ReadAsync(AnswerAsync).ConfigureAwait(false);
        events.Passed(Direction.Incoming, message);
        return message;
    });

    public async Task CloseAsync(bool force)
    {
        if (force)
        {
            // A forced close marks and aborts before it waits for the slots, so that the waits
            // below do not depend on the server. A second close of either kind ends in an
            // ObjectDisposedException.
            MarkClosed();
            await AbortAsync().ConfigureAwait(false);
        }

        // Nothing new begins while these are held, and what was under way has come to its end.
        var marker = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        await EndOf(_receives.Take(marker)).ConfigureAwait(false);
        await EndOf(_sends.Take(marker)).ConfigureAwait(false);
        try
        {
            if (!force)
            {
                // Marked only now, so that operations queued before the close still pass
                // ThrowIfClosed and are carried out.
                MarkClosed();
                await connection.CloseAsync(CloseType.Immediate).ConfigureAwait(false);
            }
        }
        finally
        {
            // Operations that queued behind the marker go on from here, find the closed flag set
            // and fail.
            marker.SetResult();
            _sends.Leave(marker);
            _receives.Leave(marker);
        }
    }

    /// <summary>Silence means something only while the connection waits for the server and has nothing to say itself.</summary>
    internal bool CanTimeout(SocketEvent waitedFor) => (waitedFor & (SocketEvent.Read | SocketEvent.Write)) == SocketEvent.Read;

    /// <summary>Called on the connection's thread, which must not wait.</summary>
    internal void OnIdle() => _ = Task.Run(CheckServerAsync);

    /// <summary>
    /// Completes when the work does, however it ended, so a failed operation does not stop the
    /// closing. Reading the exception also marks it as observed.
    /// </summary>
    private static Task EndOf(Task work) => work.ContinueWith(static ended => ended.Exception, TaskScheduler.Default);

    /// <summary>Asks whether the server is there, and gives it up when it has not answered the last time.</summary>
    private async Task CheckServerAsync()
    {
        if (Volatile.Read(ref _closed) != 0)
        {
            return;
        }

        // The first idle call compares 0 with -1, a difference of 1, and pings. Without an answer
        // the next one gets 1 and -1, a difference of 2, and aborts; with an answer it gets 1 and
        // 0 and pings again.
        var isAnswered = Interlocked.Increment(ref _lastPing) - _answeredPing < 2;
        if (!isAnswered || !await TryPingAsync().ConfigureAwait(false))
        {
            await AbortAsync().ConfigureAwait(false);
        }
    }

    private async Task<bool> TryPingAsync()
    {
        try
        {
            await SendAsync(Opcode.Ping, []).ConfigureAwait(false);
            return true;
        }
        catch (Exception error)
        {
            // After a recoverable protocol error the connection still counts as alive; any other
            // failure makes the caller abort.
            return error is WebSocketProtocolException { Recoverable: true };
        }
    }

    private async Task AbortAsync()
    {
        try
        {
            await connection.CloseAsync(CloseType.Forced).ConfigureAwait(false);
        }
        catch (SocketException)
        {
            // It has ended by itself.
        }
    }

    /// <summary>Takes care of what the server wants to know between its messages.</summary>
    private Task AnswerAsync(WebSocketFrame frame)
    {
        if (frame.Opcode == Opcode.Ping)
        {
            // The pong returns the ping's own payload. It waits behind a send under way, which
            // holds the slot until its last fragment is written.
            return SendAsync(Opcode.Pong, frame.Payload);
        }

        // The payload is not compared: one answer settles every ping numbered so far.
        _answeredPing = Volatile.Read(ref _lastPing);
        return Task.CompletedTask;
    }

    private Task SendAsync(Opcode opcode, byte[] data) => _sends.RunAsync(async () =>
    {
        ThrowIfClosed();
        // Control frames must not be split, and empty data still needs one frame, which chunking
        // would not give. A text of 150,000 bytes goes out as 65,536, 65,536 and 18,928: the first
        // frame carries Text, the others Continuation, and only the last is final.
        var isWhole = opcode >= Opcode.Close || data.Length <= LargestFragment;
        var fragments = isWhole ? [data] : data.Chunk(LargestFragment).ToArray();
        for (var index = 0; index < fragments.Length; index++)
        {
            var isLast = index == fragments.Length - 1;
            await new WebSocketFrame(isLast, index == 0 ? opcode : Opcode.Continuation, fragments[index]).WriteAsync(connection).ConfigureAwait(false);
        }

        // The slot wants a result; this one carries no meaning.
        return true;
    });

    private void ThrowIfClosed() => ObjectDisposedException.ThrowIf(Volatile.Read(ref _closed) != 0, typeof(IWebSocketConnection));

    private void MarkClosed() => ObjectDisposedException.ThrowIf(Interlocked.Exchange(ref _closed, 1) != 0, typeof(IWebSocketConnection));
}
