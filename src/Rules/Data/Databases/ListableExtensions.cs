namespace Kelvar.Data;

/// <summary>Searches lists of content.</summary>
public static class ListableExtensions
{
    /// <summary>Keeps the items whose unique id holds every word of the filter.</summary>
    public static List<T> Filter<T>(this IEnumerable<T> list, string filter, bool ignoreCase) where T : IGuiListable
    {
        var comparison = ignoreCase ? StringComparison.InvariantCultureIgnoreCase : StringComparison.Ordinal;
        var words = filter.Split(' ');
        return [.. list.Where(item => words.All(word => (item.UniqueId ?? "").Contains(word, comparison)))];
    }
}
