using System.Net.Sockets;

namespace OmbrelNet.Framework.Implementation;

/// <summary>How an attempt to move bytes went.</summary>
internal enum IoProgress
{
    /// <summary>The socket has to become ready for more.</summary>
    Waiting,
    Done,

    /// <summary>The peer has ended its stream.</summary>
    EndOfStream,
    Failed,
}

/// <summary>A read or write under way, however many steps it takes. Its task ends with the number of bytes moved.</summary>
internal abstract class IoOperation(byte[] buffer, int offset, int count, int required) : TaskCompletionSource<int>
{
    private int _moved;

    /// <summary>Whether trying at once makes sense: an empty operation only asks whether the socket is ready.</summary>
    public bool WantsBytes => count > 0;

    public SocketError Error { get; private set; }

    public IoProgress Advance(Socket socket)
    {
        var left = buffer.AsSpan(offset + _moved, count - _moved);
        var moved = Move(socket, left, out var error);
        if (error != SocketError.Success)
        {
            Error = error;
            return error == SocketError.WouldBlock ? IoProgress.Waiting : IoProgress.Failed;
        }

        _moved += moved;
        if (moved == 0 && left.Length > 0)
        {
            return IoProgress.EndOfStream;
        }

        return _moved >= required ? IoProgress.Done : IoProgress.Waiting;
    }

    /// <summary>Ends the task on the calling thread, together with what waits for it.</summary>
    public void Finish() => TrySetResult(_moved);

    /// <summary>Ends the task with an error, and on another thread: the caller may hold a lock.</summary>
    public void Fail(Exception error) =>
        ThreadPool.UnsafeQueueUserWorkItem(static failed => failed.Operation.TrySetException(failed.Error), (Operation: this, Error: error), false);

    protected abstract int Move(Socket socket, Span<byte> data, out SocketError error);
}

internal sealed class ReadOperation(byte[] buffer, int offset, int count, int required) : IoOperation(buffer, offset, count, required)
{
    protected override int Move(Socket socket, Span<byte> data, out SocketError error) =>
        socket.Receive(data, SocketFlags.None, out error);
}

internal sealed class WriteOperation(byte[] buffer, int offset, int count, int required) : IoOperation(buffer, offset, count, required)
{
    protected override int Move(Socket socket, Span<byte> data, out SocketError error) =>
        socket.Send(data, SocketFlags.None, out error);
}
