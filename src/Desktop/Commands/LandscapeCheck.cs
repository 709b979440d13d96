/*
 * Compares the regions with the map templates on disk and yields a line for each mistake. For each
 * region FindMistakes looks for the transition first and then hands every chapter to Check, which
 * stops at the first fault it meets: the id, the file, or the number of stones. Only a chapter
 * without such a fault goes on to FindStrangers, which opens the file and so relies on Check
 * having found it.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>Every region has a picture for the way there, and every chapter a landscape of its own land with a stone for each of its nodes.</summary>
internal sealed partial class LandscapeCheck(string contentFolder)
{
    private const string Stone = "MapNode";

    private readonly string _folder = $"{contentFolder}/templates/map";

    public IEnumerable<string> FindMistakes(IReadOnlyCollection<RegionData> regions)
    {
        // Gathered from all regions beforehand, because a picture counts as a stranger only if its
        // folder is the land of some region. Pictures in other folders of map, which belong to no
        // land, pass.
        var lands = regions.Select(LandOf).ToHashSet();
        foreach (var region in regions)
        {
            var transition = $"{_folder}/transitions/tex_transition_{region.LoadingImageName}.xml";
            if (!File.Exists(transition))
            {
                yield return $"{transition}(1): There is no such file, so the way to the region {region.Mode}_{region.Number} can't be shown. Set its loadingImageName.";
            }

            foreach (var chapter in region.Chapters ?? [])
            {
                if (Check(chapter, region) is { } mistake)
                {
                    yield return $"{_folder}/chapters/{chapter.Id}.xml(1): {mistake}";
                }
                else
                {
                    foreach (var stranger in FindStrangers($"{_folder}/chapters/{chapter.Id}.xml", LandOf(region), lands))
                    {
                        yield return stranger;
                    }
                }
            }
        }
    }

    private string? Check(Chapter chapter, RegionData region)
    {
        // An EnvironmentId of "Forest" gives "map_region_forest_". The comparison is ordinal, so
        // capitals in the id fail too, and a chapter without an id fails here, which is why the id
        // can't be null further down.
        var start = $"map_region_{LandOf(region)}_";
        if (!(chapter.Id ?? "").StartsWith(start, StringComparison.Ordinal))
        {
            return $"The chapter lies in the landscape {region.EnvironmentId}, so its id and this file must begin with \"{start}\".";
        }

        if (!File.Exists($"{_folder}/chapters/{chapter.Id}.xml"))
        {
            return "There is no such file, so the chapter can't be entered. Copy that of a chapter nearby and place its stones.";
        }

        // Stones are counted through nested templates: a chapter with two of its own that uses a
        // road with five has seven. A used template without a file under the folder adds nothing,
        // and a chapter without a list of nodes counts as having none.
        var (stones, nodes) = (CountStones(chapter.Id!), chapter.Nodes?.Count ?? 0);
        return stones == nodes ? null : $"The road has {stones} stones, but the chapter has {nodes} nodes. Take a road of templates/map/roads with as many, or write one.";
    }

    private static string LandOf(RegionData region) => $"{region.EnvironmentId}".ToLowerInvariant();

    /// <summary>Pictures that were left over from a chapter in another land.</summary>
    private static IEnumerable<string> FindStrangers(string file, string land, HashSet<string> lands) =>
        from line in File.ReadLines(file).Index()
        from Match picture in Picture().Matches(line.Item)
        where picture.Groups[1].Value != land && lands.Contains(picture.Groups[1].Value)
        select $"{file}({line.Index + 1}): \"{picture.Value}\" is a picture of another land. Take one of map/{land}.";

    /// <summary>Those of the template itself and of all that it uses.</summary>
    private int CountStones(string template) => Directory.EnumerateFiles(_folder, $"{template}.xml", SearchOption.AllDirectories)
        .SelectMany(file => XDocument.Load(file).Descendants("use"))
        .Select(use => (string?)use.Attribute("template") ?? "")
        .Sum(used => used == Stone ? 1 : CountStones(used));

    /// <summary>
    /// In "map/desert/rock" the first group is "desert", the land that FindStrangers compares. The
    /// quotation mark before it must be there but is no part of the match, so the message can quote
    /// the path alone.
    /// </summary>
    [GeneratedRegex(@"(?<="")map/(\w+)/\w+")]
    private static partial Regex Picture();
}
