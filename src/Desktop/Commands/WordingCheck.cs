/*
 * Tests texts against a table of patterns, each bound to one language or to all, and tells for
 * each broken rule what to write instead. The outer FindMistakes goes through the text files,
 * takes the language from the file's name and puts path and line before each mistake. The inner
 * one does the matching on a bare text. WorldCheck calls it too, for letters and chat lines, so a
 * new rule in the table reaches those as well. Rules don't know of each other, and one text can
 * break several.
 */
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;

namespace Kelvar.Desktop.Commands;

/// <summary>All texts use one word for one thing, and write numbers as the game does.</summary>
internal sealed class WordingCheck : IContentCheck
{
    /// <summary>
    /// FindMistakes recognises rules for all languages by a language of length zero, not by
    /// comparing with this constant, so the two must change together. Thousands show how rules
    /// divide: "12000" is found in any language, "12,000" only in German and "12.000" only in
    /// English.
    /// </summary>
    private const string AnyLanguage = "";

    /// <summary>What is found, in which language, and what stands there instead.</summary>
    private static readonly (string Language, Regex Found, string Instead)[] Rules =
    [
        (AnyLanguage, new(@"\bx ?[\d{]|[\d}] ?x\b"), "\"×\" before the number, as in \"×5\""),
        (AnyLanguage, new(@"[\d}] ?- ?[\d{]"), "\"–\" between two numbers, as in \"3–9\""),
        (AnyLanguage, new(@"\b(2[4-9]|[3-9]\d|\d{3,})\s?(h|hours|Std\.|Stunden)\b"), "days and hours, as in \"3d 4h\""),
        (AnyLanguage, new(@"(?<![#\d.,])[1-9]\d{3,}"), "separators in long numbers, as in \"12,000\""),
        (AnyLanguage, new(@"\b(TODO|FIXME|TBD)\b|\b[Ll]orem ipsum"), "what players shall read"),
        (AnyLanguage, new(@"\p{L}  +\p{L}"), "one space between two words"),
        (AnyLanguage, new(@"\p{L}([,;:!?…]+\p{L}|\.\p{Lu}\p{Ll})"), "a space after the sign"),
        ("en", new(@"\b\d{1,3}(\.\d{3})+\b"), "a comma between thousands, as in \"12,000\""),
        ("de", new(@"\b\d{1,3}(,\d{3})+\b"), "a point between thousands, as in \"12.000\""),
        ("en", new(@"\b(der|das|und|ein|eine|einen|für|mit|dein|deine|nicht)\b", RegexOptions.IgnoreCase), "English here"),
        ("en", new(@"\b(the|a|an|is|are|to|of|and|in|for|with|your|you|on|at) \1\b"), "the word once"),
        ("en", new(@"\p{L} [,.;:!?](?!\.)"), "no space before the sign"),
        ("en", new(@"\b(of|by|from|with|into) it['’]s\b", RegexOptions.IgnoreCase), "\"its\" for what belongs to it"),
        ("en", new(@"\b(could|should|would|must) of\b", RegexOptions.IgnoreCase), "\"have\""),
        ("en", new(@"[\d}\]]\s%"), "\"%\" without a space"),
        ("en", new(@"\bclaim", RegexOptions.IgnoreCase), "\"collect\""),
        ("en", new(@"\bleaderboard", RegexOptions.IgnoreCase), "\"ranking\""),
        ("en", new(@"\bspirit\b", RegexOptions.IgnoreCase), "\"charge\""),
        ("en", new(@"\balphas?\b", RegexOptions.IgnoreCase), "\"great dragon\""),
        ("en", new(@"\bmissions?\b", RegexOptions.IgnoreCase), "\"task\""),
        ("de", new(@"(?<![\p{L}\p{P}])“\p{L}"), "„ at the beginning, and “ at the end"),
        ("de", new(@"\b(the|and|of|your|with)\b", RegexOptions.IgnoreCase), "German here"),
        ("de", new(@"\b(und|ist|sind|ein|eine|einen|im|zu|von|mit|für|dein|deine|du|auf|nicht) \1\b"), "the word once"),
        ("de", new(@"\p{L} [,.;:!?](?!\.)"), "no space before the sign"),
        ("de", new(@"\p{Ll} (Sie|Ihnen)\b"), "\"du\", as to a friend"),
        ("de", new(@"[\d}\]] ?%"), "\"\\u00A0%\", with a space that doesn't break"),
        ("de", new(@"\b(Tippe|Besieg|Nutz|Wische)\b"), "\"Tipp\", \"Besiege\", \"Nutze\" and \"Wisch\""),
        ("de", new(@"\beinsammel", RegexOptions.IgnoreCase), "\"abholen\""),
        ("de", new(@"\bbestenliste", RegexOptions.IgnoreCase), "\"Rangliste\""),
        ("de", new(@"\bviolett", RegexOptions.IgnoreCase), "\"lila\""),
        ("de", new(@"\b(zücht|zucht)", RegexOptions.IgnoreCase), "\"paaren\""),
        ("de", new(@"\b(Geist(es)?|Schwung)\b"), "\"Ladung\""),
        ("de", new(@"\b(Lebenspunkt|Gesundheit)"), "\"Leben\""),
        ("de", new(@"\bkritische[nr]? Treffer", RegexOptions.IgnoreCase), "\"Volltreffer\""),
        ("de", new(@"\bRaids?\b"), "\"Raubzug\""),
        ("de", new(@"\bMission"), "\"Aufgabe\""),
        ("de", new(@"\bEdelstein"), "\"Stein\""),
    ];

    public string What => "wording";

    /// <summary>
    /// The language is what follows the last underscore of the file's name, as "de" in "texts_de".
    /// Without an underscore the whole name counts as the language. The line is found by searching
    /// the file for the key in quotes with a colon right behind it, so it depends on that spelling.
    /// A rule gives at most one mistake per text, with its first match: a second "5x" shows up only
    /// once the first is put right.
    /// </summary>
    public IEnumerable<string> FindMistakes(CheckedFolder folder) =>
        from file in folder.FilesOf<TextKind>()
        from text in TextCheck.Read(file)
        from mistake in FindMistakes(text.Key, text.Value, file.Name[(file.Name.LastIndexOf('_') + 1)..])
        select $"{file.Path}({Lines.Find(file.Text, $"\"{text.Key}\":")}): {mistake}";

    /// <summary>What breaks the rules in one text.</summary>
    internal static IEnumerable<string> FindMistakes(string name, string text, string language) =>
        from rule in Rules
        where (rule.Language.Length == 0 || rule.Language == language) && rule.Found.IsMatch(text)
        select $"\"{rule.Found.Match(text)}\" in \"{name}\" breaks the rules of content/README.md. Write {rule.Instead}.";
}
