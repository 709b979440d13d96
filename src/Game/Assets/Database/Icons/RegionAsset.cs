using Kelvar.Engine;

namespace Kelvar;

/// <summary>What stands at both sides of the team screen in each region.</summary>
public sealed partial class RegionAsset : Component
{
    [Authored] private List<RegionPacket> _regions = [];

    public SpriteBundledRef? GetRegionBackground(string id) => _regions.Find(region => region.RegionId == id)?.BackgroundImage;

    /// <summary>A region and its picture.</summary>
    public sealed partial class RegionPacket
    {
        [Authored]
        public string RegionId { get; set; } = "";

        [Authored]
        public SpriteBundledRef BackgroundImage { get; set; } = new();
    }
}
