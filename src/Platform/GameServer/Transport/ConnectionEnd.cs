using System.Net.Sockets;

namespace OmbrelNet.Framework.Implementation;

/// <summary>How far a TCP connection has come towards its end, and why. Its owner's lock guards it.</summary>
internal sealed class ConnectionEnd(Socket socket)
{
    private readonly TaskCompletionSource _closed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private CloseType? _type;
    private Exception? _error;
    private bool _peerEnded;
    private bool _weEnded;
    private bool _isOver;

    /// <summary>Whether the connection is closing, or its peer has ended the stream.</summary>
    public bool HasBegun => _type != null || _peerEnded;

    public bool IsForced => _type == CloseType.Forced;

    /// <summary>What the operations that are still queued fail with.</summary>
    public Exception Reason =>
        _error ?? new SocketException((int)(IsForced ? SocketError.ConnectionReset : SocketError.Shutdown));

    /// <summary>Begins a close. False when the connection is closing or closed already.</summary>
    public bool TryBegin(CloseType type, out Task closed)
    {
        closed = _closed.Task;
        if (_type != null || _isOver)
        {
            return false;
        }

        _type = type;
        return true;
    }

    /// <summary>Ends the connection at once: an error leaves nothing to be sent.</summary>
    public void Fail(Exception error)
    {
        _error ??= error;
        _type = CloseType.Forced;
    }

    public void OnPeerEnded() => _peerEnded = true;

    /// <summary>Why no further read or write may begin; none while it may.</summary>
    public SocketError? Refusal(bool isRead)
    {
        if (isRead ? _peerEnded : _weEnded)
        {
            return SocketError.Shutdown;
        }

        var stillReads = isRead && _type == CloseType.Graceful;
        return (_type == null && !_isOver) || stillReads ? null : SocketError.NotConnected;
    }

    /// <summary>Whether the connection can end now. Unless it is forced, all that is queued goes out before.</summary>
    public bool IsDue(bool hasWrites)
    {
        if (_isOver || !HasBegun)
        {
            return false;
        }

        if (IsForced)
        {
            return true;
        }

        if (hasWrites)
        {
            return false;
        }

        EndOurStream();
        return _peerEnded || _type == CloseType.Immediate;
    }

    public void Complete()
    {
        _isOver = true;
        SocketOpener.Close(socket, IsForced);
        _closed.TrySetResult();
    }

    private void EndOurStream()
    {
        if (_weEnded)
        {
            return;
        }

        _weEnded = true;
        try
        {
            socket.Shutdown(SocketShutdown.Send);
        }
        catch (SocketException)
        {
            // The peer was faster; the close goes on.
        }
    }
}
