using System.Reflection;

namespace Kelvar.Data;

/// <summary>The base of the typed databases, which binds each of them to its keys.</summary>
public abstract class EcsDatabase<TDatabase> : EcsDatabase where TDatabase : EcsDatabase<TDatabase>
{
    private static readonly EcsDatabaseAttribute Keys = typeof(TDatabase).GetCustomAttribute<EcsDatabaseAttribute>()
        ?? throw new NotImplementedException(
            $"Database <{typeof(TDatabase).Name}> doesn't have the EcsDatabase attribute and so cannot be statically bound");

    public static string DatabaseKey => Keys.DatabaseKey;

    public static string BinaryRemoteDatabaseKey => Keys.BinaryRemoteDatabaseKey;

    public override string Key => DatabaseKey;
}
