/*
 * Reads the files of the folder "world" and the prepared players, and gathers in one list what the
 * services or the players would stumble over. FindMistakes first adds the letters and guilds to
 * the draft's surroundings, so that names in the files can be looked up there, and then compares
 * whole files: references, languages, order, doubles, spelling. Check looks at one letter by
 * itself, and TryOut starts a passing service world for one prepared player. Tell ties each
 * message to its file.
 */
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using YamlDotNet.Core;

namespace Kelvar.Desktop.Commands;

/// <summary>The services can read their own files, everything named there exists, and a player can begin as each of the prepared ones.</summary>
internal sealed class WorldCheck : IContentCheck
{
    /// <summary>They count wherever they stand in a text.</summary>
    private const int ShortestWord = 3;

    /// <summary>Letters for each one that may stand out of their order by a slip.</summary>
    private const int FewestInOrder = 5;

    public string What => "world and prepared players";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var (mistakes, draft) = (new List<string>(), folder.Draft);
        var world = SectionedFile.ReadAll(Path.Combine(folder.Path, "world"), ReadWorldFile, mistakes);
        // The list keeps the order in which the letters are read, and the comparison of levels
        // further down depends on it.
        var letters = world.Values.OfType<Dictionary<string, Letter>>().SelectMany(static file => file).ToList();

        // A letter that can't be read is there all the same.
        draft.Surroundings!.Add(To.Letter, world.Keys.Where(static file => file.Name == "letters").SelectMany(static file => DataFile.Read(file.Source)).Select(static letter => letter.Name.Text ?? ""));
        // Letters and guilds must be in the surroundings before the loop below, because FindBroken
        // gets the draft and looks for what the files name.
        draft.Surroundings.Add(To.Guild, WorldFile.GuildsIn(world.Values));
        foreach (var (file, content) in world)
        {
            mistakes.AddRange(References.FindBroken(draft, content).Concat(NumberCheck.FindSenseless(content)).Select(file.Tell));
            mistakes.AddRange(DataFile.ReadDocuments(file.Source).SelectMany(NeighbourCheck.FindOdd));
        }

        // Shapes decides both what ReadWorldFile accepts and what must exist here, so a new shape
        // there demands a new file in the folder.
        mistakes.AddRange(
            from name in WorldFile.Shapes.Keys
            let path = $"{folder.Path}/world/{name}.yaml"
            where !File.Exists(path)
            select $"{path}(1): There is no such file, and the services don't start without it. Bring it back.");

        var languages = draft.Surroundings.Languages;
        // First would throw if no file were called "letters". It runs only when a letter is at
        // fault, so an empty list of letters never gets that far.
        mistakes.AddRange(
            from letter in letters
            where !languages.All(language => letter.Value.Title.ContainsKey(language) && letter.Value.Text.ContainsKey(language))
            select world.Keys.First(static file => file.Name == "letters").Tell($"The letter \"{letter.Key}\" needs a title and a text in {string.Join(" and ", languages)}."));

        mistakes.AddRange(letters.SelectMany(letter => Check(letter.Key, letter.Value, draft.Content)).Select(mistake => world.Keys.First(static file => file.Name == "letters").Tell(mistake)));
        // They stand in the order in which they come, so the one that is out of it has a digit too many or too few.
        var sent = letters.FindAll(static letter => letter.Value.Level is not null).ConvertAll(static letter => (letter.Key, Level: letter.Value.Level!.Value));
        // Each letter is compared only with the one right before it, and letters without a level
        // are left out. With the levels 2, 5, 40, 8, 10 only the 8 is misplaced, though the slip
        // may be the 40; that is why the message names both.
        var misplaced = sent.Index().Where(letter => letter.Index > 0 && letter.Item.Level < sent[letter.Index - 1].Level).Select(letter => (Before: sent[letter.Index - 1], Letter: letter.Item)).ToList();
        // If more than one letter in five is misplaced, the order is taken as not meant, and
        // nothing is told. Ten letters may have two slips, and both are reported; with three, 3 *
        // 5 exceeds 10 and all of them are passed over.
        mistakes.AddRange(
            from pair in misplaced.Count * FewestInOrder <= sent.Count ? misplaced : []
            select world.Keys.First(static file => file.Name == "letters").Tell($"The letter \"{pair.Letter.Key}\" comes at level {pair.Letter.Level}, and \"{pair.Before.Key}\", which stands before it, at {pair.Before.Level}. Check both, or put them in their order."));

