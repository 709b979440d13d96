/*
 * Checks small helpers for collections, file names, sorting and compression. The tests share no
 * state, and each pins a result at an edge, such as a duplicate, a missing name or an empty text.
 */
using Zodireru.Toolbox;

namespace Kelvar.Rules.Tests.Core;

public sealed class UtilTests
{
    [Fact]
    public void Only_new_items_are_added()
    {
        var list = new List<string> { "a" };

        // One known item is enough for false, but "b" is still added, as the final list shows.
        Assert.False(list.AddExclusive(["a", "b"]));
        Assert.True(list.AddExclusive("c"));
        Assert.Equal(["a", "b", "c"], list);
    }

    [Fact]
    public void Pairs_that_are_there_already_are_skipped_but_a_different_value_is_an_error()
    {
        var dictionary = new Dictionary<string, int> { ["a"] = 1 };

        dictionary.SafeAddRange([new("a", 1), new("b", 2)]);
        Assert.Equal(2, dictionary.Get("b"));

        // Only a pair equal in key and value is skipped; "a" with 3 instead of 1 throws.
        Assert.Throws<ArgumentException>(() => dictionary.SafeAddRange([new("a", 3)]));
        var error = Assert.Throws<KeyNotFoundException>(() => dictionary.Get("c"));
        Assert.Equal("The key 'c' was not present in the dictionary", error.Message);
    }

    /// <summary>
    /// "a/x.png" and "b/x.jpg" both come down to "x". The ending is looked for in the first name
    /// only, so swapping the two names changes the answer, and a null first name gives false
    /// instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("a/x.png", "b/x.jpg", true, true)]
    [InlineData("news_banner.png", "banner.jpg", false, true)]
    [InlineData("banner.png", "news_banner.png", false, false)]
    [InlineData(null, "banner.png", false, false)]
    public void File_names_are_compared_without_folder_and_extension(string? first, string second, bool equal, bool endsWith)
    {
        Assert.Equal(equal, first.EqualsIgnoreExtension(second));
        Assert.Equal(endsWith, first.EndsWithIgnoreExtension(second));
    }

    [Fact]
    public void Sorted_containers_can_keep_equal_keys()
    {
        int[] keys = [1, 3, 2, 3];
        // A SortedList refuses a key that compares as equal to one it holds, so these comparers
        // must not report two equal keys as equal. Looking up an entry by its key therefore can't
        // be relied on.
        var ascending = new SortedList<int, int>(new DuplicateKeyComparer<int>());
        var descending = new SortedList<int, int>(new InvertedDuplicateKeyComparer<int>());
        foreach (var key in keys)
        {
            ascending.Add(key, 0);
            descending.Add(key, 0);
        }

        Assert.Equal([1, 2, 3, 3], ascending.Keys);
        Assert.Equal([3, 3, 2, 1], descending.Keys);
    }

    [Fact]
    public void The_second_ordering_decides_between_equals()
    {
        var words = new List<string> { "bb", "ab", "c" };
        // "c" wins by length; "ab" and "bb" tie there, so the ordinal comparison decides.
        words.Sort(new CompositeSort<string>([(l, r) => l.Length.CompareTo(r.Length), string.CompareOrdinal]).Sort);
        Assert.Equal(["c", "ab", "bb"], words);
    }

    [Theory]
    [InlineData("")]
    [InlineData("Über die Brücke")]
    public void Compressed_text_comes_back_whole(string text)
    {
        var compressed = CompressionUtil.CompressToBase64(text);

        // These two bytes open every gzip stream, so the empty text must yield a real stream too.
        Assert.Equal([0x1F, 0x8B], Convert.FromBase64String(compressed)[..2]);
        Assert.Equal(text, CompressionUtil.UncompressFromBase64ToString(compressed));
    }
}
