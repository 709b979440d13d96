using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The portrait of a person of the story.</summary>
public sealed partial class CharacterAsset : Component
{
    [Authored]
    public Character Character { get; set; }

    [Authored]
    public SpriteBundledRef CharacterSprite { get; set; }
}
