using System.Collections.Concurrent;
using System.ComponentModel;

namespace Ombrel.Support;

/// <summary>Turns values into text and back, with one converter for each type.</summary>
public static class TypeConverterCache
{
    private static readonly ConcurrentDictionary<Type, TypeConverter> ConverterCache = new();
    private static readonly Func<Type, TypeConverter> Getter = TypeDescriptor.GetConverter;

    public static TypeConverter GetConverter(Type type) => ConverterCache.GetOrAdd(type, Getter);
}