        // A letter without a text in this language counts as empty and is skipped here, since the
        // check for missing languages has told of it. Three equal letters make one message, which
        // names the first and the last.
        mistakes.AddRange(
            from language in languages
            from alike in letters.GroupBy(letter => letter.Value.Text.GetValueOrDefault(language, ""))
            where alike.Key.Length > 0 && alike.Skip(1).Any()
            select world.Keys.First(static file => file.Name == "letters").Tell($"The letters \"{alike.First().Key}\" and \"{alike.Last().Key}\" both say \"{alike.Key}\". Write another text."));
        mistakes.AddRange(
            from file in world.Keys
            where file.Name == "chat"
            from language in languages.Except(WorldFile.ChatLanguagesIn(world.Values))
            select file.Tell($"Nobody chats in the language {language}. Add it to \"languages\"."));

        var (lines, original) = (WorldFile.ChatLinesIn(world.Values), TextCheck.Original);
        // A line is compared with all English lines, as chat lines have no key that would pair
        // them with their translation. Any keeps it to one message per line.
        mistakes.AddRange(
            from file in world.Keys
            where file.Name == "chat"
            from language in lines
            where language.Key != original
            from line in language.Where(line => lines[original].Any(english => TextCheck.IsUntranslated(english, line)))
            select file.Tell($"The neighbours who chat in \"{language.Key}\" say \"{line}\", which is still English. Translate it."));

        // A chat line has no name, so it stands in for its own in the message.
        mistakes.AddRange(
            from file in world.Keys
            where file.Name == "chat"
            from language in lines
            from line in language
            from mistake in WordingCheck.FindMistakes(line, line, language.Key)
            select file.Tell(mistake));

        // A picture counts as the letter's own if it lies in the same directory and its file name
        // is one of the words in the letter's name. A letter "winter gift" that shows
        // "a/dragon.png" is reported if "a/gift.png" is served.
        mistakes.AddRange(
            from letter in letters
            where letter.Value.Picture is not null
            let own = draft.Surroundings.NamesOf(To.ServedPicture).FirstOrDefault(picture => Path.GetDirectoryName(picture) == Path.GetDirectoryName(letter.Value.Picture) && letter.Key.Split(' ').Contains(Path.GetFileNameWithoutExtension(picture)))
            where own is not null && own != letter.Value.Picture
            select world.Keys.First(static file => file.Name == "letters").Tell($"The letter \"{letter.Key}\" shows \"{letter.Value.Picture}\", and there is \"{own}\". Check its picture."));

        // The words of the game's own texts, by language, serve as the measure of what a language
        // sounds like.
        var vocabularies = languages.ToDictionary(static language => language, language => folder.FilesOf<TextKind>().Where(file => TextCheck.LanguageOf(file) == language).SelectMany(static file => TextCheck.Read(file).Values).SelectMany(ForeignTexts.WordsOf).ToHashSet());
        // Take(1) leaves one message per letter, because exchanged languages would otherwise be
        // told for title and text, and in both directions. Texts in a language without a
        // vocabulary are skipped, or the indexer would throw.
        mistakes.AddRange(
            from letter in letters
            from foreign in (
                from text in letter.Value.Title.Concat(letter.Value.Text)
                where vocabularies.ContainsKey(text.Key)
                from other in languages
                where other != text.Key && ForeignTexts.IsForeign(text.Value, vocabularies[text.Key], vocabularies[other])
                select (Text: text, Other: other)).Take(1)
            select world.Keys.First(static file => file.Name == "letters").Tell($"The letter \"{letter.Key}\" says \"{foreign.Text.Value}\" in the language \"{foreign.Text.Key}\", and that is \"{foreign.Other}\". Were the two exchanged?"));

