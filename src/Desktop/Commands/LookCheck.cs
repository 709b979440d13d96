/*
 * Compares the game data of a draft with the text of its dragon and template files, and yields one
 * line for each mismatch, with the path and line to go to. The data says which dragons, effects
 * and lands there are; the files are searched with regular expressions and plain text, not parsed
 * as XML. FindMistakes builds one query for each kind of mistake and joins them at the end,
 * together with what LandscapeCheck finds.
 */
using System.Text.RegularExpressions;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.ContentBuilder.Dragons;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>Every kind of dragon in the databases has a look of its own, every effect its icon, and every chapter of the map its landscape.</summary>
internal sealed partial class LookCheck : IContentCheck
{
    private const string Dark = "_dark";

    public string What => "looks of dragons and lands";

    public IEnumerable<string> FindMistakes(CheckedFolder folder)
    {
        var content = folder.Draft.Content;
        var looks = folder.FilesOf<DragonKind>().Select(file => file.Name).ToHashSet();
        // Dragons may share a file: the look id is sought first, and the dragon's own id only
        // where there is no look id.
        var dragons = content.Dragons.GetTable<DragonData>()
            .Where(dragon => !looks.Contains(WorldAlphaUtil.GetLookId(dragon.Id) ?? dragon.Id!))
            .Select(dragon => $"{folder.Path}/dragons/{dragon.Id}.xml(1): There is no such file, so the dragon looks like the stand-in. Write what it looks like.");
        // Alpha species need only the palette of their class, hence Take(1); other trainable ones
        // need the sign too. Dragons without a file are passed over, as there is nothing to read.
        var colours =
            from dragon in content.Dragons.GetTable<DragonData>()
            let file = $"{folder.Path}/dragons/{dragon.Id}.xml"
            where (dragon.Species.CanBeTrained() || dragon.Species.IsAlphaSpecies()) && File.Exists(file)
            let look = File.ReadAllText(file)
            let colour = DragonColour.Of(dragon.ClassType)
            from right in new[] { $"palette=\"{colour.Palette}\"", $"sign=\"{colour.Sign}\"" }.Take(dragon.Species.IsAlphaSpecies() ? 1 : 2)
            where !look.Contains(right)
            select $"{file}(1): The dragon is {dragon.ClassType}, and looks like another class. Write {right}, or check its classType.";
        // Made into a list because the next query goes through all shapes again for each dragon,
        // which would otherwise read every file anew.
        var shapes = (
            from dragon in content.Dragons.GetTable<DragonData>()
            let file = $"{folder.Path}/dragons/{dragon.Id}.xml"
            where dragon.Species.CanBeTrained() && File.Exists(file)
            select (dragon.Species, File: file, Shape: Shape().Match(File.ReadAllText(file)).Groups[1].Value)).ToList();
        // The known shapes are those in use in the files. One fits if the name of the species
        // contains it, so "drake" would fit a species Firedrake. A species that no shape fits is
        // not reported.
        var strangers =
            from dragon in shapes
            let own = shapes.Select(static other => other.Shape).Distinct().Where(shape => $"{dragon.Species}".Contains(shape, StringComparison.OrdinalIgnoreCase)).ToList()
            where own.Count > 0 && !own.Contains(dragon.Shape)
            select $"{dragon.File}(1): The dragon is a {dragon.Species}, and has the shape of another species. Write shape=\"{own[0]}\".";
        // An attribute may occur repeatedly, and only its first colour counts, since ToDictionary
        // throws on a second equal key. With wing="#404040" and wing_dark="#808080" the brightness
        // is 64 against 128, so the shade is reported. Equal brightness passes.
        var shades =
            from file in folder.FilesOf<DragonKind>()
            let tones = Colour().Matches(file.Text).DistinctBy(static colour => colour.Groups[1].Value).ToDictionary(static colour => colour.Groups[1].Value, static colour => colour.Groups[2].Value)
            from dark in tones
            where dark.Key.EndsWith(Dark, StringComparison.Ordinal) && tones.TryGetValue(dark.Key[..^Dark.Length], out var light) && BrightnessOf(light) < BrightnessOf(dark.Value)
            select $"{file.Path}({Lines.Find(file.Text, $"{dark.Key}=\"#{dark.Value}\"")}): {dark.Key}=\"#{dark.Value}\" is the shade of {dark.Key[..^Dark.Length]}, and brighter. Were the two exchanged?";
        var icons = folder.FilesOf<TemplateKind>().SelectMany(static file => EffectIcon().Matches(file.Text)).Select(static icon => icon.Groups[1].Value).ToHashSet();
        // An icon counts by its effectType, whichever template it stands in. The path in the
        // message is only where a new one would go.
        var plain =
            from type in content.Abilities.GetTable<DragonBehaviourData>().Select(static behaviour => behaviour.Type).Distinct()
            where !icons.Contains($"{type}")
            select $"{folder.Path}/templates/tables/battle/icons/{type}EffectIcon.xml(1): There is no such file, so the effect {type} shows the icon of another. Copy one of its neighbours.";
        // The ids are put in lower case and the search minds case, so the regionId in the file
        // must be in lower case too.
        var sides =
            from file in folder.FilesOf<TemplateKind>()
            where Path.GetFileName(file.Name) == "RegionAssets"
            from land in content.Exploration.GetTable<RegionData>().Select(static region => $"{region.EnvironmentId}".ToLowerInvariant()).Distinct()
            where !file.Text.Contains($"regionId=\"{land}\"")
            select $"{file.Path}(1): The land \"{land}\" has no picture for the sides of the team's screen. Add an item with this regionId.";
        return dragons.Concat(sides).Concat(colours).Concat(shades).Concat(strangers).Concat(plain).Concat(new LandscapeCheck(folder.Path).FindMistakes(content.Exploration.GetTable<RegionData>()));
    }

    /// <summary>As an eye sees it, to which green is brighter than blue.</summary>
    private static double BrightnessOf(string colour) => new[] { 0.3, 0.59, 0.11 }.Index().Sum(part => part.Item * Convert.ToInt32(colour.Substring(2 * part.Index, 2), 16));

    /// <summary>
    /// Exactly six digits before the quote, because BrightnessOf reads three pairs of them.
    /// </summary>
    [GeneratedRegex("(\\w+)=\"#([0-9A-Fa-f]{6})\"")]
    private static partial Regex Colour();

    /// <summary>
    /// Finds effectType only behind type, within the same tag.
    /// </summary>
    [GeneratedRegex("<component type=\"BattleEffectIconAsset\"[^>]* effectType=\"(\\w+)\"")]
    private static partial Regex EffectIcon();

    [GeneratedRegex("<dragon[^>]* shape=\"(\\w+)\"")]
    private static partial Regex Shape();
}
