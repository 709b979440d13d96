using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>A picture on which its material lays a second drawing from edge to edge, however the first is sliced, such as a sweep of light.</summary>
public sealed partial class SpriteSpaceUvImage : Picture
{
    public const string SecondTexture = "_SecondTex";

    protected override void DrawArt(Painter painter, Sprite art, SKRect area)
    {
        if (Material?.GetTexture(SecondTexture) is not { } second)
        {
            base.DrawArt(painter, art, area);
            return;
        }

        painter.BeginOverlay(SKRect.Inflate(area, Overflow, Overflow));
        base.DrawArt(painter, art, area);
        painter.EndOverlay(second, area, Material.GetTextureOffset(SecondTexture));
    }
}
