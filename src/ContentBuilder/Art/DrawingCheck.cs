/*
 * Searches the text of an SVG file with regular expressions, without parsing its XML. Four queries
 * yield places with reasons: wrong colours, references to missing ids, unknown path letters, and
 * texts or pictures from elsewhere. Check throws a ContentException for the first find, and only
 * without one asks whether there is any colour at all.
 */
using System.Drawing;
using System.Text.RegularExpressions;

namespace Kelvar.ContentBuilder.Art;

/// <summary>Finds values that a drawing program would never write, and that are passed over in silence: the shape would be black, or missing.</summary>
internal static partial class DrawingCheck
{
    public static void Check(SourceFile file)
    {
        var text = file.Text;
        var colours =
            from colour in Colour().Matches(text)
            where !IsColour(colour.Groups[2].Value)
            select (colour.Index, Reason: $"{colour.Groups[1].Value} needs a colour such as #3DA5F4, not \"{colour.Groups[2].Value}\".");
        var lost =
            from reference in Reference().Matches(text)
            where !text.Contains($"id=\"{reference.Groups[1].Value}\"", StringComparison.Ordinal)
            select (reference.Index, Reason: $"The drawing has nothing with the id \"{reference.Groups[1].Value}\". Check its name.");
        // The letters let through are the path commands and E, which occurs in numbers such as
        // 1e-3. "M0 0 K5 5" is reported for its K.
        var outlines =
            from outline in Outline().Matches(text)
            select (outline.Index, Reason: $"No outline has a \"{outline.Groups[1].Value}\", and what follows it would be missing. Check the letter.");
        var foreign =
            from part in Foreign().Matches(text)
            select (part.Index, Reason: part.Value == "<text"
                ? "Its letters would look different on every machine. Turn them into outlines."
                : "It shows a picture from elsewhere, which players would miss. Draw it here, or embed it.");
        if (colours.Concat(lost).Concat(outlines).Concat(foreign).FirstOrDefault() is (var place, { } reason))
        {
            throw new ContentException(file, reason, text.AsSpan(0, place).Count('\n') + 1);
        }

        if (!Coloured().IsMatch(text))
        {
            throw new ContentException(file, "Nothing in the drawing has a colour, so it would be all black. Export it with its colours.");
        }
    }

    /// <summary>
    /// A value with a parenthesis must start with rgb or hsl, or refer to an id, as url(#light)
    /// does. Other words are looked up as .NET colour names, which are spelled with "gray", hence
    /// the replacement.
    /// </summary>
    private static bool IsColour(string value) => value switch
    {
        "none" or "currentColor" or "inherit" => true,
        _ when value.StartsWith('#') => Digits().IsMatch(value),
        _ when value.Contains('(') => value.StartsWith("rgb", StringComparison.Ordinal) || value.StartsWith("hsl", StringComparison.Ordinal) || Reference().IsMatch(value),
        _ => Color.FromName(value.Replace("grey", "gray", StringComparison.OrdinalIgnoreCase)).IsKnownColor,
    };

    [GeneratedRegex("\\b(fill|stroke|stop-color|flood-color)=\"([^\"]*)\"")]
    private static partial Regex Colour();

    /// <summary>
    /// Takes 3, 4, 6 or 8 digits: #3DA5F4 passes, #3DA5F does not.
    /// </summary>
    [GeneratedRegex("^#([0-9A-Fa-f]{3,4}|[0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$")]
    private static partial Regex Digits();

    /// <summary>As in fill="url(#light)" or href="#wing".</summary>
    [GeneratedRegex("(?:url\\('?|href=\")#([^)\"']+)")]
    private static partial Regex Reference();

    /// <summary>A colour, or a picture that brings its own.</summary>
    [GeneratedRegex("\\b(fill|stroke)[=:]|<image\\b")]
    private static partial Regex Coloured();

    /// <summary>A text, or an image that is not embedded.</summary>
    [GeneratedRegex("<text\\b|<image\\b(?![^>]*href=\"data:)")]
    private static partial Regex Foreign();

    /// <summary>The first letter of a path that draws nothing.</summary>
    [GeneratedRegex("\\sd=\"[^\"]*?([A-Za-z-[MmLlHhVvCcSsQqTtAaZzEe]])")]
    private static partial Regex Outline();
}
