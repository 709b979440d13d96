using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The look of the cards of one colour.</summary>
public sealed partial class DragonsCardAssets : Component
{
    [Authored]
    public TileColor TileColor { get; set; }

    [Authored]
    public Color FrameColor { get; set; }

    [Authored]
    public SpriteBundledRef Gem { get; set; }

    [Authored]
    public SpriteBundledRef FrameGem { get; set; }

    /// <summary>What lies behind the portrait.</summary>
    [Authored]
    public SpriteBundledRef Scenery { get; set; }

    public AggregatePromise LoadAll() => new([Gem.Load(), FrameGem.Load()], canFail: false);
}
