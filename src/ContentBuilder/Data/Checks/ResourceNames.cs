using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What is called "three eggs" or "box_fish" holds eggs or fish.</summary>
public static partial class ResourceNames
{
    /// <summary>Things whose names mean nothing else. All kinds of energy are called so.</summary>
    private static readonly ResourceType[] Things =
        [ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.Egg, ResourceType.Medal, ResourceType.PuzzleEnergy, ResourceType.GuildEnergy, ResourceType.PvPEnergy];

    /// <summary>The resource that a name speaks of, when it doesn't speak of the one that is there.</summary>
    public static ResourceType? FindOther(string name, ResourceType held)
    {
        var words = WordsOf(name);
        return WordsOf($"{held}").Exists(words.Contains) ? null : Things.Where(thing => words.Contains(WordsOf($"{thing}")[^1])).Cast<ResourceType?>().FirstOrDefault();
    }

    private static List<string> WordsOf(string name) => [.. Word().Matches(name).Select(static word => word.Value.ToLowerInvariant().TrimEnd('s'))];

    [GeneratedRegex("[A-Z]?[a-z]+")]
    private static partial Regex Word();
}
