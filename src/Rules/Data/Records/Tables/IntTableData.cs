/*
 * Stores one row of whole numbers for TableData, where a missing column and a stored 0 read alike.
 */
namespace Kelvar.Data;

/// <summary>A row of whole numbers by column name.</summary>
[Record]
public partial class IntTableData : TableData<int>, IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial OrderedDictionary<string, int>? Data { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? ListIdentifier { get; set; }

    public override OrderedDictionary<string, int>? GetData() => Data;

    /// <summary>
    /// Lets code add columns at once; a row that was read may have no dictionary.
    /// </summary>
    public void SetupFields() => Data = [];
}
