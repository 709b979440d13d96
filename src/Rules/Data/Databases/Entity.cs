/*
 * Holds one entity's data and passes its component operations on to the database in Owner, which
 * resolves them. Components itself holds only strings, so an entity can be read, sorted and listed
 * without an owner, but Owner must be set before the first component call.
 */
namespace Kelvar.Data;

/// <summary>A named thing of a content database. What it is lies in its components.</summary>
[Record]
public partial class Entity : IGuiListable
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Name { get; set; }
    [Field(3), Refers(To.Nothing)] public partial List<string>? Tags { get; set; }
    [Field(4), Refers(To.Nothing)] public partial List<string>? Components { get; set; }

    /// <summary>The tags that mean something to the game or its tools.</summary>
    public static class Tag
    {
        public const string Hidden = "hidden";
        public const string Imported = "imported";
    }

    /// <summary>Orders by name, whatever the letter case; missing entities come last.</summary>
    public static Comparison<Entity?> NameSort { get; } = (left, right) =>
        left is null || right is null
            ? (left is null).CompareTo(right is null)
            : string.Compare(left.Name, right.Name, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Not a numbered field like the four above, so it has to be set in code; while it is null,
    /// every component method throws.
    /// </summary>
    internal EcsDatabase? Owner { get; set; }

    private EcsDatabase Database =>
        Owner ?? throw new InvalidOperationException($"The entity \"{Name}\" belongs to no content database.");

    /// <summary>
    /// An empty name counts as missing: Name "" with Guid "a1" shows "a1", and with neither the
    /// result is "", never null.
    /// </summary>
    public string DisplayName => string.IsNullOrEmpty(Name) ? Guid ?? "" : Name;

    string? IGuiListable.ReadableName => Name;

    string? IGuiListable.UniqueId => Guid;

    /// <summary>
    /// The match is exact, so "Hidden" does not hide; without tags the entity is visible.
    /// </summary>
    public bool IsHidden => Tags?.Contains(Tag.Hidden) ?? false;

    public IComponent? GetComponent(string? guid) => Database.GetComponent(this, guid);

    public T? GetComponent<T>(string? guid = null) where T : class, IComponent => Database.GetComponent<T>(this, guid);

    public List<IComponent> GetComponents() => Database.GetComponents(this);

    public List<T> GetComponents<T>() where T : class, IComponent => Database.GetComponents<T>(this);

    public T? AddComponent<T>() where T : class, IComponent, new() => Database.AddComponent<T>(this);

    /// <summary>
    /// Adds only when the lookup finds nothing, and can still return null when adding does.
    /// </summary>
    public T? GetOrAddComponent<T>() where T : class, IComponent, new() => GetComponent<T>() ?? AddComponent<T>();

    public bool RemoveComponent(IComponent? component) => Database.RemoveComponent(this, component);

    public bool RemoveAllComponents() => Database.RemoveAllComponents(this);
}