        var told = letters.SelectMany(static letter => letter.Value.Title.Concat(letter.Value.Text)).ToLookup(static text => text.Key, static text => text.Value);
        // Letters and chat are checked against the game's texts and against each other: a word
        // used in the chat counts as known for the letters, and the other way round. The texts of
        // the checked file itself are passed only as the ones to examine. A language without
        // letters gives an empty sequence from the lookup.
        mistakes.AddRange(
            from language in languages
            let known = folder.FilesOf<TextKind>().Where(file => TextCheck.LanguageOf(file) == language).SelectMany(static file => TextCheck.Read(file).Values).ToList()
            from file in world.Keys
            where file.Name is "letters" or "chat"
            let spoken = file.Name == "chat" ? (Here: lines[language], Elsewhere: told[language]) : (Here: told[language], Elsewhere: lines[language])
            from found in Misspellings.Find([.. spoken.Here.Select(static text => (text, text))], known.Concat(spoken.Elsewhere), folder.RightWords)
            select file.Tell(Misspellings.Tell(found.Key, found.Word, found.Meant)));

        // Only the exact "{0}" is taken out before the search, so "Hi {0}!" passes, while "{1}"
        // and "{name}" are reported.
        mistakes.AddRange(
            from file in world.Keys
            where file.Name == "chat"
            from line in lines.SelectMany(static language => language)
            where line.Replace("{0}", "").AsSpan().ContainsAny('{', '}')
            select file.Tell($"Players would see the brackets in \"{line}\". {{0}} stands for the one who is answered."));

        // Chosen by the type of the content and not by the file's name. A word of two letters is
        // reported, one of three passes.
        mistakes.AddRange(
            from file in world
            where file.Value is Moderation.Words
            let words = (Moderation.Words)file.Value
            from word in words.Refused.Concat(words.Doubtful)
            where word.Length < ShortestWord
            select file.Key.Tell($"\"{word}\" stands in nearly every name, and each of those would be refused. Write whole words."));

        var linked = world.Values.OfType<Dictionary<string, Campaign>>().SelectMany(static file => file.Values).Select(static campaign => campaign.Letter).ToHashSet();
        // A letter goes out by its level or through a campaign that names it, so one with neither
        // would never arrive.
        mistakes.AddRange(
            from letter in letters
            where letter.Value.Level is null && !linked.Contains(letter.Key)
            select world.Keys.First(static file => file.Name == "letters").Tell($"Nobody sends the letter \"{letter.Key}\". Give it a level, or name it in links.yaml."));

        mistakes.AddRange(
            from file in world.Keys
            where file.Name == "guilds"
            from guild in WorldFile.GuildsIn(world.Values).CountBy(static alias => alias)
            where guild.Value > 1
            select file.Tell($"Two guilds are called {guild.Key}. Find another name."));

        foreach (var (file, player) in SectionedFile.ReadAll(Path.Combine(folder.Path, "players"), PreparedPlayer.Read, mistakes))
        {
            var ofPlayer = player.Descriptions.SelectMany(section => References.FindBroken(draft, section)).ToList();
            // The trial runs only if all references hold. A broken one would probably make it fail
            // too, and the same slip would be told twice.
            mistakes.AddRange((ofPlayer.Count > 0 ? ofPlayer : TryOut(player, draft.Content)).Select(file.Tell));
        }

