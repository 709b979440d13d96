/*
 * Stores one row of texts for TableData, whose indexer gives null for a missing column and whose
 * HasNonZeroData counts each text that isn't null.
 */
namespace Kelvar.Data;

/// <summary>A row of texts by column name.</summary>
[Record]
public partial class StringTableData : TableData<string>, IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial OrderedDictionary<string, string>? Data { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? ListIdentifier { get; set; }

    public override OrderedDictionary<string, string>? GetData() => Data;

    public void SetupFields() => Data = [];
}
