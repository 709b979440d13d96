using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What belongs to the map and stands elsewhere is there for every region: the nests, and conversations at nodes that exist.</summary>
public sealed partial class MapSurroundingsRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var (normal, night) = (content.Exploration.SortedNormalRegionDatas.Count, content.Exploration.GetTable<RegionData>().Count(static region => region.Mode == ExplorationMode.Vuzezovid));
        foreach (var (entry, region) in All<RegionData>(content.Exploration))
        {
            var number = region.Mode == ExplorationMode.Vuzezovid ? normal + region.Number : region.Number;
            if (number > 1 && number <= normal + night && content.TieredQuests.GetTieredQuestEconomyDataByRegionNumber(number) is null)
            {
                yield return (entry, $"The nest of this region has no eggs. Add egg_R{number} to the questEconomies of map/rewards.yaml, where the regions of the night count on from the others.");
            }
        }

        var nodes = content.Exploration.GetTable<RegionData>().SelectMany(static region => (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? [])
            .Select(node => node.Id + (region.Mode == ExplorationMode.Vuzezovid ? "_Z" : ""))).ToHashSet();
        foreach (var (entry, dialogue) in All<DialogueData>(content.Dialogues))
        {
            if (NodeOfDialogue().Match(dialogue.Id!) is { Success: true } match && !nodes.Contains(match.Groups[1].Value))
            {
                yield return (entry, $"The map has no node {match.Groups[1].Value}, so nobody hears this.");
            }
        }
    }

    [GeneratedRegex("^(R[0-9]+C[0-9]+N[0-9]+(?:_Z)?)_(?:Before|After)_Dial$")]
    private static partial Regex NodeOfDialogue();
}
