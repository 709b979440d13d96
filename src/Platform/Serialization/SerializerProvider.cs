/*
 * Finds serializers in two ways: by .NET type and by name on the wire. The constructor fills both
 * tables, first from the built-in serializers and then from the marked types it is given. Closed
 * generic collections, maps and nullables are made by MakeGeneric at their first lookup by type
 * and kept only in the type table, so they cannot be found by name.
 */
using System.Collections.Concurrent;
using System.Collections.ObjectModel;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Kelvar.Engine;
using Ombrel.Support;
using Ombrel.Pirro.Serialization.Implementation;

namespace Ombrel.Pirro.Serialization;

/// <summary>Holds a serializer for every type that the schema knows. Those of collections and maps are made when first asked for.</summary>
public sealed class SerializerProvider : ISerializerProvider
{
    /// <summary>
    /// An entry without a descriptor is found by type alone. The name "byte" belongs to sbyte, so
    /// the unsigned byte has none.
    /// </summary>
    private static readonly ISerializer[] BuiltIn =
    [
        new SerializerConstant<bool>(Core(0, "bool")),
        new SerializerConstant<sbyte>(Core(1, "byte")),
        new SerializerConstant<byte>(),
        new SerializerConstant<short>(Core(2, "short")),
        new SerializerConstant<ushort>(),
        new SerializerConstant<int>(Core(3, "int")),
        new SerializerConstant<uint>(),
        new SerializerConstant<long>(Core(4, "long")),
        new SerializerConstant<ulong>(),
        new SerializerConstant<float>(Core(5, "float")),
        new SerializerConstant<double>(Core(6, "double")),
        new SerializerConstant<char>(Core(7, "char")),
        new SerializerConstant<Guid>(Core(8, "uuid")),
        new SerializerConstant<string>(Core(9, "string")),
        new SerializerConstant<byte[]>(),
        new SerializerReadOnlyByteArray(Core(10, "bytes")),
        new SerializerUnion<object>(),
        new SerializerReadOnlyCollection(),
        new SerializerReadOnlySet(),
        new SerializerReadOnlyDictionary(),
    ];

    /// <summary>The serializers of the collections and maps that a field may be declared as.</summary>
    private static readonly Dictionary<Type, Type> Shapes = new()
    {
        [typeof(ICollection<>)] = typeof(SerializerICollection<>),
        [typeof(IList<>)] = typeof(SerializerIList<>),
        [typeof(IReadOnlyCollection<>)] = typeof(SerializerIReadOnlyCollection<>),
        [typeof(IReadOnlyList<>)] = typeof(SerializerIReadOnlyList<>),
        [typeof(ISet<>)] = typeof(SerializerISet<>),
        [typeof(IReadOnlySet<>)] = typeof(SerializerIReadOnlySet<>),
        [typeof(List<>)] = typeof(SerializerList<>),
        [typeof(ReadOnlyCollection<>)] = typeof(SerializerReadOnlyCollection<>),
        [typeof(Queue<>)] = typeof(SerializerQueue<>),
        [typeof(HashSet<>)] = typeof(SerializerHashSet<>),
        [typeof(SortedSet<>)] = typeof(SerializerSortedSet<>),
        [typeof(ReadOnlySet<>)] = typeof(SerializerReadOnlySet<>),
        [typeof(IDictionary<,>)] = typeof(SerializerIDictionary<,>),
        [typeof(IReadOnlyDictionary<,>)] = typeof(SerializerIReadOnlyDictionary<,>),
        [typeof(Dictionary<,>)] = typeof(SerializerDictionary<,>),
        [typeof(SortedDictionary<,>)] = typeof(SerializerSortedDictionary<,>),
        [typeof(ReadOnlyDictionary<,>)] = typeof(SerializerReadOnlyDictionary<,>),
        [typeof(Nullable<>)] = typeof(SerializerNullable<>),
    };

    /// <summary>
    /// A null is kept too: it records that a type has no serializer. Lookups add entries, possibly
    /// from several threads, hence the concurrent dictionary.
    /// </summary>
    private readonly ConcurrentDictionary<Type, ISerializer?> _byType = new();
    /// <summary>
    /// Filled only in the constructor and merely read afterwards, so a plain dictionary is enough.
    /// </summary>
    private readonly Dictionary<(string Prefix, string Key), ISerializer> _byKey = [];

