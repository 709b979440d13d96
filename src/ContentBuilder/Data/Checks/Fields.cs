using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Leads through content, whether it is held by records or by the classes of those who read it.</summary>
public static class Fields
{
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> OfClasses = new();
    private static readonly ConcurrentDictionary<(PropertyInfo Field, Type Kind), Attribute?> Marks = new();

    /// <summary>What can be written into an object, and what follows from that and refers to other content.</summary>
    public static IEnumerable<PropertyInfo> Of(Type type) => type.IsAssignableTo(typeof(IRecord))
        ? RecordBinder.FieldsOf(type)
        : OfClasses.GetOrAdd(type, static type => [.. type.GetProperties().Where(static property => property.GetIndexParameters().Length == 0 && (property.CanWrite || property.IsDefined(typeof(RefersAttribute))))]);

    /// <summary>What a field says about itself by an attribute of this kind.</summary>
    public static T? MarkOf<T>(PropertyInfo field) where T : Attribute => (T?)Marks.GetOrAdd((field, typeof(T)), static mark => mark.Field.GetCustomAttribute(mark.Kind));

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
