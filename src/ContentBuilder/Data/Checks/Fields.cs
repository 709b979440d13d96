using System.Collections;
using System.Reflection;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Leads through content, whether it is held by records or by the classes of those who read it.</summary>
public static class Fields
{
    /// <summary>What can be written into an object, and what follows from that and refers to other content.</summary>
    public static IEnumerable<PropertyInfo> Of(Type type) => type.IsAssignableTo(typeof(IRecord))
        ? RecordBinder.FieldsOf(type)
        : type.GetProperties().Where(property => property.GetIndexParameters().Length == 0 && (property.CanWrite || property.IsDefined(typeof(RefersAttribute))));

    /// <summary>All that a value holds, at any depth, and itself. The classes of the system hold nothing of interest.</summary>
    public static IEnumerable<object> Within(object? value) => value switch
    {
        null or string => [],
        IDictionary map => map.Values.Cast<object?>().SelectMany(Within),
        IEnumerable list => list.Cast<object?>().SelectMany(Within),
        _ when value.GetType() is { IsClass: true, Namespace: { } home } type && !home.StartsWith(nameof(System), StringComparison.Ordinal) =>
            Of(type).SelectMany(field => Within(field.GetValue(value))).Prepend(value),
        _ => [],
    };
}
