using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Kelvar.ContentBuilder.Art;

/// <summary>
/// The pictures that players download, such as those of offers: SVG drawings, made into pixels. "Shop/hoard.svg" is served as
/// "Shop/hoard.png", and "Shop/hoard.jpg.svg" as "Shop/hoard.jpg". Pages are served as they are.
/// </summary>
public sealed class ServedPictureKind : FileByFileKind
{
    private const int Quality = 90;

    public override string Folder => "served";

    protected override int Version => 1;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (file.Extension == ".html")
        {
            return [($"{file.Name}.html", Encoding.UTF8.GetBytes(file.Text))];
        }

        using var svg = new SKSvg();
        var drawing = (file.Extension == ".svg" ? svg.FromSvg(file.Text) : null)
            ?? throw new ContentException(file, "Only SVG drawings and HTML pages belong below content/served.");
        using var pixels = new SKBitmap((int)drawing.CullRect.Width, (int)drawing.CullRect.Height);
        using (var canvas = new SKCanvas(pixels))
        {
            canvas.Clear();
            canvas.DrawPicture(drawing);
        }

        var isJpeg = file.Name.EndsWith(".jpg", StringComparison.Ordinal);
        using var encoded = pixels.Encode(isJpeg ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, Quality);
        return [(isJpeg ? file.Name : $"{file.Name}.png", encoded.ToArray())];
    }
}
