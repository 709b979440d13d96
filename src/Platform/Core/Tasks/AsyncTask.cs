using System.Collections;
using Ombrel.Support;
using AsyncWork = System.Threading.Tasks.Task;

namespace OmbrelNet.Utilities;

/// <summary>A task whose body is an asynchronous method: it reports a failure by throwing it.</summary>
public abstract class AsyncTask : Task
{
    private const string ThrowInstead = "Throw the exception object instead of setting this directly.";

    private CancellationTokenSource? _cancel;

    /// <summary>Reaches the body through its token. May be called from any thread.</summary>
    public override void Cancel()
    {
        try
        {
            Volatile.Read(ref _cancel)?.Cancel();
        }
        catch (ObjectDisposedException)
        {
            // The run ended between the two looks: there is nothing left to cancel.
        }

        base.Cancel();
    }

    public IEnumerator RunImpl(Func<CancellationToken, AsyncWork>? method)
    {
        using var cancel = new CancellationTokenSource();
        Volatile.Write(ref _cancel, cancel);
        try
        {
            var work = Start(method ?? RunImplAsync, cancel.Token);
            while (!work.IsCompleted)
            {
                yield return null;
            }

            Record(work);
        }
        finally
        {
            Interlocked.CompareExchange(ref _cancel, null, cancel);
        }
    }

    protected override IEnumerator RunImpl() => RunImpl(null);

    protected abstract AsyncWork RunImplAsync(CancellationToken token);

    private static AsyncWork Start(Func<CancellationToken, AsyncWork> method, CancellationToken token)
    {
        try
        {
            return method(token);
        }
        catch (Exception error)
        {
            return AsyncWork.FromException(error);
        }
    }

    private void Record(AsyncWork work)
    {
        var error = work.Exception?.Unwrap();
        if (work.IsCanceled || error is OperationCanceledException)
        {
            base.IsCancelled = true;
        }
        else if (error is not null)
        {
            base.SetError(error);
        }
    }

    // Only the authors of such bodies are led away from these: owners use them as on any task.
    protected new bool IsCancelled
    {
        [Obsolete("Use the cancellation token passed in to RunImplAsync instead of polling this.")]
        get => base.IsCancelled;
        [Obsolete("Throw an OperationCanceledException exception instead of setting this directly.")]
        set => base.IsCancelled = value;
    }

    protected new Exception? Error
    {
        get => base.Error;
        [Obsolete(ThrowInstead)]
        set => base.Error = value;
    }

    [Obsolete(ThrowInstead)]
    protected new void SetError(Exception? error) => base.SetError(error);
}
