using System.Net.Security;
using System.Net.Sockets;
using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

/// <summary>A connection whose bytes travel encrypted, to a server whose certificate was checked.</summary>
internal sealed class SecureConnection : IConnection
{
    private readonly AsynchronousMutex _reading = new();
    private readonly AsynchronousMutex _writing = new();
    private readonly TaskCompletionSource _receivedEof = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly SocketConnection _connection;
    private readonly SslStream _stream;
    private volatile bool _readEnded;
    private volatile bool _writeEnded;
    private int _closed;

    private SecureConnection(SocketConnection connection, SslStream stream)
    {
        _connection = connection;
        _stream = stream;
    }

    /// <summary>Secures a fresh connection. It belongs to the result, or is closed when the server cannot be trusted.</summary>
    /// <param name="callback">Judges the certificate in place of the system's own rules.</param>
    public static async Task<IConnection> AuthenticateAsync(
        SocketConnection connection,
        string hostname,
        ConnectionIdleHandler? idle,
        RemoteCertificateValidationCallback? callback,
        CancellationToken token)
    {
        var stream = new SslStream(new ConnectionStream(null, null, connection, close: null), leaveInnerStreamOpen: false, callback);
        try
        {
            using (ConnectionStream.RegisterCancellation(connection, token))
            {
                await stream.AuthenticateAsClientAsync(hostname).ConfigureAwait(false);
            }

            connection.WatchIdle(idle);
            return new SecureConnection(connection, stream);
        }
        catch (Exception error)
        {
            await stream.DisposeAsync().ConfigureAwait(false);
            await CloseQuietlyAsync(connection).ConfigureAwait(false);
            if (token.IsCancellationRequested)
            {
                throw new OperationCanceledException(null, error, token);
            }

            throw;
        }
    }

    public async Task<int> ReadAsync(byte[] buffer, int offset, int count, int required)
    {
        (count, required) = BufferRange.Check(buffer, offset, count, required);
        await _reading.AcquireAsync().ConfigureAwait(false);
        try
        {
            return await ReadLockedAsync(buffer.AsMemory(offset, count), required).ConfigureAwait(false);
        }
        finally
        {
            _reading.Release();
        }
    }

    public async Task<int> WriteAsync(byte[] buffer, int offset, int count, int required)
    {
        (count, _) = BufferRange.Check(buffer, offset, count, required);
        await _writing.AcquireAsync().ConfigureAwait(false);
        try
        {
            ThrowIf(_writeEnded, SocketError.Shutdown);
            await _stream.WriteAsync(buffer.AsMemory(offset, count)).ConfigureAwait(false);
            return count;
        }
        catch (Exception error) when (IsShutdownError(error))
        {
            _writeEnded = true;
            throw;
        }
        finally
        {
            _writing.Release();
        }
    }

    public Task CloseAsync(CloseType type)
    {
        ThrowIf(Interlocked.Exchange(ref _closed, 1) != 0, SocketError.NotConnected);
        _connection.WatchIdle(null);
        return CloseOnceAsync(type);
    }

    private static bool IsShutdownError(Exception? error) =>
        error is SocketException { SocketErrorCode: SocketError.Shutdown } || (error != null && IsShutdownError(error.InnerException));

    private static void ThrowIf(bool refused, SocketError error)
    {
        if (refused)
        {
            throw new SocketException((int)error);
        }
    }

    private static async Task CloseQuietlyAsync(SocketConnection connection)
    {
        try
        {
            await connection.CloseAsync(CloseType.Immediate).ConfigureAwait(false);
        }
        catch (SocketException)
        {
            // It has ended by itself.
        }
    }

    private async Task<int> ReadLockedAsync(Memory<byte> buffer, int required)
    {
        ThrowIf(_readEnded, SocketError.Shutdown);
        var done = 0;
        try
        {
            do
            {
                var read = await _stream.ReadAsync(buffer[done..]).ConfigureAwait(false);
                ThrowIf(read == 0 && buffer.Length > 0, SocketError.Shutdown);
                done += read;
            }
            while (done < required);
            return done;
        }
        catch (Exception error) when (IsShutdownError(error))
        {
            _readEnded = true;
            _receivedEof.TrySetResult();
            throw;
        }
    }

    private async Task CloseOnceAsync(CloseType type)
    {
        // A forced close comes first: it ends the operations that the locks below wait for.
        var closing = type == CloseType.Forced ? _connection.CloseAsync(type) : null;
        await EndAsync(_writing, () => _writeEnded = true).ConfigureAwait(false);
        if (closing == null)
        {
            type = await TrySayGoodbyeAsync().ConfigureAwait(false) ? type : CloseType.Forced;
            closing = _connection.CloseAsync(type);
        }

        if (type == CloseType.Graceful)
        {
            await _receivedEof.Task.ConfigureAwait(false);
        }

        await EndAsync(_reading, () => _readEnded = true).ConfigureAwait(false);
        await _stream.DisposeAsync().ConfigureAwait(false);
        await closing.ConfigureAwait(false);
    }

    private async Task<bool> TrySayGoodbyeAsync()
    {
        try
        {
            await _stream.ShutdownAsync().ConfigureAwait(false);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    private static async Task EndAsync(AsynchronousMutex direction, Action end)
    {
        await direction.AcquireAsync().ConfigureAwait(false);
        end();
        direction.Release();
    }
}
