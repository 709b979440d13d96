namespace Kelvar.Data;

/// <summary>Gives a typed database the name under which it is registered here, and the name under which the server knows it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class EcsDatabaseAttribute(string databaseKey, string binaryRemoteDatabaseKey) : Attribute
{
    public string DatabaseKey { get; } = databaseKey;

    public string BinaryRemoteDatabaseKey { get; } = binaryRemoteDatabaseKey;
}
