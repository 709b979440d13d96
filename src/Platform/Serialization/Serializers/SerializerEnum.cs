/*
 * Translates between enum values and their wire descriptors. The constructor reads the marks of
 * the members once and fills three tables: one by value for writing, two by id and key for
 * reading. On reading, the serializer passes itself to the tokenizer, which can look up whichever
 * of id or key its form uses.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>An enumeration: only its marked members may travel.</summary>
internal sealed class SerializerEnum<T> : Serializer<T>, IEnumDescriptor
    where T : struct, Enum
{
    private readonly Dictionary<T, EnumValueDescriptor> _byValue = [];
    private readonly Dictionary<ushort, EnumValueDescriptor> _byId = [];
    private readonly Dictionary<string, EnumValueDescriptor> _byKey = [];

    public SerializerEnum(TypeDescriptor descriptor)
    {
        Descriptor = descriptor;
        // Static fields are the members; the instance field that holds the number is left out.
        foreach (var member in typeof(T).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            if (member.GetCustomAttribute<PirroEnumAttribute>() is { } mark)
            {
                var value = new EnumValueDescriptor(mark.Id, mark.Key, member.GetValue(null)!);
                // Add throws when two marked members share a value, an id or a key.
                // SerializerProvider then logs the error and leaves the enum without a serializer.
                _byValue.Add((T)value.Value, value);
                _byId.Add(value.Id, value);
                _byKey.Add(value.Key, value);
            }
        }
    }

    public override TypeDescriptor? Descriptor { get; }

    public override SizeHint SizeHint => SizeHint.Small;

    public bool TryGetValue(ushort id, [NotNullWhen(true)] out EnumValueDescriptor? value) => _byId.TryGetValue(id, out value);

    public bool TryGetValue(string key, [NotNullWhen(true)] out EnumValueDescriptor? value) => _byKey.TryGetValue(key, out value);

    public override T Read(ISerializerContext context, ITokenizerReader reader) => (T)reader.ReadEnum(this).Value;

    /// <summary>
    /// Unmarked members and combined flags without a marked member of their own are not in the
    /// table, so they throw.
    /// </summary>
    public override void Write(ISerializerContext context, ITokenizerWriter writer, T value) => writer.WriteEnum(
        _byValue.TryGetValue(value, out var descriptor)
            ? descriptor
            : throw new KeyNotFoundException($"Cannot get value descriptor for value \"{value}\" on enum \"{typeof(T)}\"."));
}
