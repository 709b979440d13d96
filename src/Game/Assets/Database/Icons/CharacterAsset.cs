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

    /// <summary>The portrait in parts, which lie on each other: the body, the head, and one of the faces below.</summary>
    [Authored] public SpriteBundledRef Body { get; set; } = new();
    [Authored] public SpriteBundledRef Head { get; set; } = new();

    /// <summary>How much lower the head is than that of a tall person, in a portrait of full size.</summary>
    [Authored] public float HeadDrop { get; set; }

    [Authored] public Face Calm { get; set; } = new();
    [Authored] public Face Happy { get; set; } = new();
    [Authored] public Face Worried { get; set; } = new();
    [Authored] public Face Stern { get; set; } = new();

    public Face GetFace(Mood mood) => mood switch
    {
        Mood.Happy => Happy,
        Mood.Worried => Worried,
        Mood.Stern => Stern,
        _ => Calm,
    };

    public sealed partial class Face
    {
        [Authored] public SpriteBundledRef Still { get; set; } = new();

        /// <summary>The same with its mouth moved.</summary>
        [Authored] public SpriteBundledRef Speaking { get; set; } = new();

        /// <summary>None for who laughs with his eyes shut.</summary>
        [Authored] public SpriteBundledRef Blinking { get; set; } = new();
    }
}
