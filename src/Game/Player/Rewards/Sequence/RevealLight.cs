using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The light behind a reward. The more the reward is worth, the more of it there is: rays, a ring, a crown, and at last wings.</summary>
public sealed partial class RevealLight : Component
{
    [Authored] private Hue[] _hues = [];
    [Authored] private Picture _aura;
    [Authored] private Picture _broadRays;
    [Authored] private Picture _fineRays;
    [Authored] private Picture _ring;
    [Authored] private Picture _crown;
    [Authored] private GameObject _wings;
    [Authored] private Particles[] _twinkles = [];

    /// <summary>The first five go with the rarities.</summary>
    public enum Shade
    {
        Pale = 0,
        Green = 1,
        Blue = 2,
        Violet = 3,
        Gold = 4,
        Rose = 5,
    }

    /// <param name="splendour">From 1 to 5, like a dragon's stars.</param>
    public void Show(Shade shade, int splendour)
    {
        var hue = _hues[(int)shade];
        _aura.Art = hue.Aura;
        _aura.Transform.LocalScale = Vector3.One * (0.66f + (splendour * 0.075f));
        Show(_broadRays, hue.Deep.WithAlpha(0.4f + (splendour * 0.06f)), 0.6f + (splendour * 0.1f), true);
        Show(_fineRays, hue.Pale.WithAlpha(0.6f), 0.5f + (splendour * 0.1f), splendour >= 2);
        Show(_ring, hue.Pale.WithAlpha(0.9f), 1, splendour >= 3);
        Show(_crown, hue.Pale.WithAlpha(0.7f), 1, splendour >= 4);
        _wings.Active = splendour >= 5;
        for (var i = 0; i < _twinkles.Length; i++)
        {
            _twinkles[i].GameObject.Active = splendour > 2 * i;
        }
    }

    private static void Show(Picture part, Color color, float scale, bool isShown)
    {
        part.Color = color;
        part.Transform.LocalScale = Vector3.One * scale;
        part.GameObject.Active = isShown;
    }

    /// <summary>The colours of one light.</summary>
    public sealed partial class Hue
    {
        [Authored] public Sprite Aura { get; set; }
        [Authored] public Color Deep { get; set; }
        [Authored] public Color Pale { get; set; }
    }
}
