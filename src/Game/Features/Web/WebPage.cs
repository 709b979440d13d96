/*
 * Reads a page with patterns instead of a full parser: Element finds the blocks, ToText strips
 * each one, and blocks left empty are dropped. The first title or h1 becomes the title, and the
 * rest become passages in page order.
 */
using System.Net;
using System.Text.RegularExpressions;

namespace Kelvar;

/// <summary>What can be read of a page: its title, and its headings and paragraphs without their markup.</summary>
public sealed partial record WebPage(string Title, IReadOnlyList<WebPage.Passage> Passages)
{
    public static WebPage Read(string html)
    {
        var elements = Element().Matches(html)
            .Select(element => (Tag: element.Groups["tag"].Value.ToLowerInvariant(), Text: ToText(element.Groups["content"].Value)))
            .Where(element => element.Text.Length > 0)
            .ToList();
        // Find yields a default tuple with null text if nothing matches, hence the empty title.
        return new WebPage(
            elements.Find(element => element.Tag is "title" or "h1").Text ?? "",
            [
                .. from element in elements
                   where element.Tag is not ("title" or "h1")
                   select new Passage(element.Tag == "li" ? $"• {element.Text}" : element.Text, IsHeading: element.Tag[0] == 'h'),
            ]);
    }

    /// <summary>
    /// Decoding comes after the tags are removed, so escaped angle brackets survive as text.
    /// </summary>
    private static string ToText(string html) => WebUtility.HtmlDecode(Blanks().Replace(Tag().Replace(html, ""), " ")).Trim();

    /// <summary>
    /// The closing tag needn't match the opening one, as NonBacktracking allows no backreferences.
    /// </summary>
    [GeneratedRegex(@"<(?<tag>title|h[1-6]|p|li)(\s[^>]*)?>(?<content>.*?)</(title|h[1-6]|p|li)>", RegexOptions.IgnoreCase | RegexOptions.Singleline | RegexOptions.NonBacktracking)]
    private static partial Regex Element();

    [GeneratedRegex("<[^<>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks();

    public sealed record Passage(string Text, bool IsHeading = false);
}
