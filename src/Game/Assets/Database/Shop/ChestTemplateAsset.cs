using Kelvar.Engine;

namespace Kelvar;

/// <summary>What each chest looks like.</summary>
public sealed partial class ChestTemplateAsset : Component
{
    [Authored] private List<ChestInfo> _chestsInfo = [];

    public ChestInfo? GetChestInfo(string? id) => string.IsNullOrEmpty(id) ? null : _chestsInfo.Find(info => info.ChestId == id);

    /// <summary>A chest, the clip that opens it, and the key of its title.</summary>
    public sealed partial class ChestInfo
    {
        [Authored]
        public string ChestId { get; set; } = "";

        [Authored]
        public SceneObjectBundledRef Chest { get; set; } = new();

        /// <summary>Closed, for where it doesn't move.</summary>
        [Authored]
        public SpriteBundledRef Drawing { get; set; } = new();

        [Authored]
        public string AnimationName { get; set; } = "";

        [Authored]
        public string TitleLocId { get; set; } = "";
    }
}
