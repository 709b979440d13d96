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

    /// <summary>Where players find what a file is made into.</summary>
    public static string AddressOf(SourceFile file) =>
        file.Extension == ".html" ? $"{file.Name}.html" : IsJpeg(file) ? file.Name : $"{file.Name}.png";

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (file.Extension == ".html")
        {
            return [(AddressOf(file), Encoding.UTF8.GetBytes(file.Text))];
        }

        using var svg = new SKSvg();
        var drawing = (file.Extension == ".svg" ? svg.FromSvg(file.Text) : null)
            ?? throw new ContentException(file, "Only SVG drawings and HTML pages belong below content/served.");
        DrawingCheck.Check(file);
        using var pixels = new SKBitmap((int)drawing.CullRect.Width, (int)drawing.CullRect.Height);
        using (var canvas = new SKCanvas(pixels))
        {
            canvas.Clear();
            canvas.DrawPicture(drawing);
        }

        using var encoded = pixels.Encode(IsJpeg(file) ? SKEncodedImageFormat.Jpeg : SKEncodedImageFormat.Png, Quality);
        return [(AddressOf(file), encoded.ToArray())];
    }

    private static bool IsJpeg(SourceFile file) => file.Name.EndsWith(".jpg", StringComparison.Ordinal);
}
