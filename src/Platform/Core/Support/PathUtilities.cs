namespace Ombrel.Support;

/// <summary>Paths as texts with '/' between the names, handled alike on every system. They never climb above their start.</summary>
public static class PathUtilities
{
    private const char Separator = '/';

    public static IReadOnlyList<string> Parse(string? input, out bool absolute)
    {
        absolute = input is [Separator, ..];
        return (input ?? "").Split(Separator, StringSplitOptions.RemoveEmptyEntries);
    }

    public static string Unparse(IEnumerable<string> segments, bool absolute) =>
        (absolute ? "/" : "") + string.Join(Separator, segments);

    /// <summary>Resolves "." and "..".</summary>
    public static IReadOnlyList<string> Cleanup(IEnumerable<string> segments)
    {
        var kept = new List<string>();
        foreach (var segment in segments.Where(segment => segment != "."))
        {
            if (segment != "..")
            {
                kept.Add(segment);
            }
            else if (kept.Count > 0)
            {
                kept.RemoveAt(kept.Count - 1);
            }
        }

        return kept;
    }

    public static string Canonicalize(string path)
    {
        var segments = Parse(path, out var absolute);
        return absolute
            ? Unparse(Cleanup(segments), absolute)
            : throw new ArgumentException("Path is not absolute.", nameof(path));
    }

    /// <summary>Joins the paths. Only the first may be absolute, so that no name leads elsewhere.</summary>
    public static string Combine(params IReadOnlyList<string> paths)
    {
        var segments = new List<string>();
        var fromRoot = false;
        for (var index = 0; index < paths.Count; index++)
        {
            segments.AddRange(Parse(paths[index], out var absolute));
            if (absolute && index > 0)
            {
                throw new ArgumentException($"File path #{index + 1} is absolute", nameof(paths));
            }

            fromRoot |= absolute;
        }

        return Unparse(Cleanup(segments), fromRoot);
    }

    public static string? FixDirectorySeparator(string? path) =>
        path?.Replace(Path.AltDirectorySeparatorChar, Path.DirectorySeparatorChar);
}
