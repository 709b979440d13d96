/*
 * Turns the text of an XML attribute or element into a typed value; the faults thrown here are
 * TemplateFaults that carry the source they came from. Simple readers work on what TextOf or
 * Numbers give them, while List, Array and Record are built from other readers or member tables,
 * so values can nest. Operations and objects are looked up through the scope, assets through the
 * AssetLibrary.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Readers for each kind of authored value. The generated tables choose among them.</summary>
public static class AuthoredValues
{
    public static readonly ValueReader Text = static (_, source) => TextOf(source);

    /// <summary>
    /// Ignores its scope, and Placement relies on that by passing null. "5" gives (5, 5).
    /// </summary>
    public static readonly ValueReader Vector2 = static (_, source) => ReadVector(source);

    /// <summary>
    /// Only three numbers set z. One or two go through ReadVector and get z 0, so "5" becomes (5,
    /// 5, 0); any other count is a fault there.
    /// </summary>
    public static readonly ValueReader Vector3 = static (_, source) =>
        Numbers(source) is [var x, var y, var z] ? new Vector3(x, y, z) : new Vector3(ReadVector(source), 0);

    public static readonly ValueReader Color = Parsed<Color>();

    public static readonly ValueReader Binding = static (scope, source) => scope.FindOperation(source, TextOf(source));

    /// <summary>
    /// The invariant culture makes "1.5" read the same on every machine. The scope stays unused, as
    /// Placement passes null here too.
    /// </summary>
    public static ValueReader Parsed<T>() where T : IParsable<T> => static (_, source) =>
        T.TryParse(TextOf(source), CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new TemplateFault(source, $"\"{TextOf(source)}\" is no {KindOf(typeof(T))}.");

    /// <summary>
    /// Case does not matter, and the fault lists the names that the enum has.
    /// </summary>
    public static ValueReader Choice<T>() where T : struct, Enum => static (_, source) =>
        Enum.TryParse<T>(TextOf(source), ignoreCase: true, out var value)
            ? value
            : throw new TemplateFault(source, $"\"{TextOf(source)}\" is none of {string.Join(", ", Enum.GetNames<T>())}.");

    /// <summary>For types that read their own written form.</summary>
    public static ValueReader Written<T>(Func<string, T> parse) => (_, source) => parse(TextOf(source));

    /// <summary>"#id" names an object of this file or its component; any other text names a template.</summary>
    public static ValueReader Reference<T>() where T : class => static (scope, source) =>
        TextOf(source) is { Length: > 0 } text ? scope.Find<T>(source, text) : null;

    /// <summary>An asset that the content has but cannot deliver is no mistake of the template: it is left out.</summary>
    public static ValueReader Asset<T>() where T : class => static (_, source) =>
        TextOf(source) is { Length: > 0 } text
            ? AssetLibrary.Find<T>(text) ?? (AssetLibrary.BundleOf(typeof(T), text) is null ? throw Unknown(source, typeof(T)) : null)
            : null;

    /// <summary>The asset must exist, and is not loaded.</summary>
    public static ValueReader AssetReference<T>() where T : IAssetReference, new() => static (scope, source) =>
    {
        var reference = new T();
        // An empty text skips the lookup: the result is then a reference that points at nothing,
        // not null.
        if (TextOf(source) is { Length: > 0 } name)
        {
            // The reference itself says which class it names. Templates are looked up through the
            // scope, other assets in the library, where a missing bundle name means an unknown
            // asset.
            var type = reference.AssetType;
            reference.PointAt(name, AssetLibrary.IsTemplate(type)
                ? scope.FindBundleOfTemplate(source, name, type)
                : AssetLibrary.BundleOf(type, name) ?? throw Unknown(source, type));
        }

        return reference;
    };

    /// <summary>
    /// ToList runs through the lazy items at once, so a faulty entry throws inside this read and
    /// not later.
    /// </summary>
    public static ValueReader List<T>(ValueReader item) => (scope, source) => Items<T>(scope, source, item).ToList();

    public static ValueReader Array<T>(ValueReader item) => (scope, source) => Items<T>(scope, source, item).ToArray();

    public static ValueReader Record<T>(Func<T> create, Func<AuthoredMember[]> members) where T : class => (scope, source) =>
    {
        // Each read makes a new record. The member table is asked for only now, not when the
        // reader is built.
        var record = create();
        scope.Fill(record, members(), source as XElement ?? throw new TemplateFault(source, "This has parts: write it as an element."));
        return record;
    };

    /// <summary>
    /// An attribute counts as written, blanks included; an element is trimmed, and its value joins
    /// the text of everything inside it. Any other kind of node fails the cast.
    /// </summary>
    internal static string TextOf(XObject source) => source is XAttribute attribute ? attribute.Value : ((XElement)source).Value.Trim();

    internal static float[] Numbers(XObject source)
    {
        // Several spaces in a row count as one, and an empty text gives an empty array, not a
        // fault. Callers judge the count: "10  20" gives two numbers.
        var parts = TextOf(source).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
            {
                throw new TemplateFault(source, $"\"{parts[i]}\" is no number.");
            }
        }

        return numbers;
    }

    /// <summary>
    /// Returns the fault without throwing it, so that callers can throw it in the middle of an
    /// expression.
    /// </summary>
    private static TemplateFault Unknown(XObject source, Type type) => new(source, $"There is no {type.Name} named \"{TextOf(source)}\".");

    private static Vector2 ReadVector(XObject source) => Numbers(source) switch
    {
        [var both] => new Vector2(both),
        [var x, var y] => new Vector2(x, y),
        _ => throw new TemplateFault(source, $"\"{TextOf(source)}\" must be one number for both directions, or two."),
    };

    /// <summary>
    /// No iterator itself, so a source that is no element throws at the call. The entries are
    /// checked one by one as the caller runs through them.
    /// </summary>
    private static IEnumerable<T> Items<T>(TemplateScope scope, XObject source, ValueReader item) =>
        source is not XElement list
            ? throw new TemplateFault(source, "This is a list: write it as an element with an <item> for each entry.")
            : list.Elements().Select(element => element.Name.LocalName == "item"
                ? (T)item(scope, element)!
                : throw new TemplateFault(element, $"A list holds <item> elements, not <{element.Name.LocalName}>."));

    /// <summary>
    /// bool, float and double are primitive as well, so they must be tested before IsPrimitive. An
    /// int written as "1.5" is reported as no whole number.
    /// </summary>
    private static string KindOf(Type type) =>
        type == typeof(bool) ? "true or false"
        : type == typeof(Color) ? "colour like #RRGGBB or #RRGGBBAA"
        : type == typeof(float) || type == typeof(double) ? "number"
        : type.IsPrimitive ? "whole number"
        : type.Name;
}
