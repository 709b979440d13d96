/*
 * Reads the palettes from JSON and lets none pass that lacks a colour name another has.
 * DragonRecipe relies on this when it goes through the names of the common palette and looks each
 * up in the dragon's own, to map the stored colours to those shown.
 */
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>The named colours of each of the five colours of dragons.</summary>
internal sealed partial class DragonPalettes
{
    /// <summary>The colours in which all shapes are stored.</summary>
    public const string Common = "blue";

    private readonly Dictionary<string, Dictionary<string, string>> _palettes;

    public DragonPalettes(SourceFile file)
    {
        try
        {
            _palettes = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(file.Text)!;
        }
        catch (JsonException error)
        {
            throw new ContentException(file, error.Message, (int)(error.LineNumber ?? 0) + 1);
        }

        // The union of all names, so the order of the palettes doesn't matter: if only "red" has
        // "horn", "blue" is refused.
        var colours = _palettes.Values.SelectMany(static palette => palette.Keys).ToHashSet();
        foreach (var (name, palette) in _palettes)
        {
            // When every colour matches, FirstOrDefault gives a pair whose key is null, and the
            // pattern fails.
            if (palette.FirstOrDefault(static colour => !Colour().IsMatch(colour.Value)) is { Key: { } odd, Value: var value })
            {
                throw new ContentException(file, $"The colour \"{odd}\" of the palette \"{name}\" is \"{value}\". Write #RRGGBB.");
            }

            if (colours.FirstOrDefault(colour => !palette.ContainsKey(colour)) is { } missing)
            {
                throw new ContentException(file, $"The palette \"{name}\" has no colour \"{missing}\", which another has. Check the names of both.");
            }
        }
    }

    /// <summary>
    /// Takes six hexadecimal digits or eight, in either case.
    /// </summary>
    [GeneratedRegex("^#[0-9A-Fa-f]{6}([0-9A-Fa-f]{2})?$")]
    private static partial Regex Colour();

    public IEnumerable<string> Names => _palettes.Keys;

    /// <summary>The colours by their names, or null when there is no such palette.</summary>
    public IReadOnlyDictionary<string, string>? Find(string palette) => _palettes.GetValueOrDefault(palette);
}
