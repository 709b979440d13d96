/*
 * Reads each entry into a table of its own, converting the cells to TValue through RecordBinder.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Rows of values: "name: {column: 1}", or "name: 1" for the single column "value".</summary>
public sealed class TableSection<TTable, TValue>(string name) : Section where TTable : TableData<TValue>, IComponent, new()
{
    private const string OnlyColumn = "value";

    public override string Name => name;

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var table = new TTable();
        // Comes before the loop, which relies on GetData returning a dictionary.
        table.SetupFields();
        // A node without fields is itself the cell: "name: 1" is read as if it were "name: {value:
        // 1}".
        foreach (var (column, cell) in value.HasFields ? value.Fields.Select(field => (field.Name.RequireText(), field.Value)) : [(OnlyColumn, value)])
        {
            table.GetData()![column] = (TValue)RecordBinder.Value(cell, typeof(TValue))!;
        }

        draft.Add<TablesDatabase>(place, name, table);
    }
}
