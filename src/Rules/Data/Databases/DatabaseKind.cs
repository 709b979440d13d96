namespace Kelvar.Data;

/// <summary>What there is to know about a typed database before it is loaded.</summary>
public abstract record DatabaseKind(string Key, string RemoteKey)
{
    /// <summary>All of them, in the order in which they are loaded and listed.</summary>
    public static IReadOnlyList<DatabaseKind> All { get; } =
    [
        Of<AbilitiesDatabase>(),
        Of<BattleItemsDatabase>(),
        Of<BossesAdjustmentsDatabase>(),
        Of<BreedingDatabase>(),
        Of<ArenaDatabase>(),
        Of<BattleDatabase>(),
        Of<BattleRoleDatabase>(),
        Of<BookDatabase>(),
        Of<BuildingDatabase>(),
        Of<CurvesDatabase>(),
        Of<DialoguesDatabase>(),
        Of<DirectChestsDatabase>(),
        Of<DraftsDatabase>(),
        Of<DragonDatabase>(),
        Of<DynamicOffersDatabase>(),
        Of<ExplorationDatabase>(),
        Of<GeneratedBattleDatabase>(),
        Of<MissionsDatabase>(),
        Of<RewardsDatabase>(),
        Of<ShopDatabase>(),
        Of<SlotsDatabase>(),
        Of<TablesDatabase>(),
        Of<TieredQuestsDatabase>(),
        Of<TutorialsDatabase>(),
    ];

    public abstract EcsDatabase Create();

    /// <summary>Reads the database from the text in which it travels. Its indexes are not built yet.</summary>
    public EcsDatabase Decode(string serverData)
    {
        try
        {
            return Read(SerializationUtils.BytesOfServerBinary(serverData));
        }
        catch (Exception damage) when (damage is FormatException or InvalidDataException)
        {
            throw new DatabaseException(Key, damage.Message, damage);
        }
    }

    /// <summary>Reads the database from its bytes. Its indexes are not built yet.</summary>
    public EcsDatabase Read(ReadOnlySpan<byte> bytes)
    {
        var database = Create();
        try
        {
            var reader = new ThriftReader(bytes);
            database.Read(ref reader);
            return database;
        }
        catch (ThriftException damage)
        {
            throw new DatabaseException(Key, $"{damage.Message} The last entry that was read is \"{database.LastEntry}\".", damage);
        }
    }

    private static DatabaseKind Of<TDatabase>() where TDatabase : EcsDatabase<TDatabase>, new() =>
        new Typed<TDatabase>(EcsDatabase<TDatabase>.DatabaseKey, EcsDatabase<TDatabase>.BinaryRemoteDatabaseKey);

    private sealed record Typed<TDatabase>(string Key, string RemoteKey) : DatabaseKind(Key, RemoteKey)
        where TDatabase : EcsDatabase<TDatabase>, new()
    {
        public override EcsDatabase Create() => new TDatabase();
    }
}
