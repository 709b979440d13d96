using System.Text.RegularExpressions;

namespace Ombrel.Pirro.Serialization;

/// <summary>Checks that the records of the schema share.</summary>
public static class ValidationHelper
{
    /// <summary>Whether there is nothing to see. A missing text is not blank: it is missing.</summary>
    public static bool IsWhitespace(string? text) => text is not null && text.All(character => character is ' ' or '\t' or '\n' or '\r');

    /// <summary>A check for texts of a pattern. An optional text may also be missing.</summary>
    public static Func<string?, bool> CreatePredicate(string pattern, bool optional)
    {
        var expression = new Regex(pattern, RegexOptions.ExplicitCapture | RegexOptions.Singleline | RegexOptions.CultureInvariant);
        return text => (optional && text is null) || expression.IsMatch(text!);
    }

    /// <summary>Hands the text on when it has content and is not too long.</summary>
    internal static string CheckText(string text, int longest, string name)
    {
        ArgumentNullException.ThrowIfNull(text, name);
        return IsWhitespace(text) || text.Length > longest
            ? throw new ArgumentOutOfRangeException(name, $"It must have content, and at most {longest} characters.")
            : text;
    }
}
