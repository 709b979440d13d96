/*
 * Lists the configurable fields of a type as text, one line each, by joining what reflection tells
 * of the fields with the serialized values of a new instance, and going down into nested templates
 * with a deeper indent.
 */
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;

namespace Kelvar.Desktop.Commands;

/// <summary>Tells what can be written into the payload of a live event.</summary>
internal static class LiveEventFields
{
    private static readonly BrimloFieldInformationFactory Factory = new();

    public static IEnumerable<ConfigurableFieldInformation> Of(Type type) =>
        FieldHelper.GetFields(type, onlyConfigurable: true).Select(Factory.Create);

    /// <summary>The fields with the values that they have when they are left out, as they stand in a file of the calendar.</summary>
    public static IEnumerable<string> Describe(Type type, string indent = "  ")
    {
        // The usual values come from an instance made without arguments, so the type needs a
        // public parameterless constructor. As this is an iterator, a failure shows only when the
        // lines are read.
        var usual = SerializationParser.Serialize(Activator.CreateInstance(type)!);
        foreach (var field in Of(type))
        {
            yield return $"{$"{indent}{field.Id}: {usual[field.Id]?.ToJsonString()}",-40} # {Explain(field)}";
            // A nested template shows the values of its own new instance, not those that the outer
            // one gave it.
            foreach (var line in field.SimplifiedType == SimplifiedType.SerializableTemplate ? Describe(field.ItemType, indent + "  ") : [])
            {
                yield return line;
            }
        }
    }

    private static string Explain(ConfigurableFieldInformation field)
    {
        var kind = field.SimplifiedType switch
        {
            SimplifiedType.Enum => string.Join(", ", SerializationParser.GetEnumResolver(field.ItemType).Keys),
            SimplifiedType.SerializableTemplate or null => field.ItemType.Name,
            var simple => simple.ToString()!,
        };
        var notes = field.Attributes.Select(attribute => attribute switch
        {
            TooltipAttribute tooltip => tooltip.Tooltip,
            RangeAttribute range => $"From {range.Min} to {range.Max}.",
            _ => "",
        });
        // The two types differ when the field holds several items, and then the kind names one
        // item.
        var list = field.FieldType == field.ItemType ? "" : "list of ";
        return string.Join(" ", [$"{field.DisplayName}: {list}{kind}.", .. notes.Where(note => note.Length > 0)]);
    }
}
