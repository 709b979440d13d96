using System.Collections;

namespace Kelvar.Data;

/// <summary>A store of game content: named entities, and their components in typed tables.</summary>
[Record]
public partial class EcsDatabase
{
    private readonly ComponentManager _componentManager = new();
    private readonly Dictionary<string, Entity> _entitiesByGuid = [];
    private readonly Dictionary<string, Entity> _entitiesByName = [];
    private readonly Dictionary<Type, IList> _tables = [];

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

    [Field(1)] public partial List<Entity>? Entities { get; set; }
    [Field(2)] public partial ComponentTables? ComponentTables { get; set; }

    /// <summary>The name under which the database is registered; typed databases have one.</summary>
    public virtual string? Key => null;

    /// <summary>Whether look-ups by name are frequent enough to keep an index for them.</summary>
    public virtual bool KeepEntityNameCache => false;

    /// <summary>Whether the indexes are built and look-ups work.</summary>
    public bool Loaded { get; private set; }

    /// <summary>The content that this database is a part of. Records reach the other databases through it.</summary>
    public GameContent? Content { get; internal set; }

    /// <summary>What was read last, for messages about damaged data.</summary>
    internal string? LastEntry => ComponentTables?.LastComponent?.Guid ?? Entities?.LastOrDefault()?.DisplayName;

    /// <summary>Builds the indexes after reading. Where guids or names stand twice, the first one counts.</summary>
    public void InitializeContents()
    {
        Clear();
        Entities ??= [];
        ComponentTables ??= new ComponentTables();
        foreach (var entity in Entities)
        {
            entity.Tags ??= [];
            entity.Owner = this;
            Index(entity);
        }

        foreach (var (record, components) in ComponentTables.FillTables())
        {
            _tables.Add(record, components);
            foreach (IComponent component in components)
            {
                Register(component);
            }
        }

        Loaded = true;
    }

    /// <summary>Builds what a typed database keeps at hand beyond the indexes. Runs once after them.</summary>
    public virtual void BuildCache()
    {
    }

    /// <summary>Lets go of the content.</summary>
    public void Unload()
    {
        Clear();
        Entities = null;
        ComponentTables = null;
        Loaded = false;
    }

    /// <summary>The table of one type of record.</summary>
    public List<T> GetTable<T>() where T : IComponent => (List<T>?)_tables.GetValueOrDefault(typeof(T)) ?? [];

    private void Clear()
    {
        foreach (var component in _tables.Values.SelectMany(table => table.Cast<IComponent>()))
        {
            _componentManager.UnregisterComponent(component);
        }

        _tables.Clear();
        _entitiesByGuid.Clear();
        _entitiesByName.Clear();
    }

    private void Index(Entity entity)
    {
        if (!string.IsNullOrEmpty(entity.Guid))
        {
            _entitiesByGuid.TryAdd(entity.Guid, entity);
        }

        if (KeepEntityNameCache && !string.IsNullOrEmpty(entity.Name))
        {
            _entitiesByName.TryAdd(entity.Name, entity);
        }
    }

    private bool Register(IComponent component)
    {
        if (component is IContentReader reader)
        {
            reader.Content = Content;
        }

        return _componentManager.RegisterComponent(component);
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

    public Entity? GetEntity(string? guid) => string.IsNullOrEmpty(guid) ? null : _entitiesByGuid.GetValueOrDefault(guid);

    /// <summary>The first entity that has this component.</summary>
    public Entity? GetEntity(IComponent? component) =>
        component?.Guid is { } guid ? Entities?.Find(entity => entity.Components?.Contains(guid) ?? false) : null;

    public List<Entity> GetAllEntities() => [.. Entities ?? []];

    /// <summary>The component of this guid, if the entity has it.</summary>
    public IComponent? GetComponent(Entity entity, string? guid) =>
        !string.IsNullOrEmpty(guid) && (entity.Components?.Contains(guid) ?? false) ? _componentManager.GetComponent(guid) : null;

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
