using Kelvar.Engine;

namespace Kelvar;

/// <summary>One way to lay out an interstitial: the elements that are seen, and its picture in the carousel.</summary>
public sealed partial class InterstitialTemplateAsset : Component
{
    [Authored]
    public string Id { get; set; } = "";

    [Authored]
    public SpriteBundledRef ThumbnailSprite { get; set; }

    [Authored]
    public List<string> ActiveComponentBlocks { get; set; } = [];
}
