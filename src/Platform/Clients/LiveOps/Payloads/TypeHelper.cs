/*
 * Tells which types travel as a single value and converts them. The Is methods act as gates:
 * SerializationParser asks them before it calls a conversion, because the conversions take the
 * type on trust. Numbers are parsed as decimal and then changed to the target type, so 2.5 read as
 * an int rounds to the even 2, and a number too large for the type throws an OverflowException.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>How those types travel in payloads that are a single value.</summary>
public static class TypeHelper
{
    public static bool IsTemplateSerializable(Type type) => type.IsDefined(typeof(SerializableTemplateAttribute), inherit: true);

    /// <summary>Real numbers are not among them: these have converters.</summary>
    public static bool IsPrimitiveType(Type type) =>
        type == typeof(string) || type == typeof(bool) || type == typeof(int) || type == typeof(long) || type == typeof(short) || type == typeof(sbyte);

    /// <summary>
    /// A type added here needs its own arm in CommonTo and CommonFrom as well; otherwise it is
    /// written with ToString and read as a DateTimeOffset.
    /// </summary>
    public static bool IsCommonType(Type type) =>
        type == typeof(DateTimeOffset) || type == typeof(TimeSpan) || type == typeof(Uri) || type == typeof(Guid);

    public static JsonNode? PrimitiveTo(object value) => JsonSerializer.SerializeToNode(value);

    /// <summary>The planning tool also writes numbers as texts, and flags as numbers.</summary>
    public static object PrimitiveFrom(JsonValue value, Type type) => type == typeof(string) ? value.ToString() : Convert.ChangeType(
        value.GetValueKind() switch
        {
            JsonValueKind.String => value.ToString(),
            JsonValueKind.Number => decimal.Parse(value.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture),
            var kind => kind == JsonValueKind.True,
        },
        type,
        CultureInfo.InvariantCulture);

    /// <summary>Times travel as whole milliseconds.</summary>
    public static JsonNode CommonTo(object value) => value switch
    {
        DateTimeOffset time => time.ToUnixTimeMilliseconds(),
        TimeSpan span => (long)span.TotalMilliseconds,
        Uri address => address.AbsoluteUri,
        _ => value.ToString()!,
    };

    public static object CommonFrom(JsonValue value, Type type)
    {
        // Uses PrimitiveFrom so that the text "1500" is read like the number 1500.
        long Milliseconds() => (long)PrimitiveFrom(value, typeof(long));
        return type == typeof(Uri) ? new Uri(value.ToString())
            : type == typeof(Guid) ? Guid.Parse(value.ToString())
            : type == typeof(TimeSpan) ? TimeSpan.FromMilliseconds(Milliseconds())
            : DateTimeOffset.FromUnixTimeMilliseconds(Milliseconds());
    }
}
