/*
 * Checks the entity store beneath the databases: lookups by guid and name, ownership of
 * components, removal, unloading and the trip through the server's text format. Tests mostly work
 * on _curves, which Loaded has added to a content and AddCurve fills with entities that carry one
 * int curve. An entity's name serves as the id of its curve.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

public class EcsDatabaseTests
{
    private readonly CurvesDatabase _curves = Loaded(new CurvesDatabase());

    [Fact]
    public void Survives_the_road_through_the_server_text()
    {
        AddCurve(_curves, "growth", 1, 2, 3);
        _curves.PrepareForExport(isReleaseExport: true);

        var text = string.Concat(SerializationUtils.SerializedToTruncatedServerBinary(_curves, compress: true));
        // The text is read into a second database, so the checks below can't be answered from the
        // objects that were written.
        var read = Loaded(SerializationUtils.DeserializedFromServerBinary<CurvesDatabase>(text));

        Assert.Equal([1, 2, 3], read.GetIntCurveById("growth")!.Curve);
        // Ids are looked up per component type: "growth" exists as an int curve only.
        Assert.Null(read.GetDoubleCurveById("growth"));
        Assert.Equal("growth", read.GetEntity(read.GetIntCurveById("growth"))!.Name);
    }

    [Fact]
    public void The_first_of_equal_guids_and_names_counts()
    {
        var first = new Entity { Guid = "a", Name = "same" };
        // The second entity repeats the guid and the third the name; both lookups must still give
        // the first. Names are case-sensitive, so "Same" finds nothing.
        var database = Loaded(new TablesDatabase { Entities = [first, new Entity { Guid = "a" }, new Entity { Guid = "b", Name = "same" }] });

        Assert.Same(first, database.GetEntity("a"));
        Assert.Same(first, database.GetEntityByName("same"));
        Assert.Null(database.GetEntityByName("Same"));
    }

    [Fact]
    public void An_entity_gives_only_its_own_components()
    {
        var one = AddCurve(_curves, "one", 1);
        var other = AddCurve(_curves, "other", 2);
        var guid = one.GetComponent<IntCurveData>()!.Guid;

        Assert.NotNull(one.GetComponent(guid));
        // The guid does exist in the shared table, and "other" has an int curve too, so null here
        // proves that the owner is checked.
        Assert.Null(other.GetComponent(guid));
        Assert.Null(other.GetComponent<IntCurveData>(guid));
        Assert.Null(other.GetComponent<DoubleCurveData>());
    }

    [Fact]
    public void Removing_an_entity_takes_its_components_along()
    {
        var entity = AddCurve(_curves, "gone", 1);

        Assert.True(_curves.RemoveEntity(entity.Guid));
        // Removing it again reports false instead of throwing.
        Assert.False(_curves.RemoveEntity(entity.Guid));
        Assert.Empty(_curves.GetTable<IntCurveData>());
        Assert.Null(_curves.GetIntCurve(entity.Guid));
    }

    [Fact]
    public void Synchronising_keeps_each_named_component_once()
    {
        var curve = AddCurve(_curves, "kept", 1).GetComponent<IntCurveData>()!;
        // The table now holds the curve twice, plus a component that no entity refers to. Syncing
        // must drop the duplicate and the orphan.
        _curves.GetTable<IntCurveData>().AddRange([curve, new IntCurveData { Guid = "orphan" }]);

        _curves.SyncEntities();

        Assert.Equal([curve], _curves.GetTable<IntCurveData>());
    }

    [Fact]
    public void A_guid_is_taken_once()
    {
        _curves.CreateEntity("a");
        Assert.Throws<ArgumentException>(() => _curves.CreateEntity("a"));
        // The refused call must leave no second entity behind.
        Assert.Single(_curves.GetAllEntities());
    }

    [Fact]
    public void Unloading_lets_go_of_everything()
    {
        AddCurve(_curves, "growth", 1);
        _curves.Unload();

        Assert.False(_curves.Loaded);
        // After unloading, lookups answer with null or an empty list instead of an exception.
        Assert.Null(_curves.GetIntCurveById("growth"));
        Assert.Empty(_curves.GetAllEntities());
    }

    [Fact]
    public void Caches_over_two_databases_wait_for_the_second()
    {
        var content = new GameContent();
        var breeding = Loaded(new BreedingDatabase(), content);
        // Pairs need the dragons as well, so asking too early throws. Once both databases share a
        // content, null means that this id has no pairs.
        Assert.Throws<InvalidOperationException>(() => breeding.GetParentsPairs("mossback"));

        Loaded(new DragonDatabase(), content);
        Assert.Null(breeding.GetParentsPairs("mossback"));
    }

    private static Entity AddCurve(CurvesDatabase curves, string name, params int[] values)
    {
        var entity = curves.CreateEntity();
        entity.Name = name;
        entity.AddComponent<IntCurveData>()!.Curve = [.. values];
        return entity;
    }

    /// <summary>
    /// Without a content the database gets one of its own and meets no other. Tests that need two
    /// databases together must pass the same content to both calls.
    /// </summary>
    private static TDatabase Loaded<TDatabase>(TDatabase database, GameContent? content = null) where TDatabase : EcsDatabase
    {
        (content ?? new GameContent()).Add(database);
        return database;
    }
}
