using System.Collections.Concurrent;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Tells with which types a type implements one generic interface: what a list holds, what a dictionary maps.</summary>
public sealed class TypeArgumentCache
{
    public static readonly TypeArgumentCache List = new(typeof(IList<>));
    public static readonly TypeArgumentCache Dictionary = new(typeof(IDictionary<,>));

    private readonly ConcurrentDictionary<Type, IReadOnlyList<Type>> _cache = new();
    private readonly Type _interfaceType;

    public TypeArgumentCache(Type interfaceType)
    {
        _interfaceType = interfaceType switch
        {
            { IsInterface: false } => throw new ArgumentException("Type must be an interface.", nameof(interfaceType)),
            { IsGenericTypeDefinition: false } => throw new ArgumentException("Type must be an open generic type.", nameof(interfaceType)),
            _ => interfaceType,
        };
    }

    /// <summary>The type arguments of the first such interface; none when the type does not implement it.</summary>
    public IReadOnlyList<Type> Get(Type type) => _cache.GetOrAdd(type, Find);

    private IReadOnlyList<Type> Find(Type type) =>
        type.GetInterfaces().Prepend(type).FirstOrDefault(IsTheInterface)?.GetGenericArguments() ?? [];

    private bool IsTheInterface(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == _interfaceType;
}
