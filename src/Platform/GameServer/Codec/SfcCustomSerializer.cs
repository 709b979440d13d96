using Ombrel.Support;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework;

/// <summary>Turns records of one type into maps and back, in place of the member-by-member way.</summary>
public interface ISfcCustomSerializer
{
    GameServerMap Serialize(object data);

    object Deserialize(GameServerMap map);
}

/// <summary>Base of the serializers for a record type that needs its own form.</summary>
public abstract class SfcCustomSerializer<T> : ISfcCustomSerializer
    where T : notnull
{
    GameServerMap ISfcCustomSerializer.Serialize(object data) => Serialize((T)data);

    object ISfcCustomSerializer.Deserialize(GameServerMap map) => Deserialize(map);

    protected abstract GameServerMap Serialize(T data);

    protected abstract T Deserialize(GameServerMap map);
}

/// <summary>Marks a serializer with the record type that it serves, derived types included.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class SfcCustomSerializerAttribute(Type baseType) : InterestingAttribute
{
    public Type BaseType { get; } = baseType;
}
