using System.Collections;

namespace Ombrel.Tasks;

/// <summary>Runs a routine and shows its end as asynchronous work.</summary>
public static class EnumeratorToTask
{
    /// <param name="starter">Starts a routine on its runner.</param>
    /// <param name="routine">Fills <paramref name="result"/> before it ends.</param>
    public static Task<T?> Start<T>(Func<IEnumerator, object?> starter, IEnumerator routine, TaskResult<T>? result)
    {
        ArgumentNullException.ThrowIfNull(starter);
        ArgumentNullException.ThrowIfNull(routine, "enumerator");
        if (routine is TaskEnumerator<T> waiting && waiting.Result == result)
        {
            return waiting.Task!;
        }

        var wrapper = new ResultWrapper<T>(routine, result);
        starter(wrapper);
        return wrapper.Task;
    }

    /// <summary>A routine of two steps: it runs the wrapped one, then completes the work.</summary>
    private abstract class Wrapper<T>(IEnumerator real) : TaskCompletionSource<T?>, IEnumerator, IDisposable
    {
        private uint _state;

        public object? Current => _state == 1 ? real : null;

        public bool MoveNext()
        {
            _state++;
            if (_state == 2)
            {
                Complete();
            }

            return _state == 1;
        }

        public void Reset() => throw new NotSupportedException();

        /// <summary>A routine that is stopped half-way must not leave anybody waiting for ever.</summary>
        public void Dispose() => TrySetCanceled();

        protected abstract void Complete();
    }

    private sealed class ResultWrapper<T>(IEnumerator real, TaskResult<T>? result) : Wrapper<T>(real)
    {
        protected override void Complete()
        {
            switch (result?.Error)
            {
                case null:
                    TrySetResult(result is null ? default : result.Result);
                    break;
                case OperationCanceledException:
                    TrySetCanceled();
                    break;
                case var error:
                    TrySetException(error);
                    break;
            }
        }
    }
}
