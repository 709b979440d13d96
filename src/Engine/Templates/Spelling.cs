namespace Kelvar.Engine;

/// <summary>Finds what somebody may have meant.</summary>
public static class Spelling
{
    /// <summary>A half-sentence that offers the closest known name, or nothing when none is close.</summary>
    public static string Hint(string name, IEnumerable<string> known) =>
        Closest(name, known) is { } meant ? $" Is \"{meant}\" meant?" : "";

    public static string? Closest(string name, IEnumerable<string> known) => known
        .Select(candidate => (candidate, Distance: Distance(name, candidate)))
        .Where(pair => pair.Distance <= Math.Max(1, name.Length / 3))
        .OrderBy(pair => pair.Distance)
        .Select(pair => pair.candidate)
        .FirstOrDefault();

    /// <summary>Number of letters to add, drop or exchange.</summary>
    public static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var same = char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1;
                (corner, row[j]) = (row[j], Math.Min(corner + same, Math.Min(row[j], row[j - 1]) + 1));
            }
        }

        return row[^1];
    }
}
