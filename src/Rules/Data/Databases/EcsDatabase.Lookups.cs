namespace Kelvar.Data;

/// <content>What features ask. A miss is null or an empty list, never an error.</content>
public partial class EcsDatabase
{
    public Entity? GetEntity(string? guid) => string.IsNullOrEmpty(guid) ? null : _entitiesByGuid.GetValueOrDefault(guid);

    /// <summary>The first entity that has this component.</summary>
    public Entity? GetEntity(IComponent? component) =>
        component?.Guid is { } guid ? Entities?.Find(entity => entity.Components?.Contains(guid) ?? false) : null;

    public Entity? GetEntityByName(string? name, bool skipCache = false)
    {
        if (string.IsNullOrEmpty(name))
        {
            return null;
        }

        return !skipCache && _entitiesByName.TryGetValue(name, out var entity)
            ? entity
            : Entities?.Find(candidate => candidate.Name == name);
    }

    public List<Entity> GetAllEntities() => [.. Entities ?? []];

    /// <summary>The component of this guid, if the entity has it.</summary>
    public IComponent? GetComponent(Entity entity, string? guid) =>
        !string.IsNullOrEmpty(guid) && (entity.Components?.Contains(guid) ?? false) ? _componentManager.GetComponent(guid) : null;

    /// <summary>The component of this guid and type, if the entity has it. Without a guid: its first one of the type.</summary>
    public T? GetComponent<T>(Entity entity, string? guid = null) where T : class, IComponent
    {
        if (!string.IsNullOrEmpty(guid))
        {
            return entity.Components?.Contains(guid) ?? false ? _componentManager.GetComponent<T>(guid) : null;
        }

        foreach (var own in entity.Components ?? [])
        {
            if (_componentManager.GetComponent<T>(own) is { } component)
            {
                return component;
            }
        }

        return null;
    }

    public List<IComponent> GetComponents(Entity entity) =>
        [.. (entity.Components ?? []).Select(_componentManager.GetComponent).OfType<IComponent>()];

    public List<T> GetComponents<T>(Entity entity) where T : class, IComponent =>
        [.. (entity.Components ?? []).Select(_componentManager.GetComponent<T>).OfType<T>()];

    /// <summary>The first component of the type in the entity of this name.</summary>
    protected T? FindByName<T>(string? name) where T : class, IComponent => GetEntityByName(name)?.GetComponent<T>();

    /// <summary>The first component of the type in the entity of this guid.</summary>
    protected T? FindByGuid<T>(string? guid) where T : class, IComponent => GetEntity(guid)?.GetComponent<T>();

    /// <summary>The first component of the type of every entity that has one, in the order of the entities.</summary>
    protected IEnumerable<T> FirstOfEach<T>() where T : class, IComponent =>
        (Entities ?? []).Select(entity => entity.GetComponent<T>()).OfType<T>();
}
