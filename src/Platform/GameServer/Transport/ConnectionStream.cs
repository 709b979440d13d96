using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

/// <summary>A connection as a stream. Cancelling one of its operations resets the whole connection.</summary>
/// <param name="context">Blocking calls are refused here, because their end needs this very thread.</param>
/// <param name="scheduler">The same for the thread of a scheduler.</param>
/// <param name="close">How disposing the stream closes the connection; without it the connection stays open.</param>
public sealed class ConnectionStream(
    SynchronizationContext? context, TaskSchedulerEx? scheduler, IConnection connection, CloseType? close)
    : AsynchronousStream(context, scheduler)
{
    private IConnection? _connection = connection ?? throw new ArgumentNullException(nameof(connection));

    public CloseType? CloseType { get; set; } = close;

    public override bool CanRead => true;

    public override bool CanWrite => true;

    /// <summary>Resets the connection when the token is cancelled, until the registration is disposed.</summary>
    public static CancellationTokenRegistration RegisterCancellation(IConnection? connection, CancellationToken token) =>
        connection == null ? default : token.UnsafeRegister(Cancel, connection);

    public override Task FlushAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken)
    {
        ValidateBufferArguments(buffer, offset, count);
        return RunAsync(connection => connection.ReadAsync(buffer, offset, count, required: 0), cancellationToken);
    }

    public override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken)
    {
        ValidateBufferArguments(buffer, offset, count);
        return RunAsync(connection => connection.WriteAsync(buffer, offset, count, required: -1), cancellationToken);
    }

    public override ValueTask DisposeAsync()
    {
        var connection = Interlocked.Exchange(ref _connection, null);
        return connection != null && CloseType is { } type ? new ValueTask(connection.CloseAsync(type)) : ValueTask.CompletedTask;
    }

    private static async void Cancel(object? connection)
    {
        try
        {
            await ((IConnection)connection!).CloseAsync(Framework.CloseType.Forced).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // It was closed already, which is all that was wanted.
        }
    }

    private async Task<int> RunAsync(Func<IConnection, Task<int>> operation, CancellationToken token)
    {
        var connection = Volatile.Read(ref _connection);
        ObjectDisposedException.ThrowIf(connection == null, this);
        token.ThrowIfCancellationRequested();
        using (RegisterCancellation(connection, token))
        {
            return await operation(connection).ConfigureAwait(false);
        }
    }
}
