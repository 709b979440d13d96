/*
 * Chooses, from a member's type, the C# text that reads such a value and the text that copies it.
 * Of goes through the cases in order and calls itself for the inside of nullables, arrays and
 * lists. Reader covers types that are parsed from text. Null means that no case fits, which
 * MemberModel reports as a fault.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Kelvar.Generators.Components
{
    /// <summary>How values of one type are read from a template and carried over to a copy. "{0}" stands for the value.</summary>
    internal sealed class ValueModel
    {
        private const string Reading = "global::Kelvar.Engine.AuthoredValues.";

        /// <summary>
        /// The copy text later passes through string.Format, so it may hold no braces other than
        /// "{0}".
        /// </summary>
        private ValueModel(string read, string copy)
        {
            Read = Reading + read;
            Copy = copy;
        }

        public string Read { get; }

        public string Copy { get; }

        public static ValueModel? Of(ITypeSymbol type)
        {
            var name = type.WithNullableAnnotation(NullableAnnotation.NotAnnotated).ToDisplayString(Symbols.FullName);
            // The order matters. Strings must come before the parsing cases, since they can be
            // parsed too, and classes with authored members before the last class case, which
            // would take them for assets. A struct that nothing above accepts ends as null.
            return type switch
            {
                INamedTypeSymbol { OriginalDefinition.SpecialType: SpecialType.System_Nullable_T } optional => Of(optional.TypeArguments[0]),
                IArrayTypeSymbol array => ListOf(array.ElementType, "Array"),
                INamedTypeSymbol { Name: "List", TypeArguments.Length: 1 } list => ListOf(list.TypeArguments[0], "List"),
                { Name: "WidgetEvent" } => new ValueModel("Binding", ""),
                { TypeKind: TypeKind.Enum } => new ValueModel($"Choice<{name}>()", "{0}"),
                { SpecialType: SpecialType.System_String } => new ValueModel("Text", "{0}"),
                _ when Symbols.IsEngineType(type, "GameObject") || Symbols.IsComponent(type) || type.TypeKind == TypeKind.Interface =>
                    new ValueModel($"Reference<{name}>()", "copy.Follow({0})"),
                _ when type.AllInterfaces.Any(known => Symbols.IsEngineType(known, "IAssetReference")) =>
                    new ValueModel($"AssetReference<{name}>()", "{0}"),
                _ when Reader(type) is { } reader => new ValueModel(reader, "{0}"),
                INamedTypeSymbol record when Symbols.AuthoredMembersOf(record).Any() =>
                    new ValueModel($"Record(static () => new {name}(), {name}.AuthoredMembers)", "{0}?.CopyAuthored(copy)!"),
                { TypeKind: TypeKind.Class } => new ValueModel($"Asset<{name}>()", "{0}"),
                _ => null,
            };
        }

        /// <summary>
        /// For List&lt;int&gt; the item reads as Parsed&lt;int&gt;() and copies as "{0}", so the
        /// list copies as "copy.List({0}, static (item, copy) =&gt; item)". The doubled braces
        /// leave a "{0}" for the list itself, while the item's own is filled in here. An item type
        /// without a form makes the whole list null.
        /// </summary>
        private static ValueModel? ListOf(ITypeSymbol item, string kind) => Of(item) is { } value
            ? new ValueModel(
                $"{kind}<{item.ToDisplayString(Symbols.FullName)}>({value.Read})",
                $"copy.{kind}({{0}}, static (item, copy) => {string.Format(value.Copy, "item")})")
            : null;

        /// <summary>Types that know their own written form.</summary>
        private static string? Reader(ITypeSymbol type)
        {
            var name = type.ToDisplayString(Symbols.FullName);
            if (type.ContainingNamespace?.ToDisplayString() == "System.Numerics" && type.Name is "Vector2" or "Vector3")
            {
                return type.Name;
            }

            if (Symbols.IsEngineType(type, "Color"))
            {
                return "Color";
            }

            // Numbers such as int and float take this way on frameworks where they implement
            // IParsable.
            if (type.AllInterfaces.Any(known => known.Name == "IParsable"))
            {
                return $"Parsed<{name}>()";
            }

            // Last resort: a static Parse with exactly one parameter. Its parameter type is not
            // checked here, only that the generated call passes text.
            return type.GetMembers("Parse").OfType<IMethodSymbol>().Any(parse => parse is { IsStatic: true, Parameters.Length: 1 })
                ? $"Written(static text => {name}.Parse(text))"
                : null;
        }
    }
}
