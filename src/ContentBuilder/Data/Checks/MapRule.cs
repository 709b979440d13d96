using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The map can be walked from the first node to the alpha at the end of each region.</summary>
public sealed class MapRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var (entry, region) in All<RegionData>(content.Exploration))
        {
            var chapters = region.Chapters ?? [];
            if (entry.Name != $"{region.Mode}_{region.Number}")
            {
                yield return (entry, $"The region must be named {region.Mode}_{region.Number}.");
            }

            if (chapters.Count == 0 || chapters.Exists(chapter => chapter.Nodes is not { Count: > 0 }))
            {
                yield return (entry, "A region needs chapters, and each chapter nodes.");
                continue;
            }

            for (var at = 0; at < chapters.Count; at++)
            {
                if (!(chapters[at].Id ?? "").EndsWith($"{at + 1:00}", StringComparison.Ordinal))
                {
                    yield return (entry, $"The id of chapter {at + 1} must end in {at + 1:00}.");
                }
            }

            foreach (var node in chapters.SelectMany(chapter => chapter.Nodes!))
            {
                if (content.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode) is not { } battle)
                {
                    yield return (entry, $"The node {node.Id} has no battle.");
                }
                else if (node == chapters[^1].Nodes![^1] && !IsAlpha(battle, content))
                {
                    yield return (entry, $"The last node, {node.Id}, must be a battle against an alpha.");
                }
            }
        }
    }

    private static bool IsAlpha(BattleData battle, GameContent content) =>
        battle.Enemies is [var alpha, ..] && (content.Dragons.GetDragonById(alpha.EnemyGuid)?.Species.IsAlphaSpecies() ?? false);
}
