using System.Text.Json;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// The names of types in cache files. Only data of the program's own libraries, and collections of it, can be made from a
/// file: whoever changes one must not choose what is built.
/// </summary>
internal static class CacheableTypes
{
    private static readonly string Program = typeof(CacheableTypes).Assembly.GetName().Name!.Split('.')[0] + ".";

    private static readonly HashSet<Type> Collections = [typeof(List<>), typeof(Dictionary<,>), typeof(HashSet<>), typeof(Nullable<>)];

    public static string GetName(Type type) => IsAllowed(type)
        ? type.AssemblyQualifiedName!
        : throw new NotSupportedException($"{type} cannot be cached in a file.");

    public static Type Find(string? name)
    {
        var type = name is null ? null : Type.GetType(name);
        return type is not null && IsAllowed(type) ? type : throw new JsonException($"The cached object is of unknown type \"{name}\".");
    }

    private static bool IsAllowed(Type type) =>
        type.IsArray ? IsAllowed(type.GetElementType()!)
        : type.IsGenericType && Collections.Contains(type.GetGenericTypeDefinition()) ? type.GenericTypeArguments.All(IsAllowed)
        : type.IsPrimitive || type == typeof(string) || type == typeof(object) || type == typeof(DateTimeOffset)
            || type.Assembly.GetName().Name!.StartsWith(Program, StringComparison.Ordinal);
}
