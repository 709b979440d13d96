using SkiaSharp;
using Svg.Skia;

namespace Kelvar.ContentBuilder.Art;

/// <summary>The game's own drawing as an icon file, which Windows shows for the program.</summary>
public static class ProgramIcon
{
    private const string Drawing = "art/ui/app_icon.svg";

    /// <summary>The last one stands for 256 pixels, whose byte in the file is zero.</summary>
    private static readonly int[] Sizes = [16, 32, 48, 256];

    /// <param name="source">The folder of the content.</param>
    public static void Write(string source, string path)
    {
        using var svg = new SKSvg();
        var drawing = svg.Load(Path.Combine(source, Drawing)) ?? throw new ContentException(new SourceFile(Path.Combine(source, Drawing), Drawing), "The drawing is empty.");
        var pictures = Array.ConvertAll(Sizes, size => Draw(drawing, size));
        using var file = new MemoryStream();
        using var icon = new BinaryWriter(file);
        const short reserved = 0, isIcon = 1, planes = 1, bitsPerPixel = 32;
        const int headerSize = 6, entrySize = 16;
        icon.Write(reserved);
        icon.Write(isIcon);
        icon.Write((short)pictures.Length);
        var place = headerSize + (entrySize * pictures.Length);
        for (var i = 0; i < pictures.Length; i++)
        {
            icon.Write((byte)Sizes[i]);
            icon.Write((byte)Sizes[i]);
            icon.Write(reserved);
            icon.Write(planes);
            icon.Write(bitsPerPixel);
            icon.Write(pictures[i].Length);
            icon.Write(place);
            place += pictures[i].Length;
        }

        Array.ForEach(pictures, icon.Write);

        // The program is compiled again when its icon is newer.
        if (!File.Exists(path) || !File.ReadAllBytes(path).SequenceEqual(file.ToArray()))
        {
            File.WriteAllBytes(path, file.ToArray());
        }
    }

    private static byte[] Draw(SKPicture drawing, int size)
    {
        using var pixels = new SKBitmap(size, size);
        using var canvas = new SKCanvas(pixels);
        canvas.Clear();
        canvas.Scale(size / drawing.CullRect.Width);
        canvas.DrawPicture(drawing);
        using var encoded = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return encoded.ToArray();
    }
}
