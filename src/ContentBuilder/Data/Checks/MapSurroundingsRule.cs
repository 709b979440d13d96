/*
 * Holds content that stands apart from the map against the regions. Check makes three passes: each
 * region's nest must have a quest economy, each great dragon must be the boss of some battle, and
 * conversations tied to a node must belong to one that exists and be short before a battle. For
 * the last two it first gathers a set from the whole map, the bosses met and the ids that can be
 * heard, and then looks each dragon or dialogue up in it.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>What belongs to the map and stands elsewhere is there for every region: the nests, and conversations at nodes that exist.</summary>
public sealed class MapSurroundingsRule : Rule
{
    /// <summary>Whoever wants to fight taps longer talks away, and with them what would have helped him.</summary>
    private const int MostLinesBeforeBattle = 3;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var (normal, night) = (content.Exploration.SortedNormalRegionDatas.Count, content.Exploration.GetTable<RegionData>().Count(static region => region.Mode == ExplorationMode.Vuzezovid));
        foreach (var (entry, region) in All<RegionData>(content.Exploration))
        {
            var number = content.Exploration.GetNestNumber(region);
            // The first nest is exempt, and so are numbers beyond the count of regions. With 12
            // normal regions and 4 of the night, the nests 2 to 16 need an economy.
            if (number > 1 && number <= normal + night && content.TieredQuests.GetTieredQuestEconomyDataByRegionNumber(number) is null)
            {
                yield return (entry, $"The nest of this region has no eggs. Add egg_R{number} to the questEconomies of map/rewards.yaml, where the regions of the night count on from the others.");
            }
        }

        var met = content.Battles.GetTable<BattleData>().SelectMany(static battle => battle.Bosses ?? []).Select(static boss => boss.EnemyGuid).ToHashSet();
        // If no battle names a boss, nothing is reported, or else every great dragon would be.
        // Dragons with a look id are left out.
        foreach (var (entry, _) in All<DragonData>(content.Dragons).Where(dragon => met.Count > 0 && dragon.Component.Species.IsAlphaSpecies() && WorldAlphaUtil.GetLookId(dragon.Component.Id) is null && !met.Contains(dragon.Component.Id)))
        {
            yield return (entry, "No region ends with this great dragon. Check whether another has taken its place on the map.");
        }

        // Builds the id of every conversation that could be heard, one for each node and timing,
        // in the same way for each mode.
        var heard = (
            from region in content.Exploration.GetTable<RegionData>()
            from chapter in region.Chapters ?? []
            from node in chapter.Nodes ?? []
            from timing in Enum.GetValues<DialogueTiming>()
            select DialoguesDatabase.MakeId(node.Id, region.Mode, timing)).ToHashSet();
        foreach (var (entry, dialogue) in All<DialogueData>(content.Dialogues))
        {
            // Only ids with this ending are tied to a node. Others are passed over, since the map
            // can't tell whether they are heard.
            if (dialogue.Id!.EndsWith(DialoguesDatabase.EndOfId, StringComparison.Ordinal) && !heard.Contains(dialogue.Id))
            {
                yield return (entry, "The map has no such node, so nobody hears this.");
            }

            // Three lines pass and four are reported. A dialogue with such an id must have its
            // parts, or this would throw.
            if (dialogue.Id.EndsWith($"Before{DialoguesDatabase.EndOfId}", StringComparison.Ordinal) && dialogue.DialogueParts!.Count > MostLinesBeforeBattle)
            {
                yield return (entry, $"Before a battle there are {MostLinesBeforeBattle} lines at most. Let them tell the rest after it.");
            }
        }
    }
}
