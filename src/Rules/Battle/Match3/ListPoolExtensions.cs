/*
 * Copies a sequence into a list from the thread's pool, which the caller must dispose.
 */
namespace Ombrel.Match3Engine.Utilities;

/// <summary>Copies for short use.</summary>
public static class ListPoolExtensions
{
    public static ListPool.List<T> ToPooledList<T>(this IEnumerable<T> enumerable)
    {
        var list = ListPool.GetList<T>();
        list.AddRange(enumerable);
        return list;
    }
}
