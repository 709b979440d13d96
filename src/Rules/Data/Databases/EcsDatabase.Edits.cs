namespace Kelvar.Data;

/// <content>What the content build changes. The game itself only reads.</content>
public partial class EcsDatabase
{
    public Entity CreateEntity(string? guid = null)
    {
        var entity = new Entity { Guid = guid ?? ComponentFactory.NewGuid(), Owner = this, Tags = [], Components = [] };
        if (!_entitiesByGuid.TryAdd(entity.Guid!, entity))
        {
            throw new ArgumentException($"The content database holds an entity with the guid \"{guid}\" already.");
        }

        (Entities ??= []).Add(entity);
        return entity;
    }

    public T? AddComponent<T>(Entity entity) where T : class, IComponent, new() => AddComponent(entity, ComponentFactory.Get<T>());

    /// <summary>Null when a component of the same type and guid is there already.</summary>
    public T? AddComponent<T>(Entity entity, T component) where T : class, IComponent
    {
        var table = _tables[component.GetType()];
        if (!Register(component))
        {
            return null;
        }

        table.Add(component);
        (entity.Components ??= []).Add(component.Guid!);
        return component;
    }

    public bool RemoveComponent(Entity entity, IComponent? component)
    {
        if (component?.Guid is not { } guid || !(entity.Components?.Remove(guid) ?? false))
        {
            return false;
        }

        _tables.GetValueOrDefault(component.GetType())?.Remove(component);
        return _componentManager.UnregisterComponent(component);
    }

    public bool RemoveComponent(Entity entity, string? guid) => RemoveComponent(entity, GetComponent(entity, guid));

    public bool RemoveComponent<T>(Entity entity) where T : class, IComponent => RemoveComponent(entity, GetComponent<T>(entity));

    public bool RemoveAllComponents(Entity entity) => RemoveEach(entity, GetComponents(entity));

    public bool RemoveAllComponents<T>(Entity entity) where T : class, IComponent => RemoveEach(entity, GetComponents<T>(entity));

    public bool RemoveEntity(string? guid) => RemoveEntity(GetEntity(guid));

    public bool RemoveEntity(Entity? entity)
    {
        if (entity is null || !(Entities?.Remove(entity) ?? false))
        {
            return false;
        }

        _entitiesByGuid.Remove(entity.Guid ?? "");
        _entitiesByName.Remove(entity.Name ?? "");
        RemoveAllComponents(entity);
        return true;
    }

    public bool RemoveEntities(IEnumerable<string> guids) => guids.Count(RemoveEntity) > 0;

    /// <summary>Removes every entity whose guid is not among these.</summary>
    public bool KeepOnly(ICollection<string> guids) => RemoveWhere(entity => !guids.Contains(entity.Guid!));

    /// <summary>The same, but only entities with a component of the type can go.</summary>
    public bool KeepOnly<T>(ICollection<string> guids) where T : class, IComponent =>
        RemoveWhere(entity => entity.GetComponent<T>() is not null && !guids.Contains(entity.Guid!));

    /// <summary>Brings the tables in line with the entities: each component that one of them names stands there once, no other does.</summary>
    public void SyncEntities()
    {
        var named = new HashSet<string>();
        foreach (var component in (Entities ?? []).SelectMany(GetComponents))
        {
            named.Add(component.Guid!);
            if (_tables.TryGetValue(component.GetType(), out var table) && !table.Contains(component))
            {
                table.Add(component);
            }
        }

        foreach (var table in _tables.Values)
        {
            var seen = new HashSet<string>();
            for (var at = table.Count - 1; at >= 0; at--)
            {
                if (((IComponent)table[at]!).Guid is not { } guid || !named.Contains(guid) || !seen.Add(guid))
                {
                    table.RemoveAt(at);
                }
            }
        }
    }

    /// <summary>Takes out empty lists, so that they are not written.</summary>
    public virtual void CleanupBeforeSave()
    {
        foreach (var entity in Entities ?? [])
        {
            entity.Tags = entity.Tags is { Count: > 0 } ? entity.Tags : null;
        }

        ComponentTables?.RemoveEmptyTables();
    }

    /// <summary>Prepares the database for players: enumerations are written in full, tags and empty lists go.</summary>
    public virtual void PrepareForExport(bool isReleaseExport)
    {
        MarkEnumerationsSet();
        CleanupBeforeSave();
        foreach (var entity in Entities ?? [])
        {
            entity.Tags = null;
        }
    }

    private bool RemoveWhere(Predicate<Entity> goes) => GetAllEntities().FindAll(goes).Count(RemoveEntity) > 0;

    private bool RemoveEach(Entity entity, IEnumerable<IComponent> components) =>
        components.Reverse().Count(component => RemoveComponent(entity, component)) > 0;
}
