/*
 * Compares the texts of all languages with the English ones and yields each mistake with path and
 * line. FindMistakes reads all files first, then sets each English file against its counterpart in
 * every other language, with FindRenamed and Compare. Next it merges the files of each language
 * into one table, because the checkers that follow look at a language as a whole. At last it looks
 * for names that stand twice and for wrong signs within single texts. The patterns at the end
 * decide for all these steps what a placeholder, a number or a word is.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Art;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>Every language has every text once, translated, and with the same things to fill in.</summary>
internal sealed partial class TextCheck : IContentCheck
{
    internal const string Original = "en";

    /// <summary>A single word may be the same in all languages.</summary>
    private const int WordsOfAPhrase = 2;

    /// <summary>
    /// Shorter texts, such as labels on buttons, may end with a full stop in one language and
    /// without it in the other.
    /// </summary>
    private const int WordsOfASentence = 5;

    /// <summary>
    /// Together with LengthOfAWord this is the limit in IsOutOfProportion: for 10 letters the other
    /// text may have 1.5 * 10 + 16 = 31, for 100 letters 166. The fixed part matters for short
    /// texts, the factor for long ones.
    /// </summary>
    private const double MostTimesAsLong = 1.5;
    /// <summary>
    /// Among fewer than five texts, two alike don't show that the others have names of their own by
    /// intent.
    /// </summary>
    private const int FewestOfKind = 5;

    /// <summary>Letters that are wrong in a misspelt name.</summary>
    private const int MostSlips = 2;
    private const int LengthOfAWord = 16;

    /// <summary>
    /// Kept for each language, because “ opens in English and closes in German. A text is told if
    /// it has more opening signs than closing ones; a closing one alone, as in "1)", is allowed.
    /// </summary>
    private static readonly (string Language, string Open, string Close)[] Pairs = [("en", "“", "”"), ("en", "(", ")"), ("de", "„", "“"), ("de", "(", ")")];

    /// <summary>Begins the keys of units.</summary>
    private const string Times = "global_time_";

    /// <summary>Begins the keys of names that are often the same in all languages.</summary>
    private static readonly string[] Names = ["global_guild_country_", "global_multilogin_"];

    public string What => "languages";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        // All files are read before the first comparison, so one with broken JSON ends the whole
        // check with the ContentException of Read.
        var files = folder.FilesOf<TextKind>().ConvertAll(static file => (File: file, Texts: Read(file)));
        var languages = files.ConvertAll(static file => LanguageOf(file.File)).Distinct().ToList();
        // Counts in how many texts of all languages a placeholder stands. Gaps gives a set, so a
        // text that repeats one counts once.
        var uses = files.SelectMany(static file => file.Texts.Values.SelectMany(Gaps)).CountBy(static gap => gap).ToDictionary();
        foreach (var (original, texts) in files.Where(static file => LanguageOf(file.File) == Original))
        {
            foreach (var language in languages.Where(static language => language != Original))
            {
                // "quests_en" becomes "quests_de": the language is cut off the end and the other
                // one put there.
                var name = original.Name[..^Original.Length] + language;
                var translation = files.Find(file => file.File.Name == name);
                // Find gives an empty pair when the language lacks the file. The SourceFile made
                // here only lends its path to the messages; all its texts are missing then, so
                // Tell gets no key and never searches its text.
                var file = translation.File ?? new SourceFile($"{folder.Path}/texts/{name}.json", name);
                var renamed = FindRenamed(texts, translation.Texts ?? []);
                foreach (var (key, other) in renamed)
                {
                    yield return Tell(original, key, $"The text \"{key}\" is called \"{other}\" in {Path.GetFileName(file.Path)}. Give both the same name.");
                }

                // The placeholder that no other text has is the misspelt one.
                var misspelt = (
                    from text in texts
                    from gap in Gaps(text.Value)
                    where gap[0] is '[' or '$' && uses[gap] == 1 && translation.Texts?.GetValueOrDefault(text.Key)?.Contains(gap) == false
                    select (text.Key, Gap: gap)).DistinctBy(static text => text.Key).ToDictionary();
                foreach (var (key, gap) in misspelt)
                {
                    // Only placeholders that stand in more than one text are offered as the right
                    // spelling, which keeps other misspelt ones out of the hint.
                    yield return Tell(original, key, $"No other text has the {gap} of \"{key}\".{Spelling.Hint(gap, uses.Keys.Where(other => uses[other] > 1))} Check it.");
                }

                // What was told above as renamed or misspelt is left out, under both of its names.
                // Otherwise a renamed text would come up again, once as missing and once as having
                // no English original.
                foreach (var (key, mistake) in Compare(texts, translation.Texts ?? []).Where(text => !renamed.ContainsKey(text.Key) && !renamed.ContainsValue(text.Key) && !misspelt.ContainsKey(text.Key)))
                {
                    yield return Tell(file, translation.Texts?.ContainsKey(key) == true ? key : null, mistake);
                }
            }
        }

        // Grouped by key and language, so the same key in "quests_en" and "quests_de" is right,
        // but in two English files it is told, at the last of them.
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

        // A key that stands in two files of a language would make ToDictionary throw, so
        // DistinctBy keeps the first. The loops below search the files in the same order to get
        // from a key back to its file, and so find the one whose text was kept.
        var whole = languages.ToDictionary(static language => language, language => files.Where(file => LanguageOf(file.File) == language).SelectMany(static file => file.Texts).DistinctBy(static text => text.Key).ToDictionary());
        // Kept as a list because it is told here and asked again below, where FindOldPlaces would
        // otherwise complain about the same keys.
        var confused = languages.Where(language => language != Original && whole.ContainsKey(Original)).SelectMany(language => OtherNames.Find(whole[language], whole[Original]).Select(text => (Language: language, text.Key, text.Named, text.Meant))).ToList();
        foreach (var (language, key, named, meant) in confused)
        {
            yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" speaks of \"{named}\", and the English one of what is called \"{meant}\" here. Check the text, and both names.");
        }

        // Pairs each translation with English in both directions, for example (de, en) and (en,
        // de), as the mistake may be on either side. Two translations are never compared with each
        // other.
        foreach (var (language, other) in languages.Where(static language => language != Original).SelectMany(static language => new[] { (language, Original), (Original, language) }).Where(pair => whole.ContainsKey(pair.Item1) && whole.ContainsKey(pair.Item2)))
        {
            foreach (var (key, model) in CopiedTexts.Find(whole[language], whole[other]))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" says the same as \"{model}\", but not in \"{other}\". Was it copied?");
            }

            foreach (var (key, place) in OtherNames.FindOldPlaces(whole[language], whole[other]).Where(text => !confused.Exists(found => found.Key == text.Key)))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" doesn't speak of \"{place}\", as it does in \"{other}\". Was the place renamed?");
            }

            foreach (var (key, called, name) in ForgottenNames.Find(whole[language], whole[other]))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" speaks of \"{called}\", and in \"{other}\" of somebody who is called \"{name}\" here. Was a dragon renamed?");
            }
        }

        foreach (var language in languages.Where(language => language != Original && whole.ContainsKey(Original)))
        {
            foreach (var key in ForeignTexts.FindExchanged(whole[Original], whole[language]))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" is in \"{Original}\", and the one there in \"{language}\". Exchange the two.");
            }
        }

        // Without any English file there is nothing to search, and the loop gets an empty list.
        foreach (var (key, word, meant) in whole.TryGetValue(Original, out var english) ? GluedWords.Find(english, folder.RightWords) : [])
        {
            yield return Tell(files.Find(file => LanguageOf(file.File) == Original && file.Texts.ContainsKey(key)).File, key, Misspellings.Tell(key, word, meant));
        }

        foreach (var (language, (key, word, meant)) in whole.SelectMany(texts => Misspellings.Find([.. texts.Value.Select(static text => (text.Key, text.Value))], [], folder.RightWords).Select(found => (texts.Key, found))))
        {
            yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, Misspellings.Tell(key, word, meant));
        }

        foreach (var language in languages.Where(language => language != Original && whole.ContainsKey(Original)))
        {
            foreach (var (key, name) in UnknownWords.FindNames(whole[Original], whole[language]))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == Original && file.Texts.ContainsKey(key)).File, key, $"Only \"{key}\" knows a \"{name}\". Was somebody renamed?");
            }

            // Keys that begin with one of Names are left out here as in Compare, since their texts
            // may rightly stay the same.
            foreach (var key in UntranslatedWords.Find(whole[Original], whole[language]).Where(static key => !Array.Exists(Names, key.StartsWith)))
            {
                yield return Tell(files.Find(file => LanguageOf(file.File) == language && file.Texts.ContainsKey(key)).File, key, $"The text \"{key}\" is still English, and other texts have a translation for \"{whole[Original][key]}\". Translate it.");
            }
        }

        foreach (var language in languages)
        {
            var all = files.Where(file => LanguageOf(file.File) == language).ToList();
            // All titles of a language make up one kind, whatever the rest of their keys, so they
            // share a single group.
            var titles = all.SelectMany(static file => FindNamesakes(file.Texts.Where(static text => text.Key.EndsWith("_title", StringComparison.Ordinal)).GroupBy(static _ => 0)));
            // ByKind puts "quest_fire_name" under "_fire_name", "quest__name" and "quest_fire_",
            // each with the place of the gap, and so beside "quest_ice_name" in the second.
            // FindNamesakes tells a kind only if exactly one name in it is doubled, and that by
            // exactly two texts; three alike, or two such pairs, look intended. The same two may
            // be found in several kinds, hence Distinct.
            foreach (var (first, second) in FindNamesakes(ByKind(all.SelectMany(static file => file.Texts).DistinctBy(static text => text.Key))).Concat(titles).Distinct())
            {
                var (file, texts) = all.Find(file => file.Texts.ContainsKey(second));
                yield return Tell(file, second, $"\"{second}\" is called \"{texts[second]}\" like \"{first}\", and all others of their kind have names of their own. Find another one.");
            }
        }

        foreach (var (file, texts) in files)
        {
            // Names that players tell apart must differ within a file, however many there are of
            // their kind. FindNamesakes leaves these keys out, so they are not told twice.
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

                // The opening tag is sought without its ">", because it may carry a value, as in
                // <color=red>.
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

                // The JSON is decoded by now, so \n with one backslash has become a line break. A
                // backslash that is still there was written as two.
                if (text.Contains('\\'))
                {
                    yield return Tell(file, key, $"Players would see the \\ in \"{key}\". A new line is \\n, with one \\.");
                }

                // English is enough here, because Compare demands the same placeholders of the
                // translations.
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
            // A file that holds only null counts as one without texts.
            return JsonSerializer.Deserialize<Dictionary<string, string>>(file.Bytes) ?? [];
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file, mistake.Message, (int)(mistake.LineNumber ?? 0) + 1);
        }
    }

    /// <summary>
    /// Each key gets at most one mistake, the first that applies. The order matters, since later
    /// conditions rely on earlier ones: both texts exist, and either both are blank or neither is.
    /// </summary>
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
            else if (!Gaps(text).SetEquals(Gaps(translated)) && !Unknown().IsMatch(text))
            {
                // If the English text itself has an unknown placeholder, this is passed over,
                // because FindMistakes tells that one at the English file.
                yield return (key, $"The text \"{key}\" has other placeholders or signs than the English one: {ListGaps(translated)} instead of {ListGaps(text)}. Check both.");
            }
            else if (Gap().Matches(text).CountBy(static gap => gap.Value).Except(Gap().Matches(translated).CountBy(static gap => gap.Value)).Select(static gap => gap.Key).FirstOrDefault() is { } repeated)
            {
                // The same placeholders can still differ in number. With {0} twice in English and
                // once here, the pair of {0} and 2 has no equal among the translation's pairs, so
                // {0} is named.
                yield return (key, $"The text \"{key}\" has {repeated} more or less often than the English one. Check both.");
            }
            else if (NumbersIn(text) is { Count: > 0 } numbers && NumbersIn(translated) is { Count: > 0 } others && !numbers.SetEquals(others))
            {
                // Compared only if both texts have digits, since one language may write "three"
                // where the other has 3.
                yield return (key, $"The text \"{key}\" says {string.Join(" and ", others)}, and the English one {string.Join(" and ", numbers)}. Check the numbers.");
            }
            else if (Glossary.FindContradiction(Mark().Replace(text, ""), Mark().Replace(translated, "")) is var (english, german))
            {
                yield return (key, $"The text \"{key}\" speaks of \"{german}\", and the English one of \"{english}\". Check both.");
            }
            else if (Word().Count(text) >= WordsOfASentence && EndsSentence(text) != EndsSentence(translated))
            {
                // Neither text can be blank here: the English one has at least five words, and a
                // blank translation of it was caught above. EndsSentence and the [^1] need that.
                yield return (key, $"The text \"{key}\" ends with \"{translated[^1]}\", and the English one with \"{text[^1]}\". Has one lost its end?");
            }
            else if (IsOutOfProportion(text, translated) || IsOutOfProportion(translated, text))
            {
                // Asked in both directions, so a translation that is much too short is found as
                // well as one that is too long.
                yield return (key, $"The text \"{key}\" has {translated.Length} letters, and the English one {text.Length}. Check whether it says the same, and shorten it.");
            }
            else if (IsUntranslated(text, translated) && !Array.Exists(Names, key.StartsWith))
            {
                yield return (key, $"The text \"{key}\" is still English. Translate \"{text}\".");
            }
        }

        // The loop above goes through the English keys only, so those that just the translation
        // has need their own pass.
        foreach (var key in translation.Keys.Except(original.Keys))
        {
            yield return (key, $"The text \"{key}\" has no English original. Check its name, or add it in English too.");
        }
    }

    /// <summary>Texts that are only called a little differently in the translation.</summary>
    private static Dictionary<string, string> FindRenamed(Dictionary<string, string> original, Dictionary<string, string> translation)
    {
        // Only keys that the other language lacks are candidates on either side, so a text that
        // has its counterpart is never taken for a renamed one. Where two English keys are close
        // to the same foreign one, DistinctBy gives it to the first, and the other counts as
        // missing.
        var foreign = translation.Keys.Except(original.Keys).ToList();
        return (
            from key in original.Keys.Except(translation.Keys)
            let other = Spelling.Closest(key, foreign)
            where other is not null && Spelling.Distance(key, other) <= MostSlips
            select (key, other)).DistinctBy(static pair => pair.other).ToDictionary();
    }

    /// <summary>Texts whose keys differ in one word.</summary>
    private static IEnumerable<IGrouping<(int, string), KeyValuePair<string, string>>> ByKind(IEnumerable<KeyValuePair<string, string>> texts) =>
        from text in texts
        let words = text.Key.Split('_')
        from at in Enumerable.Range(0, words.Length > 1 ? words.Length : 0)
        group text by (at, string.Join('_', words.Index().Select(word => word.Index == at ? "" : word.Item)));

    /// <summary>The only two of a kind that are called the same.</summary>
    private static IEnumerable<(string First, string Second)> FindNamesakes<T>(IEnumerable<IGrouping<T, KeyValuePair<string, string>>> kinds) =>
        from kind in kinds
        where kind.Skip(FewestOfKind - 1).Any()
        let doubled = kind.Where(static text => text.Value.Length > 0 && (!text.Value.Contains('{') || text.Key.StartsWith(Times, StringComparison.Ordinal)) && !Named().IsMatch(text.Key))
            .GroupBy(static text => text.Value, static text => text.Key).Where(static keys => keys.Skip(1).Any()).ToList()
        where doubled.Count == 1 && doubled[0].Count() == 2
        select (doubled[0].First(), doubled[0].Last());

    /// <summary>Short words differ much from language to language, whole sentences hardly.</summary>
    private static bool IsOutOfProportion(string text, string other) => Mark().Replace(other, "").Length > (MostTimesAsLong * Mark().Replace(text, "").Length) + LengthOfAWord;

    /// <summary>
    /// The text must have something other than white space, or [^1] throws. A closing quotation
    /// mark counts as an end, “ being the German one.
    /// </summary>
    internal static bool EndsSentence(string text) => text.TrimEnd()[^1] is '.' or '!' or '?' or '…' or '”' or '“';

    /// <summary>
    /// "Level {0}" may stay the same, as only one word is left without the placeholder, but "Attack
    /// power" has two and is told.
    /// </summary>
    internal static bool IsUntranslated(string text, string? translated) => text == translated && Word().Count(Mark().Replace(text, "")) >= WordsOfAPhrase;

    private static string Tell(SourceFile file, string? key, string mistake) => $"{file.Path}({(key == null ? 1 : Lines.Find(file.Text, $"\"{key}\":"))}): {mistake}";

    /// <summary>
    /// "quests_de" gives "de". Only the part behind the last underscore counts, and a name without
    /// one is taken whole.
    /// </summary>
    internal static string LanguageOf(SourceFile file) => file.Name[(file.Name.LastIndexOf('_') + 1)..];

    /// <summary>Without what separates their thousands, which differs.</summary>
    private static HashSet<string> NumbersIn(string text) => [.. Number().Matches(Mark().Replace(text, "")).Select(static number => Separator().Replace(number.Value, ""))];

    private static string ListGaps(string text) => Gaps(text) is { Count: > 0 } gaps ? string.Join(", ", gaps) : "none";

    /// <summary>
    /// A set, so neither order nor repetition matters to those who compare it; Compare counts
    /// repetitions on its own.
    /// </summary>
    private static HashSet<string> Gaps(string text) => [.. Gap().Matches(text).Select(match => match.Value)];

    /// <summary>
    /// Four forms count as placeholders: {0}, [word], ${name} and &lt;sprite=3&gt;. Other tags,
    /// such as colours, may differ between languages without a complaint from Compare.
    /// </summary>
    [GeneratedRegex(@"\{\d+\}|\[\w+\]|\$\{[a-z]\w*\}|<sprite=\d+>")]
    private static partial Regex Gap();

    /// <summary>
    /// Takes dots and commas along, even a full stop behind the number. NumbersIn removes them, so
    /// "1,000" and "1.000." both become 1000.
    /// </summary>
    [GeneratedRegex(@"\d[\d.,]*")]
    private static partial Regex Number();

    [GeneratedRegex("[.,]")]
    private static partial Regex Separator();

    /// <summary>What the game's texts don't know, and so show as it is.</summary>
    [GeneratedRegex(@"<(?!/?(br|color|size|voffset|space|sprite|sup|style)\b)/?[A-Za-z][^<>]*>|(?<!\$)\{(?!\d+[:}])[^}]*\}?|(?<!\{\d+(:[^{}]*)?|\$\{\w+)\}|\[\w+(?![\w\]])")]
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
