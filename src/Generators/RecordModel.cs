using System.Linq;

namespace Kelvar.Generators
{
    /// <summary>What a record declares, as plain values without compiler symbols, so that an unchanged record is not generated again.</summary>
    internal sealed record RecordModel(string Namespace, string Name, Values<FieldModel> Fields);

    /// <summary>One field: its wire id and the property that holds it.</summary>
    /// <param name="HasTarget">Whether it says what its text names.</param>
    internal sealed record FieldModel(int Id, string Name, string DeclaredType, FieldType Type, bool HasTarget);

    internal enum FieldKind
    {
        Bool,
        Int16,
        Int32,
        Double,
        String,
        Enumeration,
        Record,
        List,
        Map,
    }

    /// <summary>A field's type, spelled out in full; lists have one part and maps two.</summary>
    internal sealed record FieldType(FieldKind Kind, string Name, Values<FieldType> Parts)
    {
        public bool IsValue => Kind <= FieldKind.Double || Kind == FieldKind.Enumeration;

        public bool HoldsRecords => Kind == FieldKind.Record || (Parts.Count > 0 && Parts[Parts.Count - 1].HoldsRecords);

        /// <summary>Text may name other content; of maps to records only what is in these.</summary>
        public bool HoldsNames => Kind == FieldKind.String || (Parts.Count > 0 && !HoldsRecords && Parts.Any(part => part.HoldsNames));

        public string WireType => Kind switch
        {
            FieldKind.Bool => "Bool",
            FieldKind.Int16 => "I16",
            FieldKind.Int32 or FieldKind.Enumeration => "I32",
            FieldKind.Double => "Double",
            FieldKind.String => "String",
            FieldKind.Record => "Struct",
            FieldKind.List => "List",
            _ => "Map",
        };
    }
}
