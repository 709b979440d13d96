using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds texts that speak of one dragon or place, while their translation speaks of another.</summary>
internal static partial class OtherNames
{
    /// <returns>Each text with whom it names, and who is meant by the translation. Both are called as in this language.</returns>
    public static IEnumerable<(string Key, string Named, string Meant)> Find(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> translations)
    {
        var names = texts.Where(text => Name().IsMatch(text.Key) && translations.ContainsKey(text.Key)).Select(name => (Here: name.Value, There: translations[name.Key])).Where(static name => name.Here.Length > 0 && name.There.Length > 0).ToList();
        return
            from text in texts
            where !Name().IsMatch(text.Key) && translations.ContainsKey(text.Key)
            let other = translations[text.Key]
            let named = names.Find(name => Holds(text.Value, name.Here) && !Holds(other, name.There))
            where named.Here is not null
            let meant = names.Find(name => Holds(other, name.There) && !text.Value.Contains(name.Here[..^1], StringComparison.OrdinalIgnoreCase))
            where meant.Here is not null
            select (text.Key, named.Here, meant.Here);
    }

    /// <summary>Texts without the name of a place that their translation has: it was renamed, and is still called otherwise there.</summary>
    public static IEnumerable<(string Key, string Place)> FindOldPlaces(IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> translations)
    {
        var places = texts.Where(text => Place().IsMatch(text.Key) && translations.GetValueOrDefault(text.Key, "").Length > 0).Select(place => (place.Key, Here: place.Value, There: translations[place.Key])).ToList();
        return
            from text in texts
            where translations.ContainsKey(text.Key)
            from place in places
            where place.Key != text.Key && Holds(translations[text.Key], place.There) && !text.Value.Contains(place.Here, StringComparison.OrdinalIgnoreCase)
            select (text.Key, place.Here);
    }

    private static bool Holds(string text, string name)
    {
        var at = text.IndexOf(name, StringComparison.Ordinal);
        return at >= 0 && (at == 0 || !char.IsLetter(text[at - 1])) && (at + name.Length == text.Length || !char.IsLetter(text[at + name.Length]));
    }

    [GeneratedRegex("^(region|chapter)_")]
    private static partial Regex Place();

    /// <summary>An easier great dragon has the name of the same one.</summary>
    [GeneratedRegex("^(dragon_name|region|chapter)_(?!.*_(easy|medium|hard)$)")]
    private static partial Regex Name();
}
