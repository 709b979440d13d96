/*
 * Turns a property into the description shown to planners. Create takes the element type of an
 * array or list, and GetSimplifiedType, which subclasses can extend, sorts that type instead of
 * the collection.
 */
using System.Reflection;
using OmbrelNet.Framework;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Describes the configurable fields of payloads.</summary>
public class ConfigurableFieldInformationFactory
{
    /// <summary>
    /// The property must carry both a wire name and ConfigurableAttribute, as those from
    /// FieldHelper.GetFields with onlyConfigurable do; without either this throws.
    /// </summary>
    public ConfigurableFieldInformation Create(PropertyInfo field)
    {
        var label = field.GetCustomAttribute<ConfigurableAttribute>()!.DisplayName;
        return new ConfigurableFieldInformation(
            field.GetCustomAttribute<WireNameAttribute>()!.Name!,
            label.Length > 0 ? label : field.Name,
            GetSimplifiedType(GetItemType(field)),
            field.PropertyType,
            GetItemType(field),
            [.. field.GetCustomAttributes()]);
    }

    protected virtual SimplifiedType? GetSimplifiedType(Type itemType) =>
        itemType == typeof(bool) ? SimplifiedType.Boolean
        : itemType == typeof(string) ? SimplifiedType.String
        : itemType.IsEnum ? SimplifiedType.Enum
        : itemType == typeof(Uri) ? SimplifiedType.Url
        : TypeHelper.IsTemplateSerializable(itemType) ? SimplifiedType.SerializableTemplate
        : itemType == typeof(short) || itemType == typeof(int) || itemType == typeof(long) ? SimplifiedType.Number
        : null;

    /// <summary>
    /// Unwraps one level only: int[] and List&lt;int&gt; give int, but List&lt;int[]&gt; gives
    /// int[], for which the base class has no simplified type.
    /// </summary>
    private static Type GetItemType(PropertyInfo field) => field.PropertyType switch
    {
        { IsArray: true } array => array.GetElementType()!,
        { IsGenericType: true } list when list.GetGenericTypeDefinition() == typeof(List<>) => list.GenericTypeArguments[0],
        var single => single,
    };
}
