namespace Ombrel.Tasks;

/// <summary>
/// Base of a stream that does its work asynchronously. Its blocking calls wait for the asynchronous ones, and refuse to
/// where waiting would keep that very work from being done.
/// </summary>
public abstract class AsynchronousStream(SynchronizationContext? deadlockContext, TaskSchedulerEx? deadlockScheduler) : Stream
{
    public override bool CanSeek => false;

    public override long Length => throw new NotSupportedException();

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();

    public override int Read(byte[] buffer, int offset, int count)
    {
        CheckDeadlock();
        return ReadAsync(buffer, offset, count, CancellationToken.None).GetAwaiter().GetResult();
    }

    public override void Write(byte[] buffer, int offset, int count)
    {
        CheckDeadlock();
        WriteAsync(buffer, offset, count, CancellationToken.None).GetAwaiter().GetResult();
    }

    public override void Flush()
    {
        CheckDeadlock();
        FlushAsync(CancellationToken.None).GetAwaiter().GetResult();
    }

    public abstract override Task FlushAsync(CancellationToken cancellationToken);

    public abstract override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken);

    public abstract override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken);

    public override IAsyncResult BeginRead(byte[] buffer, int offset, int count, AsyncCallback? callback, object? state) =>
        TaskToAsyncResult.Begin(ReadAsync(buffer, offset, count, CancellationToken.None), callback, state);

    public override int EndRead(IAsyncResult asyncResult) => TaskToAsyncResult.End<int>(asyncResult);

    public override IAsyncResult BeginWrite(byte[] buffer, int offset, int count, AsyncCallback? callback, object? state) =>
        TaskToAsyncResult.Begin(WriteAsync(buffer, offset, count, CancellationToken.None), callback, state);

    public override void EndWrite(IAsyncResult asyncResult) => TaskToAsyncResult.End(asyncResult);

    /// <summary>Closes what the stream stands on. Nothing by itself.</summary>
    public override ValueTask DisposeAsync() => ValueTask.CompletedTask;

    protected virtual void CheckDeadlock()
    {
        if (deadlockContext is not null && SynchronizationContext.Current == deadlockContext)
        {
            throw new InvalidOperationException("Blocking operation requested on deadlocking context.");
        }

        if (deadlockScheduler?.CheckAccess() == true)
        {
            throw new InvalidOperationException("Blocking operation requested on deadlocking scheduler.");
        }
    }

    /// <summary>Does not wait: whoever disposes may be the one whose thread the closing needs.</summary>
    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            DisposeAsync().AsTask().ContinueWith(
                static task => task.Exception,
                CancellationToken.None,
                TaskContinuationOptions.OnlyOnFaulted,
                TaskScheduler.Default);
        }
    }
}
