/*
 * Stores one row of fractions and hands it to TableData, whose indexer gives 0 for a missing
 * column.
 */
namespace Kelvar.Data;

/// <summary>A row of fractions by column name.</summary>
[Record]
public partial class DoubleTableData : TableData<double>, IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial OrderedDictionary<string, double>? Data { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? ListIdentifier { get; set; }

    public override OrderedDictionary<string, double>? GetData() => Data;

    /// <summary>
    /// Only for rows made in code; one read without field 2 can keep null.
    /// </summary>
    public void SetupFields() => Data = [];
}
