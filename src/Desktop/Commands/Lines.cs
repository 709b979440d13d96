namespace Kelvar.Desktop.Commands;

/// <summary>Finds the line that a mistake is about.</summary>
internal static class Lines
{
    /// <summary>The first line that holds one of these words, or else the first of all.</summary>
    public static int Find(string text, params IEnumerable<string> words)
    {
        var lines = text.Split('\n');
        return 1 + words.Select(word => Array.FindIndex(lines, line => line.Contains(word, StringComparison.Ordinal))).FirstOrDefault(static line => line >= 0);
    }
}
