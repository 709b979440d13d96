using System.Text.Json;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;

namespace Kelvar.Desktop.Commands;

/// <summary>Every language has every text once, translated, and with the same things to fill in.</summary>
internal sealed partial class TextCheck : IContentCheck
{
    internal const string Original = "en";

    /// <summary>A single word may be the same in all languages.</summary>
    private const int WordsOfAPhrase = 2;

    private const int MostTimesAsLong = 2;
    private const int LengthOfAWord = 20;

    private static readonly (string Language, string Open, string Close)[] Pairs = [("en", "“", "”"), ("en", "(", ")"), ("de", "„", "“"), ("de", "(", ")")];

    /// <summary>Begins the keys of names that are often the same in all languages.</summary>
    private static readonly string[] Names = ["global_guild_country_", "global_multilogin_"];

    public string What => "languages";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var files = folder.FilesOf<TextKind>().ConvertAll(static file => (File: file, Texts: Read(file)));
        var languages = files.ConvertAll(static file => LanguageOf(file.File)).Distinct().ToList();
        foreach (var (original, texts) in files.Where(static file => LanguageOf(file.File) == Original))
        {
            foreach (var language in languages.Where(static language => language != Original))
            {
                var name = original.Name[..^Original.Length] + language;
                var translation = files.Find(file => file.File.Name == name);
                var file = translation.File ?? new SourceFile($"{folder.Path}/texts/{name}.json", name);
                foreach (var (key, mistake) in Compare(texts, translation.Texts ?? []))
                {
                    yield return Tell(file, translation.Texts?.ContainsKey(key) == true ? key : null, mistake);
                }
            }
        }

        var doubled = files.SelectMany(static file => file.Texts.Keys.Select(key => (Key: key, file.File))).GroupBy(static text => (text.Key, LanguageOf(text.File)), static text => text.File);
        foreach (var text in doubled.Where(static places => places.Skip(1).Any()))
        {
            yield return Tell(text.Last(), text.Key.Key, $"The text \"{text.Key.Key}\" stands in {text.First().Name}.json too. Remove one of them.");
        }

        var pages = folder.FilesOf<ServedPictureKind>().Where(static file => file.Extension == ".html").ToDictionary(static page => page.Name);
        foreach (var page in pages.Values.Where(static page => LanguageOf(page) == Original))
        {
            foreach (var language in languages.Where(language => !pages.ContainsKey(page.Name[..^Original.Length] + language)))
            {
                yield return $"{page.Path}(1): There is no such page in \"{language}\". Translate it, and let the name end with _{language}.html.";
            }
        }

