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

    /// <summary>The portrait without its face, to lay one of the faces below on.</summary>
    [Authored] public SpriteBundledRef Body { get; set; } = new();

    [Authored] public SpriteBundledRef Calm { get; set; } = new();
    [Authored] public SpriteBundledRef Happy { get; set; } = new();
    [Authored] public SpriteBundledRef Worried { get; set; } = new();
    [Authored] public SpriteBundledRef Stern { get; set; } = new();
    [Authored] public SpriteBundledRef Blink { get; set; } = new();

    public SpriteBundledRef GetFace(Mood mood) => mood switch
    {
        Mood.Happy => Happy,
        Mood.Worried => Worried,
        Mood.Stern => Stern,
        _ => Calm,
    };
}
