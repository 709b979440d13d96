/*
 * Puts a prepared player before a chosen node, after checking that the map has it, because MoveTo
 * itself stores any numbers it gets.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The node of the map before which a prepared player stands. All numbers count from 1.</summary>
internal sealed class MapShare() : PlayerShare<MapShare.Place>("map")
{
    protected override void Apply(Place place, Player player)
    {
        var nodes = player.Content.Exploration.GetRegion(place.Mode, place.Region)?.Chapters?.ElementAtOrDefault(place.Chapter - 1)?.Nodes;
        // A number of 0 becomes index -1, which ElementAtOrDefault answers with null, so it is
        // refused like one too high.
        if (nodes?.ElementAtOrDefault(place.Node - 1) == null)
        {
            throw new InvalidDataException($"The map has no node {place.Node} in chapter {place.Chapter} of region {place.Region}.");
        }

        // Only chapter and node shift to counting from 0: region 2, chapter 3, node 1 becomes 2,
        // 2, 0.
        player.Map.MoveTo(place.Mode, place.Region, place.Chapter - 1, place.Node - 1);
    }

    public sealed class Place
    {
        public ExplorationMode Mode { get; set; }

        public int Region { get; set; } = 1;

        public int Chapter { get; set; } = 1;

        public int Node { get; set; } = 1;
    }
}