        return mistakes;
    }

    private static IEnumerable<string> Check(string name, Letter letter, GameContent content)
    {
        // Without a level or without a curve the comparison is false, and nothing is told. The
        // count itself still passes: with 50 entries level 50 is fine and 51 is reported.
        if (letter.Level > content.Curves.PlayerXpForLevelUpCurve?.Count)
        {
            yield return $"The letter \"{name}\" waits for level {letter.Level}, which nobody reaches. Check the level.";
        }

        if (letter.Gift is { Resource: { } resource } gift && RewardRule.FindExcess(content, resource, gift.Amount) is { } excess)
        {
            yield return $"The letter \"{name}\": {excess}";
        }

        // Looks for a resource in the letter's name and English title together, and complains if
        // it is another than the gift. Without an English title the name alone decides.
        if (letter.Gift is { Resource: { } given } && ResourceNames.FindOther($"{name} {letter.Title.GetValueOrDefault(TextCheck.Original)}", given) is { } other)
        {
            yield return $"The letter \"{name}\" speaks of {other}, and brings {given}. Check its gift.";
        }

        if (new object?[] { letter.Gift, letter.Reward, letter.Page, letter.Opens }.Count(static part => part is not null) > 1)
        {
            yield return $"The letter \"{name}\" can have one of gift, reward, page and opens. The others would be lost. Keep one of them.";
        }

        foreach (var cut in letter.GivesSomething ? letter.Text.Values.Select(GiftLetterCheck.FindExcess).OfType<string>() : [])
        {
            yield return $"The letter \"{name}\" {cut}";
        }

        // Title and text go through the same checks separately, so one letter can give the same
        // message for each. A missing English or German text becomes an empty one here instead of
        // an exception.
        foreach (var texts in new[] { letter.Title, letter.Text })
        {
            var original = texts.GetValueOrDefault(TextCheck.Original, "");
            if (texts.Any(text => text.Key != TextCheck.Original && TextCheck.IsUntranslated(original, text.Value)))
            {
                yield return $"The letter \"{name}\" is still English. Translate \"{original}\".";
            }

            // The pattern matches only if a contradiction was found, and takes it apart at once.
            // Only English and German are compared.
            if (Glossary.FindContradiction(original, texts.GetValueOrDefault("de", "")) is var (english, german))
            {
                yield return $"The letter \"{name}\" speaks of \"{german}\" in German, and of \"{english}\" in English. Check both.";
            }

            foreach (var mistake in texts.SelectMany(text => WordingCheck.FindMistakes(name, text.Value, text.Key)))
            {
                yield return mistake;
            }
        }
    }

    /// <summary>
    /// An unknown name throws the YAML library's own exception, so that it fails in the same way as
    /// a file that can't be parsed.
    /// </summary>
    private static object ReadWorldFile(string name, TextReader text) => WorldFile.Shapes.TryGetValue(name, out var shape)
        ? WorldFile.Read(text, shape)
        : throw new YamlException($"Nobody reads this file, only {string.Join(", ", WorldFile.Shapes.Keys)}.");

    /// <summary>Lets somebody begin as this player, in a world that is gone afterwards.</summary>
    private static IEnumerable<string> TryOut(PreparedPlayer player, GameContent content)
    {
        var folder = Directory.CreateTempSubdirectory("kelvar").FullName;
        try
        {
            // The fixed seed makes each trial draw the same random numbers, so a player doesn't
            // pass once and fail the next time.
            var world = new ServiceWorld(folder, TimeProvider.System, new Random(0), "") { Content = new WorldContent(content), Newcomer = player };
            // Declared inside the try, so it is disposed before the finally block deletes the
            // folder.
            using var due = world.Due;
            // The change itself does nothing. What counts is whether making the account and
            // reaching its player throws.
            world.ChangePlayer(world.Accounts.Create(new Credential(CredentialKind.Visitor, player.Name)).Id, static _ => { });
            return [];
        }
        catch (Exception mistake) when (mistake is not IOException)
        {
            // An IOException isn't turned into a mistake, since trouble with the disk says nothing
            // about the player. It leaves this method once the folder is deleted, and ends the
            // check.
            return [$"Nobody can begin as this player. {mistake.Message}"];
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
