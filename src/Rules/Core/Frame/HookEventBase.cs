namespace Zodireru.Toolbox;

/// <summary>
/// An ordered listener list that may change while it is being invoked: such changes wait, in their order, for the end of
/// the invocation.
/// </summary>
public abstract class HookEventBase<TListener> where TListener : Delegate
{
    private readonly List<TListener> _events = [];
    private readonly Queue<(TListener Listener, bool Add)> _eventBuffer = [];
    private bool _invoking;

    /// <summary>The number of listeners.</summary>
    public int Count => _events.Count;

    public void AddAction(TListener action)
    {
        if (_invoking)
        {
            _eventBuffer.Enqueue((action, true));
        }
        else
        {
            _events.Add(action);
        }
    }

    /// <summary>Removes the first equal listener. One that is only waiting to be added is not found.</summary>
    public void RemoveAction(TListener action)
    {
        var index = _events.IndexOf(action);
        if (index < 0)
        {
            return;
        }

        if (_invoking)
        {
            _eventBuffer.Enqueue((action, false));
        }
        else
        {
            _events.RemoveAt(index);
        }
    }

    public void Clear()
    {
        _events.Clear();
        _eventBuffer.Clear();
    }

    private protected int BeginInvoke()
    {
        _invoking = true;
        return _events.Count;
    }

    /// <summary>The listener at a position, or nothing when the list was cleared meanwhile.</summary>
    private protected TListener? At(int index) => index < _events.Count ? _events[index] : null;

    private protected void EndInvoke()
    {
        _invoking = false;
        while (_eventBuffer.TryDequeue(out var change))
        {
            if (change.Add)
            {
                AddAction(change.Listener);
            }
            else
            {
                RemoveAction(change.Listener);
            }
        }
    }
}