    /// <param name="types">Those that may carry marks of the schema.</param>
    public SerializerProvider(IEnumerable<Type> types)
    {
        // Order matters, because TryAdd keeps the first entry: a built-in serializer wins over a
        // later one of the same type or name.
        foreach (var serializer in BuiltIn.Concat(types.Select(TryCreate).OfType<ISerializer>()))
        {
            _byType.TryAdd(serializer.Type, serializer);
            if (serializer.Descriptor is { } descriptor)
            {
                // When two types share a name, the second is still found by type, but the name
                // leads to the first.
                _byKey.TryAdd((descriptor.PrefixKey, descriptor.Key), serializer);
            }
        }
    }

    public bool TryGet(Type type, [NotNullWhen(true)] out ISerializer? serializer)
    {
        // Racing threads may each make a serializer, but all get the one that was stored.
        serializer = _byType.GetOrAdd(type, MakeGeneric);
        return serializer is not null;
    }

    public bool TryGet(string prefixKey, string key, [NotNullWhen(true)] out ISerializer? serializer) =>
        _byKey.TryGetValue((prefixKey, key), out serializer);

    private static TypeDescriptor Core(ushort id, string key) => new(0, "", id, key);

    /// <summary>A type with a mistake in its marks gets none: whoever needs it is told, and the others work.</summary>
    private static ISerializer? TryCreate(Type type)
    {
        try
        {
            // An open generic definition has no type arguments yet, so no serializer can be
            // instantiated for it.
            return type.IsGenericTypeDefinition ? null : Create(type);
        }
        catch (Exception error)
        {
            // Activator wraps what a constructor throws; the base exception holds the real cause,
            // such as a duplicate enum id.
            Log.Error($"{type.FullName} cannot be serialized: {error.GetBaseException().Message}");
            return null;
        }
    }

    private static ISerializer? Create(Type type)
    {
        // Checked first, so a type's own serializer wins over its other marks. It is created
        // without arguments.
        if (type.GetCustomAttribute<PirroSerializerAttribute>(inherit: false) is { } own)
        {
            return (ISerializer)Activator.CreateInstance(own.Type)!;
        }

        // Interfaces count as abstract here too. A union gets no descriptor, since the records
        // behind it carry the names.
        if (type.IsAbstract)
        {
            return type.IsDefined(typeof(PirroUnionAttribute), inherit: false) ? Make(typeof(SerializerUnion<>), type) : null;
        }

        // Both marks are needed: one on the type and one on its assembly.
        if (type.GetCustomAttribute<PirroTypeAttribute>(inherit: false) is not { } mark
            || type.Assembly.GetCustomAttribute<PirroNamespaceAttribute>() is not { } prefix)
        {
            return null;
        }

        // For PirroVoid this gives prefix 0 "pirro" with id 40 "PirroVoid".
        var descriptor = new TypeDescriptor(prefix.Id, prefix.Key, mark.Id, mark.Key);
        return Make(type.IsEnum ? typeof(SerializerEnum<>) : typeof(SerializerStruct<>), type, descriptor);
    }

    /// <summary>
    /// The arguments must fit a constructor of the closed shape: none for a union, one descriptor
    /// for an enum or struct.
    /// </summary>
    private static ISerializer Make(Type shape, Type type, params object[] arguments) =>
        (ISerializer)Activator.CreateInstance(shape.MakeGenericType(type), arguments)!;

    /// <summary>
    /// Only the exact generic definition matches: List&lt;int&gt; gives SerializerList&lt;int&gt;,
    /// but a class derived from List&lt;int&gt; gives null. The type arguments are passed on in
    /// order, so a shape must take as many as its key. Item types are not looked up here but when
    /// values are read or written.
    /// </summary>
    private static ISerializer? MakeGeneric(Type type) => type.IsGenericType && Shapes.TryGetValue(type.GetGenericTypeDefinition(), out var shape)
        ? (ISerializer)Activator.CreateInstance(shape.MakeGenericType(type.GenericTypeArguments))!
        : null;
}
