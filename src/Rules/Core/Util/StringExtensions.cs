/*
 * Compares paths by their bare names, case-sensitively; a null on either side gives false, even
 * when both are null.
 */
namespace Zodireru.Toolbox;

/// <summary>Comparisons of file names that ignore folder and extension.</summary>
public static class StringExtensions
{
    public static bool EqualsIgnoreExtension(this string? firstString, string? secondString) =>
        firstString != null && secondString != null && BareName(firstString).SequenceEqual(BareName(secondString));

    /// <summary>
    /// "a/xfoo.png" ends with "b/foo.txt", since "xfoo" ends with "foo".
    /// </summary>
    public static bool EndsWithIgnoreExtension(this string? firstString, string? secondString) =>
        firstString != null && secondString != null && BareName(firstString).EndsWith(BareName(secondString));

    /// <summary>
    /// Drops only the last extension: "a/b.tar.gz" becomes "b.tar".
    /// </summary>
    private static ReadOnlySpan<char> BareName(string path) => Path.GetFileNameWithoutExtension(path.AsSpan());
}
