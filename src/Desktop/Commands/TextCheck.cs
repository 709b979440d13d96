using System.Text.Json;
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;

namespace Kelvar.Desktop.Commands;

/// <summary>Every language has every text, with the same things to fill in.</summary>
internal sealed partial class TextCheck : IContentCheck
{
    private const string Original = "en";

    public string What => "languages";

    public IEnumerable<string> FindMistakes(string contentFolder)
    {
        var files = ContentBuild.FilesOf(contentFolder, new TextKind()).ToDictionary(file => file.Name, Read);
        var languages = files.Keys.Select(LanguageOf).Distinct().Order(StringComparer.Ordinal).ToList();
        foreach (var area in files.Keys.Select(name => name[..name.LastIndexOf('_')]).Distinct())
        {
            var original = files.GetValueOrDefault($"{area}_{Original}") ?? [];
            foreach (var language in languages.Where(language => language != Original))
            {
                var name = $"{area}_{language}";
                foreach (var mistake in Compare(original, files.GetValueOrDefault(name) ?? []))
                {
                    yield return $"{contentFolder}/texts/{name}.json(1): {mistake}";
                }
            }
        }
    }

    internal static IEnumerable<string> Compare(Dictionary<string, string> original, Dictionary<string, string> translation)
    {
        foreach (var (key, text) in original)
        {
            if (!translation.TryGetValue(key, out var translated))
            {
                yield return $"The text \"{key}\" is missing. Translate \"{text}\".";
            }
            else if (!Gaps(text).SetEquals(Gaps(translated)))
            {
                yield return $"The text \"{key}\" has other placeholders than the English one. Use {string.Join(", ", Gaps(text))}.";
            }
        }
    }

    private static string LanguageOf(string name) => name[(name.LastIndexOf('_') + 1)..];

    private static HashSet<string> Gaps(string text) => [.. Gap().Matches(text).Select(match => match.Value)];

    internal static Dictionary<string, string> Read(SourceFile file) => JsonSerializer.Deserialize<Dictionary<string, string>>(file.Bytes) ?? [];

    [GeneratedRegex(@"\{\d+\}|\[\w+\]|\$\{\w+\}")]
    private static partial Regex Gap();
}
