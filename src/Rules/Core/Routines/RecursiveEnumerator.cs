using System.Collections;
using Kelvar.Engine;

namespace Zodireru.Toolbox;

/// <summary>
/// Makes one routine of a tree of nested ones: its yields are those of the leaves, and no level of nesting costs a frame.
/// An engine operation that is yielded is waited for frame by frame.
/// </summary>
internal sealed class RecursiveEnumerator(IEnumerator enumerator) : IEnumerator, IDisposable
{
    private static readonly GenericPool<Stack<IEnumerator>> EnumeratorStackPool = new(0);

    private Stack<IEnumerator>? _enumerators;
    private AsyncOperation? _operation;
    private bool _ended;

    public object? Current { get; private set; }

    public bool MoveNext()
    {
        Current = null;
        Open();
        while (!_ended && _operation is null or { IsDone: true })
        {
            _operation = null;
            if (_enumerators!.Count == 0)
            {
                Dispose();
            }
            else if (Step(_enumerators.Peek()))
            {
                return true;
            }
        }

        return !_ended;
    }

    public void Reset() => throw new NotSupportedException();

    /// <summary>Ends the routines that are still open, the innermost first, so that their clean-up runs.</summary>
    public void Dispose()
    {
        _ended = true;
        if (_enumerators is not { } enumerators)
        {
            return;
        }

        _enumerators = null;
        while (enumerators.TryPop(out var open))
        {
            (open as IDisposable)?.Dispose();
        }

        EnumeratorStackPool.Pool(enumerators);
    }

    private void Open()
    {
        if (_enumerators == null && !_ended)
        {
            _enumerators = EnumeratorStackPool.Get();
            _enumerators.Push(enumerator);
        }
    }

    /// <summary>Steps the innermost routine and tells whether it yielded something for the outside.</summary>
    private bool Step(IEnumerator innermost)
    {
        if (!innermost.MoveNext())
        {
            _enumerators?.Pop();
            return false;
        }

        switch (innermost.Current)
        {
            case IEnumerator nested:
                _enumerators?.Push(nested);
                return false;
            case AsyncOperation operation:
                _operation = operation;
                return false;
            default:
                Current = innermost.Current;
                return true;
        }
    }
}
