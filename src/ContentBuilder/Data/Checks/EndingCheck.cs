namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>
/// Finds names in each other's field. Where all entries of a place have a "…_title" in one field and a "…_text" in another, the one that
/// has them the other way round is mistaken.
/// </summary>
public static class EndingCheck
{
    private const int FewestAlike = 3;

    public static IEnumerable<string> FindExchanged(DataNode root) =>
        from place in root.Within()
        where place.IsList || place.HasFields
        let names = (place.IsList ? place.Elements : place.Fields.Select(static field => field.Value)).SelectMany(static entry => NamesIn(entry, "")).ToList()
        let usual = names.GroupBy(static name => name.Path).Select(static alike => (Path: alike.Key, Ending: FindUsual([.. alike.Select(static name => name.Ending)]))).Where(static field => field.Ending is not null).ToDictionary(static field => field.Path, static field => field.Ending)
        from name in names
        where usual.TryGetValue(name.Path, out var ending) && ending != name.Ending && usual.Any(field => field.Key != name.Path && field.Value == name.Ending)
        select name.Node.Mistake($"\"{name.Node.Text}\" stands where all others have a name that ends with \"_{usual[name.Path]}\". Is it in another's place?").Message;

    /// <summary>That of all but one.</summary>
    private static string? FindUsual(List<string> endings) =>
        endings.CountBy(static ending => ending).MaxBy(static ending => ending.Value) is var (ending, count) && count >= FewestAlike && count >= endings.Count - 1 ? ending : null;

    private static IEnumerable<(DataNode Node, string Path, string Ending)> NamesIn(DataNode node, string path) => node.Text is { } text
        ? text.LastIndexOf('_') is > 0 and var at && !text.Contains(' ') ? [(node, path, text[(at + 1)..])] : []
        : node.HasFields ? node.Fields.SelectMany(field => NamesIn(field.Value, $"{path}.{field.Name.Text}")) : [];
}
