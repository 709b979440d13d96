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
}
