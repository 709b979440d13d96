/*
 * Serializes a class by reflection over its properties marked with PirroFieldAttribute. The
 * constructor builds one list of fields, sorted by id, which Write follows and which also fixes
 * the order of the constructor arguments in Read. Reading collects values by descriptor, lets
 * Complete fill the gaps and then calls the constructor; writing lets Pick drop what need not
 * travel. Both fetch the serializer of each field from the context's provider.
 */
using System.ComponentModel;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>
/// A record: read field by field and then made by its constructor. What is missing or at its default is not written.
/// </summary>
internal sealed class SerializerStruct<T> : Serializer<T>, IStructDescriptor
    where T : class
{
    private readonly Field[] _fields;
    private readonly ConstructorInfo _constructor;
    private readonly Dictionary<ushort, FieldDescriptor> _byId;
    private readonly Dictionary<string, FieldDescriptor> _byKey;

    public SerializerStruct(TypeDescriptor descriptor)
    {
        Descriptor = descriptor;
        // Sorted by id and not by declaration: ids 3, 1 and 2 give constructor arguments in the
        // order 1, 2, 3. An optional field gets no default here, even if it has a
        // DefaultValueAttribute.
        _fields =
        [
            .. from member in typeof(T).GetProperties(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance)
               let mark = member.GetCustomAttribute<PirroFieldAttribute>()
               where mark is not null
               orderby mark.Id
               select new Field(
                   new FieldDescriptor(mark.Id, mark.Key, member.PropertyType, mark.Optional),
                   member,
                   mark.Optional ? null : member.GetCustomAttribute<DefaultValueAttribute>()?.Value),
        ];
        // ToDictionary throws on a repeated id or key, so both must be unique within the type.
        _byId = _fields.ToDictionary(field => field.Descriptor.Id, field => field.Descriptor);
        _byKey = _fields.ToDictionary(field => field.Descriptor.Key, field => field.Descriptor);
        // Only a public constructor whose parameter types match the fields in id order is found.
        _constructor = typeof(T).GetConstructor([.. _fields.Select(field => field.Descriptor.Type)])
            ?? throw new InvalidOperationException($"Cannot find appropriate constructor for type \"{typeof(T).FullName}\".");
    }

    public override TypeDescriptor? Descriptor { get; }

    public bool TryGetField(ushort id, [NotNullWhen(true)] out FieldDescriptor? field) => _byId.TryGetValue(id, out field);

    public bool TryGetField(string key, [NotNullWhen(true)] out FieldDescriptor? field) => _byKey.TryGetValue(key, out field);

    public override T Read(ISerializerContext context, ITokenizerReader reader)
    {
        var read = new Dictionary<FieldDescriptor, object?>();
        reader.BeginReadStruct();
        while (reader.MoveToNextStructField(this, out var field))
        {
            // A field that comes twice keeps its last value.
            read[field] = context.Provider.Get(field.Type).Read(context, reader);
        }

        reader.EndReadStruct();
        // A field read as null is completed just like one that never came.
        var arguments = _fields.Select(field => read.GetValueOrDefault(field.Descriptor) ?? Complete(field, context.Provider));
        // Null for a value type parameter becomes its zero value, and an exception of the
        // constructor comes out unwrapped.
        return (T)_constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, [.. arguments], null);
    }

    public override void Write(ISerializerContext context, ITokenizerWriter writer, T value)
    {
        ArgumentNullException.ThrowIfNull(value);
        // The fields are those of T alone, so a derived object would lose its own.
        if (value.GetType() != typeof(T))
        {
            throw new ArgumentException($"A {value.GetType().Name} cannot be written as a {typeof(T).Name}.", nameof(value));
        }

        context.Enter(value);
        // Made into an array first, because the count must be written before the fields.
        var written = _fields.Select(field => Pick(field, value, context.Provider)).OfType<Written>().ToArray();
        writer.BeginWriteStruct(written.Length);
        foreach (var (field, serializer, content) in written)
        {
            writer.BeginWriteStructField(field, serializer.SizeHint);
            serializer.Write(context, writer, content);
            writer.EndWriteStructField();
        }

        writer.EndWriteStruct();
        context.Exit(value);
    }

    private static Written? Pick(Field field, T value, ISerializerProvider provider)
    {
        if (field.Member.GetValue(value) is not { } content)
        {
            return field.Descriptor.Optional ? null : throw Missing(field);
        }

        var serializer = provider.Get(field.Descriptor.Type);
        // With a declared default of 5, a 5 is left out, and Complete puts it back on reading.
        return content.Equals(field.Default) || serializer.IsDefault(content)
            ? null
            : new Written(field.Descriptor, serializer, content);
    }

    /// <summary>
    /// Tries the declared default first, then the serializer's own, and throws only if both are
    /// null.
    /// </summary>
    private static object? Complete(Field field, ISerializerProvider provider) => field.Descriptor.Optional
        ? null
        : field.Default ?? provider.Get(field.Descriptor.Type).GetDefault() ?? throw Missing(field);

    private static InvalidOperationException Missing(Field field) =>
        new($"Missing value for non-optional field \"{typeof(T).FullName}.{field.Member.Name}\".");

    private sealed record Field(FieldDescriptor Descriptor, PropertyInfo Member, object? Default);

    private sealed record Written(FieldDescriptor Field, ISerializer Serializer, object Content);
}
