using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// How the lands of the map look elsewhere: at both sides of the team screen, behind the battles of single chapters, and on the heads of
/// those who lead there.
/// </summary>
public sealed partial class RegionAsset : Component
{
    [Authored] private List<RegionPacket> _regions = [];
    [Authored] private List<ChapterPacket> _chapters = [];
    [Authored] private List<LeaderPacket> _leaders = [];

    public SpriteBundledRef? GetRegionBackground(string id) => _regions.Find(region => region.RegionId == id)?.BackgroundImage;

    /// <summary>What the battle of a node shows, when its chapter has a place of its own.</summary>
    /// <param name="node">The first one of a chapter is 1.</param>
    public SpriteBundledRef? GetBattleground(string chapterId, int node) =>
        _chapters.Find(chapter => chapter.ChapterId == chapterId && chapter.FirstNode <= node)?.Battleground;

    /// <param name="landscape">Name of the region's picture on loading screens, which is another one by night.</param>
    public SpriteBundledRef? GetLeadersHat(string landscape) => _leaders.Find(leader => leader.Landscape == landscape)?.Hat;

    /// <summary>A region and its picture.</summary>
    public sealed partial class RegionPacket
    {
        [Authored]
        public string RegionId { get; set; } = "";

        [Authored]
        public SpriteBundledRef BackgroundImage { get; set; } = new();
    }

    /// <summary>A chapter of the map and where it fights.</summary>
    public sealed partial class ChapterPacket
    {
        [Authored] public string ChapterId { get; set; } = "";

        /// <summary>The battles before it show the region's landscape.</summary>
        [Authored] public int FirstNode { get; set; }

        [Authored] public SpriteBundledRef Battleground { get; set; } = new();
    }

    /// <summary>A region and what the leaders of its battles wear.</summary>
    public sealed partial class LeaderPacket
    {
        [Authored] public string Landscape { get; set; } = "";
        [Authored] public SpriteBundledRef Hat { get; set; } = new();
    }
}
