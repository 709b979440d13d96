using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.ContentBuilder.Data;

/// <summary>The databases and options while the data files are read into them.</summary>
public sealed class ContentDraft
{
    private readonly Dictionary<Entity, DataNode> _places = [];

    public ContentDraft()
    {
        foreach (var kind in DatabaseKind.All)
        {
            Content.Add(kind.Create());
        }
    }

    public GameContent Content { get; } = new();

    /// <summary>The data files, as far as they are read already.</summary>
    public IReadOnlyList<SourceFile> Files { get; init; } = [];

    /// <summary>The sections of all files, as they are written.</summary>
    public IReadOnlyList<(string Name, DataNode Entries)> Sections { get; set; } = [];

    public OrvaneEnvironmentConfig Environment { get; } = new();

    public AvailabilityConfig Availability { get; } = new();

    /// <summary>The other content; null when it is not there to check against.</summary>
    public Surroundings? Surroundings { get; set; }

    public bool HasText(string key) => Surroundings?.Has(To.Text, key) ?? true;

    /// <summary>The ids of the kinds of live events, by their names.</summary>
    public Dictionary<string, Guid> EventTypes { get; } = [];

    /// <summary>Where each live event stands in the files.</summary>
    public Dictionary<string, DataNode> PlacesOfEvents { get; } = [];

    public Dictionary<string, DataNode> DragonPresets { get; } = [];

    /// <summary>The specialty and range that come with each ability; the second pair is the secondary role.</summary>
    public Dictionary<string, string[][]> RolesOfAbility { get; } = [];

    public Dictionary<string, List<string>> TagsOfAbility { get; } = [];

    /// <summary>
    /// Adds an entity. Its name serves as its guid too, and as that of its first component, so that the files can refer to
    /// everything by name.
    /// </summary>
    public Entity Add<TDatabase>(DataNode place, string name, params IEnumerable<IComponent> components)
        where TDatabase : EcsDatabase<TDatabase>
    {
        var database = Content.Get<TDatabase>();
        if (database.GetEntity(name) is not null)
        {
            throw place.Mistake($"There is already something named \"{name}\" in the database {EcsDatabase<TDatabase>.DatabaseKey}. Rename one of them.");
        }

        var entity = database.CreateEntity(name);
        entity.Name = name;
        foreach (var component in components)
        {
            component.Guid ??= entity.Components!.Count == 0 ? name : $"{name} {component.GetType().Name}";

            // Two components under one guid would both be found wherever one of them is asked for.
            if (entity.Components!.Contains(component.Guid) || database.AddComponent(entity, component) is null)
            {
                throw place.Mistake($"\"{name}\" holds two components with the guid \"{component.Guid}\".");
            }
        }

        _places[entity] = place;
        return entity;
    }

    /// <summary>Where an entity stands in the files.</summary>
    public DataNode PlaceOf(Entity entity) => _places[entity];
}
