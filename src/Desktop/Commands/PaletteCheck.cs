/*
 * Finds colours that the code asks for and the palettes lack, colours that only some class
 * palettes have, and colours whose names contradict their hue. FindMistakes builds palettes from
 * the names in the file and hands them to Swatches.FindMissing together with AskForAll, which
 * calls the getters of the swatch groups by reflection with each combination of arguments. Its own
 * queries compare the class palettes with each other and the hues with the names. A new getter
 * with a text parameter needs an entry in Texts.
 */
using System.Reflection;
using System.Text.Json;
using Kelvar.Battle;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Look;
using Kelvar.Engine;

namespace Kelvar.Desktop.Commands;

/// <summary>The palettes have every colour that the game can ask for. Whatever should have a missing one would be white.</summary>
internal sealed class PaletteCheck : IContentCheck
{
    /// <summary>The texts that colours are asked for with, by parameter.</summary>
    private static readonly Dictionary<string, string[]> Texts = new()
    {
        ["regionId"] = ["Normal_1", "Normal_2"],
        ["leagueName"] = ["Wood", "Copper", "Bronze", "Silver", "Gold", "Crystal", "Challenger", "Champion"],
        ["face"] = [.. Swatches.ButtonFaces.All],
        ["type"] = [Swatches.Panel.Background, Swatches.Panel.Glow],
    };

    /// <summary>Of a colour such as "#FFFFFF".</summary>
    private const int LengthWithoutOpacity = 7;

    /// <summary>From which to which degree of the colour wheel a colour is called so.</summary>
    private static readonly (string Name, int From, int To)[] Hues = [("Red", -30, 30), ("Gold", 25, 60), ("Yellow", 35, 65), ("Green", 75, 175), ("Blue", 185, 245), ("Purple", 245, 325)];

    public string What => "palettes";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        // Single throws unless there is exactly one such file.
        var file = folder.FilesOf<LookKind>().Single(static file => file.Name == "palettes");
        var written = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(file.Text)!;
        // White stands for each colour, since this search is about names. The written values are
        // judged by their hue below.
        var palettes = written.Select(static palette => new Palette(palette.Key, [.. palette.Value.Keys.Select(static name => new PaletteSwatch(name, Color.White))]));
        var ofClasses = written.Where(static palette => palette.Key.StartsWith("Class_", StringComparison.Ordinal)).ToList();
        // Colours of all class palettes are put together, and each palette must have them all. A
        // colour added to one class is therefore reported for the others until they have it too.
        var unlike =
            from colour in ofClasses.SelectMany(static palette => palette.Value.Keys).Distinct()
            from palette in ofClasses
            where !palette.Value.ContainsKey(colour)
            select $"The palette \"{palette.Key}\" has no colour \"{colour}\". Add it.";
        var untrue =
            from palette in written
            from colour in palette.Value
            from hue in Hues
            where colour.Key.Contains(hue.Name) && colour.Value is ['#', ..] && !IsBetween(HueOf(colour.Value), hue.From, hue.To)
            let mistake = $"\"{colour.Key}\" of the palette \"{palette.Key}\" is {colour.Value}, which nobody calls so. Check it."
            select $"{file.Path}({SpokenOf.FindLine(file.Text, Lines.Find(file.Text, $"\"{palette.Key}\""), mistake)}): {mistake}";
        // The first quoted word of a problem is taken as the name of its palette, so the wording
        // of the messages matters here. Problems of palettes that aren't in the file are dropped,
        // unless the problem is that there is no such palette.
        return Swatches.FindMissing(new PaletteAsset([.. palettes]), AskForAll).Union(unlike)
            .Where(problem => problem.StartsWith("There is no palette", StringComparison.Ordinal) || written.ContainsKey(problem.Split('"')[1]))
            .Select(problem => $"{file.Path}({Lines.Find(file.Text, $"\"{problem.Split('"')[1]}\"")}): {problem} Check its name.").Concat(untrue);
    }

    /// <summary>In degrees.</summary>
    private static float HueOf(string colour) => System.Drawing.ColorTranslator.FromHtml(colour[..LengthWithoutOpacity]).GetHue();

    /// <summary>
    /// Hues run from 0 up to 360, while red begins below 0. 350 is not between -30 and 30, but 350
    /// - 360 = -10 is at least -30, so it is red.
    /// </summary>
    private static bool IsBetween(float hue, int from, int to) => (hue >= from && hue <= to) || hue - 360 >= from;

    private static void AskForAll()
    {
        // Getters of properties are among these methods too. The results are thrown away, because
        // only the asking counts.
        foreach (var getter in typeof(Swatches).GetNestedTypes().SelectMany(static group => group.GetMethods(BindingFlags.Public | BindingFlags.Static)))
        {
            // One empty list, not none: a getter without parameters is called once. Two parameters
            // with 2 and 3 values make 6 calls.
            IEnumerable<object[]> none = [[]];
            foreach (var arguments in getter.GetParameters().Aggregate(none, static (before, parameter) => before.SelectMany(_ => ValuesOf(parameter), static (first, value) => (object[])[.. first, value])))
            {
                getter.Invoke(null, arguments);
            }
        }
    }

    /// <summary>
    /// A text parameter whose name isn't in Texts throws, and a type that is neither text, bool nor
    /// enum does as well. "Invalid" is asked for only with DamageType.
    /// </summary>
    private static IEnumerable<object> ValuesOf(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(string) ? Texts[parameter.Name!]
        : parameter.ParameterType == typeof(bool) ? [true, false]
        : Enum.GetValues(parameter.ParameterType).Cast<object>().Where(static value => value.ToString() != "Invalid" || value is DamageType);
}
