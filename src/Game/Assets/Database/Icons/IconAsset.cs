using Kelvar.Engine;

namespace Kelvar;

/// <summary>Pictures by name.</summary>
public sealed partial class IconAsset : Component
{
    [Authored] private List<IconPair> _sprites = [];

    /// <summary>The first picture of that name, or none.</summary>
    public SpriteBundledRef? GetSprite(string id) => _sprites.Find(pair => pair.IconId == id)?.Sprite;

    /// <summary>A picture and its name.</summary>
    public sealed partial class IconPair
    {
        [Authored]
        public string IconId { get; set; } = "";

        [Authored]
        public SpriteBundledRef Sprite { get; set; } = new();
    }
}
