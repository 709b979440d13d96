namespace Kelvar.Engine;

/// <summary>An operation of a component that a template has tied to an event.</summary>
public sealed record Binding(Component Target, Operation Operation);

/// <summary>
/// What a widget reports. Listeners added by code can be removed together; operations that the template names stay.
/// </summary>
public abstract class WidgetEventBase
{
    private readonly List<Binding> _bindings = [];

    /// <summary>Whether anybody would hear it.</summary>
    public bool HasListeners => _bindings.Count > 0 || HasCodeListeners;

    private protected abstract bool HasCodeListeners { get; }

    private protected abstract Type? Argument { get; }

    /// <summary>Ties an operation of the template to this event.</summary>
    public void Bind(Binding binding)
    {
        if (binding.Operation.Argument is { } wanted && wanted != Argument)
        {
            throw new FormatException($"{binding.Operation.Name} takes a {wanted.Name}, but this event gives {Argument?.Name ?? "nothing"}.");
        }

        _bindings.Add(binding);
    }

    public void CopyAuthored(WidgetEventBase from, Copier copy)
    {
        foreach (var binding in from._bindings)
        {
            _bindings.Add(binding with { Target = Copier.FollowReceiver(binding.Target) });
        }
    }

    private protected void InvokeBindings(object? argument)
    {
        for (var i = 0; i < _bindings.Count; i++)
        {
            _bindings[i].Operation.Call(_bindings[i].Target, argument);
        }
    }
}

/// <summary>An event without a value, such as a click.</summary>
public sealed class WidgetEvent : WidgetEventBase
{
    private Action? _listeners;

    private protected override bool HasCodeListeners => _listeners is not null;

    private protected override Type? Argument => null;

    public void AddListener(Action listener) => _listeners += listener;

    public void RemoveListener(Action listener) => _listeners -= listener;

    public void RemoveAllListeners() => _listeners = null;

    public void Invoke()
    {
        InvokeBindings(null);
        _listeners?.Invoke();
    }
}

/// <summary>An event with the new value.</summary>
public sealed class WidgetEvent<T> : WidgetEventBase
{
    private Action<T>? _listeners;

    private protected override bool HasCodeListeners => _listeners is not null;

    private protected override Type Argument => typeof(T);

    public void AddListener(Action<T> listener) => _listeners += listener;

    public void RemoveListener(Action<T> listener) => _listeners -= listener;

    public void RemoveAllListeners() => _listeners = null;

    public void Invoke(T value)
    {
        InvokeBindings(value);
        _listeners?.Invoke(value);
    }
}
