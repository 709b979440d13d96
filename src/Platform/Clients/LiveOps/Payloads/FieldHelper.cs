using System.Collections.Concurrent;
using System.Reflection;
using OmbrelNet.Framework;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Finds what of a class travels in payloads.</summary>
public static class FieldHelper
{
    private static readonly ConcurrentDictionary<Type, IReadOnlyList<PropertyInfo>> Fields = new();

    /// <summary>The properties that have a key.</summary>
    /// <param name="onlyConfigurable">Without those that nobody fills in by hand.</param>
    public static IReadOnlyList<PropertyInfo> GetFields(Type type, bool onlyConfigurable = false)
    {
        var fields = Fields.GetOrAdd(type, static type => FilterFields(type.GetProperties(), typeof(WireNameAttribute)));
        return onlyConfigurable ? FilterFields(fields, typeof(ConfigurableAttribute)) : fields;
    }

    private static IReadOnlyList<PropertyInfo> FilterFields(IEnumerable<PropertyInfo> fields, Type attributeType) =>
        [.. fields.Where(field => field.IsDefined(attributeType))];
}
