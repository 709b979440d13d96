/*
 * Turns a YAML scalar into a value of a plain or nullable enumeration, whatever the case of its
 * letters; an unknown name becomes a YamlException with the scalar's place and a hint.
 */
using Kelvar.Engine;
using YamlDotNet.Core;
using YamlDotNet.Core.Events;
using YamlDotNet.Serialization;

namespace Kelvar.LocalServices;

/// <summary>Reads the names of enumerations, and says which ones there are when it finds another.</summary>
internal sealed class NameReader : IYamlTypeConverter
{
    public bool Accepts(Type type) => KindOf(type).IsEnum;

    public object ReadYaml(IParser parser, Type type, ObjectDeserializer rootDeserializer)
    {
        var scalar = parser.Consume<Scalar>();
        // The methods of Enum throw for a nullable type, so it is unwrapped first.
        type = KindOf(type);
        // TryParse also takes numbers, even one that no member has; IsDefined refuses those.
        return Enum.TryParse(type, scalar.Value, ignoreCase: true, out var value) && Enum.IsDefined(type, value)
            ? value
            : throw new YamlException(scalar.Start, scalar.End, $"There is no {type.Name} \"{scalar.Value}\".{Hint(scalar.Value, Enum.GetNames(type))}");
    }

    public void WriteYaml(IEmitter emitter, object? value, Type type, ObjectSerializer serializer) => emitter.Emit(new Scalar($"{value}"));

    /// <summary>What may be left out is wrapped.</summary>
    private static Type KindOf(Type type) => Nullable.GetUnderlyingType(type) ?? type;

    private static string Hint(string name, string[] known) => Spelling.Hint(name, known) is { Length: > 0 } hint ? hint : $" Write one of {string.Join(", ", known)}.";
}
