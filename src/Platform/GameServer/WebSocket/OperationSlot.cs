namespace OmbrelNet.Framework.Implementation;

/// <summary>Lets operations of one kind run one after another. Those that wait for one that fails fail with it.</summary>
internal sealed class OperationSlot
{
    private TaskCompletionSource? _last;

    public async Task<T> RunAsync<T>(Func<Task<T>> operation)
    {
        var marker = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var previous = Take(marker);
        try
        {
            await previous.ConfigureAwait(false);
            var result = await operation().ConfigureAwait(false);
            marker.SetResult();
            return result;
        }
        catch (Exception error)
        {
            marker.SetException(error);
            _ = marker.Task.Exception;
            throw;
        }
        finally
        {
            Leave(marker);
        }
    }

    /// <summary>Joins the queue and gives the end of the operation before.</summary>
    public Task Take(TaskCompletionSource marker) => Interlocked.Exchange(ref _last, marker)?.Task ?? Task.CompletedTask;

    /// <summary>An operation that comes after the last one begins anew, whatever became of that.</summary>
    public void Leave(TaskCompletionSource marker) => Interlocked.CompareExchange(ref _last, null, marker);
}