        foreach (var (file, texts) in files)
        {
            foreach (var alike in texts.Where(static text => Named().IsMatch(text.Key)).GroupBy(static text => text.Value, static text => text.Key).Where(static keys => keys.Skip(1).Any()))
            {
                yield return Tell(file, alike.Last(), $"\"{alike.Last()}\" is called \"{alike.Key}\" like \"{alike.First()}\". Find another name.");
            }

            foreach (var (key, text) in texts)
            {
                if (Opened().Matches(text).Select(static tag => tag.Groups[1].Value).FirstOrDefault(tag => !text.Contains($"</{tag}>")) is { } open)
                {
                    yield return Tell(file, key, $"The <{open}> in \"{key}\" has no end. Write </{open}> behind what it is for.");
                }

                if (Closed().Matches(text).Select(static tag => tag.Groups[1].Value).FirstOrDefault(tag => !text.Contains($"<{tag}")) is { } closed)
                {
                    yield return Tell(file, key, $"The </{closed}> in \"{key}\" ends nothing. Write <{closed}> before what it is for, or remove it.");
                }

                if (Unknown().Match(text) is { Success: true } unknown)
                {
                    yield return Tell(file, key, $"Players would see the {unknown.Value} in \"{key}\". Check the word in it.");
                }

                foreach (var (first, last) in Pairs.Where(pair => pair.Language == LanguageOf(file) && text.Split(pair.Open).Length > text.Split(pair.Close).Length).Select(static pair => (pair.Open, pair.Close)))
                {
                    yield return Tell(file, key, $"The {first} in \"{key}\" has no end. Write {last} behind what it is for.");
                }

                if (text.Contains('\\'))
                {
                    yield return Tell(file, key, $"Players would see the \\ in \"{key}\". A new line is \\n, with one \\.");
                }

                if (LanguageOf(file) == Original && text.Contains("{1}") && !text.Contains("{0}"))
                {
                    yield return Tell(file, key, $"The text \"{key}\" has a {{1}}, but the placeholders begin with {{0}}.");
                }
            }
        }
    }

    internal static Dictionary<string, string> Read(SourceFile file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(file.Bytes) ?? [];
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }
    }

    private static IEnumerable<(string Key, string Mistake)> Compare(Dictionary<string, string> original, Dictionary<string, string> translation)
    {
        foreach (var (key, text) in original)
        {
            if (!translation.TryGetValue(key, out var translated))
            {
                yield return (key, $"The text \"{key}\" is missing. Translate \"{text}\".");
            }
            else if (string.IsNullOrWhiteSpace(text) != string.IsNullOrWhiteSpace(translated))
            {
                yield return (key, $"The text \"{key}\" is empty in one language only. Write it in both.");
            }
            else if (!Gaps(text).SetEquals(Gaps(translated)))
            {
                yield return (key, $"The text \"{key}\" has other placeholders or signs than the English one. Use {string.Join(", ", Gaps(text))}.");
            }
            else if (NumbersIn(text) is { Count: > 0 } numbers && NumbersIn(translated) is { Count: > 0 } others && !numbers.SetEquals(others))
            {
                yield return (key, $"The text \"{key}\" says {string.Join(" and ", others)}, and the English one {string.Join(" and ", numbers)}. Check the numbers.");
            }
            else if (IsOutOfProportion(text, translated) || IsOutOfProportion(translated, text))
            {
                yield return (key, $"The text \"{key}\" has {translated.Length} letters, and the English one {text.Length}. Check whether it says the same, and shorten it.");
            }
            else if (IsUntranslated(text, translated) && !Array.Exists(Names, key.StartsWith))
            {
                yield return (key, $"The text \"{key}\" is still English. Translate \"{text}\".");
            }
        }

        foreach (var key in translation.Keys.Except(original.Keys))
        {
            yield return (key, $"The text \"{key}\" has no English original. Check its name.");
        }
    }

    /// <summary>Short words differ much from language to language, whole sentences hardly.</summary>
    private static bool IsOutOfProportion(string text, string other) => other.Length > (MostTimesAsLong * text.Length) + LengthOfAWord;

    internal static bool IsUntranslated(string text, string? translated) => text == translated && Word().Count(Mark().Replace(text, "")) >= WordsOfAPhrase;

    private static string Tell(SourceFile file, string? key, string mistake) => $"{file.Path}({(key == null ? 1 : Lines.Find(file.Text, $"\"{key}\":"))}): {mistake}";

    internal static string LanguageOf(SourceFile file) => file.Name[(file.Name.LastIndexOf('_') + 1)..];

    /// <summary>Without what separates their thousands, which differs.</summary>
    private static HashSet<string> NumbersIn(string text) => [.. Number().Matches(Mark().Replace(text, "")).Select(static number => Separator().Replace(number.Value, ""))];

    private static HashSet<string> Gaps(string text) => [.. Gap().Matches(text).Select(match => match.Value)];

    [GeneratedRegex(@"\{\d+\}|\[\w+\]|\$\{[a-z]\w*\}|<sprite=\d+>")]
    private static partial Regex Gap();

    [GeneratedRegex(@"\d[\d.,]*")]
    private static partial Regex Number();

    [GeneratedRegex("[.,]")]
    private static partial Regex Separator();

    /// <summary>What the game's texts don't know, and so show as it is.</summary>
    [GeneratedRegex(@"<(?!/?(br|color|size|voffset|space|sprite|sup|style)\b)/?[A-Za-z][^<>]*>")]
    private static partial Regex Unknown();

    /// <summary>What stands in a text and isn't read aloud.</summary>
    [GeneratedRegex(@"<[^>]*>|\{\d+\}|\[\w+\]|\$\{[a-z]\w*\}")]
    private static partial Regex Mark();

    /// <summary>What holds for the rest of the text, unless it ends.</summary>
    [GeneratedRegex("<(color|size|sup)(?:=[^>]*)?>")]
    private static partial Regex Opened();

    [GeneratedRegex("</(color|size|sup)>")]
    private static partial Regex Closed();

    /// <summary>What players tell apart by its name. An easier great dragon is the same one.</summary>
    [GeneratedRegex("^(dragon_name|region|chapter)_(?!.*_easy$)")]
    private static partial Regex Named();

    [GeneratedRegex(@"\p{L}{2,}")]
    private static partial Regex Word();
}
