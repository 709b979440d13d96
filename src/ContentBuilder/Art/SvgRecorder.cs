using System.Globalization;
using System.Xml;
using Kelvar.Engine;
using SkiaSharp;
using Svg.Skia;

namespace Kelvar.ContentBuilder.Art;

/// <summary>Reads an SVG drawing and stores it as a recording.</summary>
public static class SvgRecorder
{
    private const float ProbeScale = 0.5f;

    /// <summary>The recording of a whole file, as <see cref="Recording.Read"/> takes it.</summary>
    public static byte[] Record(SourceFile file) => Record(file, file.Text);

    /// <summary>The recording of SVG text that was taken from the file.</summary>
    public static byte[] Record(SourceFile file, string svgText)
    {
        try
        {
            using var svg = new SKSvg();
            var picture = svg.FromSvg(WithQuickFilters(svgText)) ?? throw new ContentException(file, "The drawing is empty.");
            return Recording.Write(HeaderOf(file, svgText, picture), picture);
        }
        catch (XmlException error)
        {
            throw new ContentException(file, error.Message, error.LineNumber);
        }
    }

    /// <summary>
    /// Left to itself, a filter turns every pixel into linear light and back. That takes longer than a blur does, and changes nothing
    /// in a shadow or a glow of one colour.
    /// </summary>
    private static string WithQuickFilters(string svgText) => svgText.Contains("color-interpolation-filters", StringComparison.Ordinal)
        ? svgText
        : svgText.Replace("<feGaussianBlur ", "<feGaussianBlur color-interpolation-filters=\"sRGB\" ", StringComparison.Ordinal);

    /// <summary>
    /// The root of a drawing may name the rectangle that a widget covers with it, data-frame="left top width height", when shadows or
    /// outlines go beyond, and the edges that keep their size when it is stretched, data-slice="left top right bottom".
    /// </summary>
    private static RecordingHeader HeaderOf(SourceFile file, string svgText, SKPicture picture)
    {
        using var reader = XmlReader.Create(new StringReader(svgText), new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore });
        reader.MoveToContent();
        var origin = Numbers(file, reader, "viewBox") ?? [0, 0, 0, 0];
        var frame = Numbers(file, reader, "data-frame") is { } f ? SKRect.Create(f[0] - origin[0], f[1] - origin[1], f[2], f[3]) : picture.CullRect;
        var slice = Numbers(file, reader, "data-slice") is { } s ? new Insets(s[0], s[1], s[2], s[3]) : default;
        return new RecordingHeader(frame, PaintedBounds(picture), slice);
    }

    private static float[]? Numbers(SourceFile file, XmlReader root, string attribute)
    {
        if (root.GetAttribute(attribute) is not { } text)
        {
            return null;
        }

        var numbers = text.Split(' ').Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var n) ? n : float.NaN).ToArray();
        return numbers.Length == 4 && !numbers.Any(float.IsNaN)
            ? numbers
            : throw new ContentException(file, $"{attribute} needs four numbers, not \"{text}\".");
    }

    /// <summary>The part of the drawing that has any colour. Clear edges would cost room and time in every frame.</summary>
    private static SKRect PaintedBounds(SKPicture picture)
    {
        var frame = picture.CullRect;
        var info = new SKImageInfo(Pixels(frame.Width), Pixels(frame.Height), SKColorType.Alpha8);
        using var probe = new SKBitmap(info);
        using var canvas = new SKCanvas(probe);
        canvas.Scale(ProbeScale);
        canvas.Translate(-frame.Left, -frame.Top);
        canvas.DrawPicture(picture);
        canvas.Flush();

        var painted = Painted(probe);
        if (painted.IsEmpty)
        {
            return SKRect.Create(frame.Left, frame.Top, 1, 1);
        }

        painted.Inflate(1, 1);
        var bounds = SKRect.Create(
            frame.Left + painted.Left / ProbeScale, frame.Top + painted.Top / ProbeScale,
            painted.Width / ProbeScale, painted.Height / ProbeScale);
        return SKRect.Intersect(bounds, frame);
    }

    private static int Pixels(float length) => Math.Max(1, (int)MathF.Ceiling(length * ProbeScale));

    private static SKRect Painted(SKBitmap bitmap)
    {
        int left = bitmap.Width, top = bitmap.Height, right = 0, bottom = 0;
        var pixels = bitmap.GetPixelSpan();
        for (var y = 0; y < bitmap.Height; y++)
        {
            var row = pixels.Slice(y * bitmap.RowBytes, bitmap.Width);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first >= 0)
            {
                left = Math.Min(left, first);
                right = Math.Max(right, row.LastIndexOfAnyExcept((byte)0) + 1);
                top = Math.Min(top, y);
                bottom = y + 1;
            }
        }

        return right > left ? new SKRect(left, top, right, bottom) : SKRect.Empty;
    }
}
