/*
 * Describes each marked class as a RecordModel, reports fields that cannot be written or whose
 * text lacks a stated target, and adds the source made by RecordWriter. Describe collects the
 * properties that carry a field attribute, and TypeOf maps their types to field kinds by
 * recursion. The model holds no compiler symbols, so it can be compared between runs.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Kelvar.Generators
{
    /// <summary>Writes the plumbing of every class marked [Record]: fields with their flags, reading, writing and the text form.</summary>
    [Generator]
    public sealed class RecordGenerator : IIncrementalGenerator
    {
        private static readonly DiagnosticDescriptor UnknownType = new(
            "REC001", "Type without a wire form", "{0}", "Records", DiagnosticSeverity.Error, isEnabledByDefault: true);

        private static readonly DiagnosticDescriptor UnknownTarget = new(
            "REC002", "Text that names nobody knows what", "{0}", "Records", DiagnosticSeverity.Error, isEnabledByDefault: true);

        /// <summary>
        /// Keeps the question mark of nullable references in the declared type. TypeOf uses the
        /// format without it, so string and string? give the same field type.
        /// </summary>
        private static readonly SymbolDisplayFormat FullName = SymbolDisplayFormat.FullyQualifiedFormat.AddMiscellaneousOptions(
            SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

        public void Initialize(IncrementalGeneratorInitializationContext context)
        {
            var records = context.SyntaxProvider.ForAttributeWithMetadataName(
                "Kelvar.Data.RecordAttribute", (_, _) => true, (marked, _) => Describe((INamedTypeSymbol)marked.TargetSymbol));

            context.RegisterSourceOutput(records, (output, record) =>
            {
                // Type can be null here although it is declared otherwise: Describe passes on the
                // null that TypeOf returns for an unsupported type.
                foreach (var field in record.Fields.Where(field => field.Type is null))
                {
                    output.ReportDiagnostic(Diagnostic.Create(
                        UnknownType, null, $"{record.Name}.{field.Name}: {field.DeclaredType} cannot travel in a record"));
                }

                // A List<string> without the attribute is reported, but a list of records is not,
                // because the text fields of those records are checked where they are declared. A
                // property named Guid is exempt.
                foreach (var field in record.Fields.Where(field => field.Type is { HoldsNames: true } && !field.HasTarget && field.Name != "Guid"))
                {
                    output.ReportDiagnostic(Diagnostic.Create(
                        UnknownTarget, null, $"{record.Name}.{field.Name}: say what its text names, as [Refers(To.Dragon)], or To.Nothing"));
                }

                output.AddSource($"{record.Namespace}.{record.Name}.g.cs", RecordWriter.Write(record));
            });
        }

        /// <summary>
        /// Fields are sorted by wire id, so moving a property within the class does not change the
        /// model. The id is unboxed as a short, which throws if the attribute's argument has
        /// another type, even int.
        /// </summary>
        private static RecordModel Describe(INamedTypeSymbol type) => new(
            type.ContainingNamespace.ToDisplayString(),
            type.Name,
            new Values<FieldModel>(
                from property in type.GetMembers().OfType<IPropertySymbol>()
                from attribute in property.GetAttributes()
                where attribute.AttributeClass?.ToDisplayString() == "Kelvar.Data.FieldAttribute"
                let id = (short)attribute.ConstructorArguments[0].Value!
                orderby id
                select new FieldModel(
                    id, property.Name, property.Type.ToDisplayString(FullName), TypeOf(property.Type)!,
                    property.GetAttributes().Any(other => other.AttributeClass?.Name == "RefersAttribute"))));

        private static FieldType? TypeOf(ITypeSymbol type)
        {
            var name = type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
            // Only type arguments are followed, never the fields of a record, so a record that
            // contains itself does not recurse without end. An array is no named type and gets no
            // parts.
            var parts = type is INamedTypeSymbol named
                ? named.TypeArguments.Select(TypeOf).ToImmutableArray()
                : ImmutableArray<FieldType?>.Empty;
            // Lists and maps are recognized by class name and number of type arguments. Whatever
            // matches no case, such as long, an array or int?, has no kind.
            FieldKind? kind = type.SpecialType switch
            {
                SpecialType.System_Boolean => FieldKind.Bool,
                SpecialType.System_Int16 => FieldKind.Int16,
                SpecialType.System_Int32 => FieldKind.Int32,
                SpecialType.System_Double => FieldKind.Double,
                SpecialType.System_String => FieldKind.String,
                _ when type.TypeKind == TypeKind.Enum => FieldKind.Enumeration,
                _ when type.Name == "List" && parts.Length == 1 => FieldKind.List,
                _ when type.Name == "OrderedDictionary" && parts.Length == 2 => FieldKind.Map,
                _ when type.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "RecordAttribute") => FieldKind.Record,
                _ => null,
            };
            // One unsupported part spoils the whole: List<long> has the kind List, but its part is
            // null, so the result is null. An OrderedDictionary<string, List<int>> becomes a Map
            // with the parts String and List, the latter holding Int32.
            return kind is { } known && !parts.Contains(null) ? new FieldType(known, name, new Values<FieldType>(parts!)) : null;
        }
    }
}
