using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The map gets harder by degrees. A number that stands out from that of the node before is a slip of the pen.</summary>
public sealed class MapSlopeRule : Rule
{
    private const int MostLevels = 10;
    private const int MostTimes = 3;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var region in content.Exploration.GetTable<RegionData>())
        {
            var nodes = (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? []).ToList();
            foreach (var (before, node) in nodes.Zip(nodes.Skip(1)))
            {
                if (content.Battles.GetBattleByNodeIdAndMode(before.Id, region.Mode) is { } easier && content.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode) is { } battle)
                {
                    foreach (var reason in Compare(easier, battle).Concat(Compare(before, node)))
                    {
                        yield return (content.Battles.GetEntity(battle), $"{reason} Check both.");
                    }
                }
            }
        }
    }

    private static IEnumerable<string> Compare(BattleData before, BattleData battle)
    {
        var (level, levelBefore) = (LevelOf(battle), LevelOf(before));
        if (Math.Abs(level - levelBefore) > MostLevels)
        {
            yield return $"Its enemies are of level {level}, and those of the node before of level {levelBefore}.";
        }

        // Where the files say nothing, the build works it out.
        if (battle.PowerRating > 0 && before.PowerRating > 0 && IsFar(battle.PowerRating, before.PowerRating))
        {
            yield return $"Its powerRating is {battle.PowerRating}, and that of the node before {before.PowerRating}.";
        }
    }

    private static IEnumerable<string> Compare(Node before, Node node) => IsFar(node.EnergyCost, before.EnergyCost)
        ? [$"Its energyCost is {node.EnergyCost}, and that of the node before {before.EnergyCost}."]
        : [];

    private static int LevelOf(BattleData battle) => battle.Enemies?.Select(static enemy => enemy.Level).DefaultIfEmpty().Max() ?? 0;

    private static bool IsFar(int number, int other) => number > MostTimes * other || other > MostTimes * number;
}
