namespace Kelvar.Data;

/// <summary>Finds the components of one database by their guids.</summary>
public sealed class ComponentManager
{
    // Types keep the order of their first component: the first one that knows a guid answers for it.
    private readonly Dictionary<Type, Dictionary<string, IComponent>> _components = [];

    /// <summary>False when a component of the same type and guid is there already. One without a guid gets a new one.</summary>
    public bool RegisterComponent(IComponent component)
    {
        if (!_components.TryGetValue(component.GetType(), out var ofType))
        {
            _components.Add(component.GetType(), ofType = []);
        }

        if (string.IsNullOrEmpty(component.Guid))
        {
            component.Guid = ComponentFactory.NewGuid();
        }

        return ofType.TryAdd(component.Guid!, component);
    }

    public bool UnregisterComponent(IComponent component) =>
        component.Guid is { } guid && _components.TryGetValue(component.GetType(), out var ofType) && ofType.Remove(guid);

    /// <summary>The component of this guid, whatever its type.</summary>
    public IComponent? GetComponent(string guid)
    {
        foreach (var ofType in _components.Values)
        {
            if (ofType.TryGetValue(guid, out var component))
            {
                return component;
            }
        }

        return null;
    }

    public T? GetComponent<T>(string guid) where T : class, IComponent =>
        _components.TryGetValue(typeof(T), out var ofType) ? ofType.GetValueOrDefault(guid) as T : null;
}
