/*
 * Keeps tables of whole numbers, strings and fractions apart, so a key must be looked up in the
 * table of its type.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All value tables in one record.</summary>
[Record]
public partial class OrvaneDataTables
{
    [Field(1)] public partial OrderedDictionary<string, IntTableData>? IntTables { get; set; }
    [Field(2)] public partial OrderedDictionary<string, StringTableData>? StringTables { get; set; }
    [Field(3)] public partial OrderedDictionary<string, DoubleTableData>? DoubleTables { get; set; }
}
