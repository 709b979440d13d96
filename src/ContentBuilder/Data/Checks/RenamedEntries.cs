using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>
/// Finds entries whose own name is misspelt: nobody names them, and what others name instead isn't there. Whatever else is wrong with either of
/// the two names only follows from that.
/// </summary>
public static class RenamedEntries
{
    private const int MostSlips = 2;
    private const int ShortestName = 5;

    public static IReadOnlyList<(string Name, string Asked, string Mistake)> Find(ContentDraft draft)
    {
        var broken = draft.Content.Databases.SelectMany(static database => database.GetAllEntities()).SelectMany(static entry => entry.GetComponents()).Cast<object>().Append(draft.Content.Options)
            .SelectMany(holder => References.FindBrokenNames(draft, holder)).Where(static reference => reference.Name.Length >= ShortestName).CountBy(static reference => reference.Name).ToList();
        if (broken.Count == 0)
        {
            return [];
        }

        var entries = draft.Sections.Where(static section => section.Entries.HasFields).SelectMany(static section => section.Entries.Fields).ToList();
        var named = entries.SelectMany(static entry => entry.Value.Within()).SelectMany(static node => node.HasFields ? node.Fields.Select(static field => field.Name) : [node]).Where(static node => node.Text is not null).ToLookup(static node => node.Text!);
        var names = named.Select(static places => places.Key).Concat(entries.Select(static entry => entry.Name.Text ?? "")).Distinct().ToList();
        return
        [
            .. from reference in broken
               let entry = entries.Select(static entry => entry.Name).MinBy(entry => (Spelling.Distance(entry.Text ?? "", reference.Key), !named.Contains(entry.Text ?? "")))
               where Spelling.Distance(entry.Text ?? "", reference.Key) <= MostSlips && !named.Contains(entry.Text ?? "")
               let place = reference.Value == 1 && IsFamiliar(entry.Text!, reference.Key, names) && !IsFamiliar(reference.Key, entry.Text!, names) ? named[reference.Key].FirstOrDefault() : null
               select (entry.Text!, reference.Key, (place ?? entry).Mistake($"Nobody names \"{entry.Text}\", and {reference.Value} {(reference.Value == 1 ? "place names" : "places name")} \"{reference.Key}\", which does not exist. Give both the same name.").Message),
        ];
    }

    /// <summary>Whether others too write the words that make a name differ from another. Where only one place is at odds with an entry, that tells who is right.</summary>
    private static bool IsFamiliar(string name, string other, List<string> names) =>
        WordsOf(name).Except(WordsOf(other)).All(word => names.Exists(text => text != name && WordsOf(text).Contains(word)));

    private static string[] WordsOf(string name) => name.Split(' ', '_');
}
