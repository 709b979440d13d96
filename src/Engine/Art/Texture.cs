using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A drawing as pixels: its place on a page, the part of the drawing's frame seen there, and the pixels for a unit.</summary>
internal sealed record Texture(TexturePage Page, SKRect Pixels, SKRect Shows, float PixelsPerUnit);

/// <summary>An image that holds the textures of one or many sprites. It goes when none of them uses it.</summary>
internal sealed class TexturePage(SKImage image) : IDisposable
{
    private SKShader? _shader;

    public SKImage Image { get; } = image;

    /// <summary>The image as paint, for shapes that are no rectangles.</summary>
    public SKShader Shader =>
        _shader ??= Image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));

    public long Bytes { get; } = (long)image.Width * image.Height * 4;

    /// <summary>Number of the frame that drew something of it last.</summary>
    public int LastDrawn { get; set; } = FrameTime.FrameCount;

    /// <summary>The sprites that have their texture here.</summary>
    public List<Sprite> Users { get; } = [];

    public void Dispose()
    {
        _shader?.Dispose();
        Image.Dispose();
    }
}
