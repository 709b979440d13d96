namespace Kelvar.Data;

/// <summary>A named row of values. A column that is missing reads as 0 or no text.</summary>
public abstract class TableData<TTable>
{
    public abstract OrderedDictionary<string, TTable>? GetData();

    public TTable? this[string column] => GetData() is { } data && data.TryGetValue(column, out var value) ? value : default;

    public bool HasNonZeroData => GetData()?.Values.Any(value => !EqualityComparer<TTable>.Default.Equals(value, default)) ?? false;
}
