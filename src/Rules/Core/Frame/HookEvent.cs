namespace Zodireru.Toolbox;

/// <summary>
/// A listener list for frame events and promise callbacks. A variable of this type starts empty: <c>+=</c> makes the
/// list when the first listener comes, and whoever invokes it checks for its absence.
/// </summary>
public sealed class HookEvent : HookEventBase<Action>
{
    public static HookEvent? operator +(HookEvent? hookEvent, Action? action)
    {
        if (action != null)
        {
            hookEvent ??= new HookEvent();
            hookEvent.AddAction(action);
        }

        return hookEvent;
    }

    public static HookEvent? operator -(HookEvent? hookEvent, Action? action)
    {
        if (action != null)
        {
            hookEvent?.RemoveAction(action);
        }

        return hookEvent;
    }

    /// <summary>Calls the present listeners in order. An error of one of them leaves at once.</summary>
    public void Invoke()
    {
        var count = BeginInvoke();
        for (var i = 0; i < count; i++)
        {
            At(i)?.Invoke();
        }

        EndInvoke();
    }
}

/// <summary>A <see cref="HookEvent"/> whose listeners take an argument.</summary>
public sealed class HookEvent<T0> : HookEventBase<Action<T0>>
{
    public static HookEvent<T0>? operator +(HookEvent<T0>? hookEvent, Action<T0>? action)
    {
        if (action != null)
        {
            hookEvent ??= new HookEvent<T0>();
            hookEvent.AddAction(action);
        }

        return hookEvent;
    }

    public static HookEvent<T0>? operator -(HookEvent<T0>? hookEvent, Action<T0>? action)
    {
        if (action != null)
        {
            hookEvent?.RemoveAction(action);
        }

        return hookEvent;
    }

    public void Invoke(T0 arg0)
    {
        var count = BeginInvoke();
        for (var i = 0; i < count; i++)
        {
            At(i)?.Invoke(arg0);
        }

        EndInvoke();
    }
}
