/*
 * Finds an offer's picture by asset name in an authored list; the first match counts, an unknown
 * name gives null.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The pictures of offers.</summary>
public sealed partial class ShopImages : Component
{
    [Authored]
    public List<SpriteBundledRef> Sprites { get; set; } = [];

    public SpriteBundledRef? GetImage(string assetName) => Sprites.Find(sprite => sprite.AssetName == assetName);
}
