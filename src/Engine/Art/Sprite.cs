using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// A drawing that can be shown anywhere at any size. Those of the content are shared (see <see cref="Sprites"/>);
/// others are made from recordings or finished pictures.
/// </summary>
public sealed class Sprite
{
    private Sprite(string name, SKRect frame) => (Name, Frame, Painted) = (name, frame, frame);

    private Sprite(string name, RecordingHeader header, Func<byte[]?> read)
    {
        Name = name;
        Frame = header.Frame;
        Painted = header.Painted;
        Slice = header.Slice;
        Read = read;
    }

    /// <summary>A sprite for a drawing that the content build recorded. The data is read again whenever a texture is made of it.</summary>
    public static Sprite FromRecording(string name, Func<byte[]?> read) =>
        read() is { } data && RecordingHeader.Read(data) is { } header ? new Sprite(name, header, read) : Sprites.Missing(name);

    /// <summary>The same when the header is known already and the data costs more to make.</summary>
    internal static Sprite FromRecording(string name, RecordingHeader header, Func<byte[]?> read) => new(name, header, read);

    /// <summary>A sprite that shows a finished picture, one stage unit for each of its pixels.</summary>
    public static Sprite FromPicture(string name, SKImage picture)
    {
        var frame = SKRect.Create(picture.Width, picture.Height);
        return new Sprite(name, frame) { Texture = new Texture(new TexturePage(picture), frame, frame, 1) };
    }

    public string Name { get; }

    /// <summary>Width and height in stage units.</summary>
    public Vector2 Size => new(Frame.Width, Frame.Height);

    /// <summary>The edges that keep their size when the sprite is stretched; zero when it stretches as a whole.</summary>
    public Insets Slice { get; }

    /// <summary>Whether it can be drawn at once.</summary>
    public bool IsReady => Texture is not null;

    /// <summary>How far shadows and outlines go beyond the frame.</summary>
    internal float Overflow => MathF.Max(
        MathF.Max(Frame.Left - Painted.Left, Painted.Right - Frame.Right),
        MathF.Max(MathF.Max(Frame.Top - Painted.Top, Painted.Bottom - Frame.Bottom), 0));

    internal SKRect Frame { get; }

    internal SKRect Painted { get; }

    internal Func<byte[]?>? Read { get; }

    internal Texture? Texture { get; set; }

    /// <summary>How large it is shown, compared with its own size on the stage.</summary>
    internal float Sharpness { get; set; }

    /// <summary>Pixels a unit of the texture that was last asked for.</summary>
    internal float Wanted { get; set; }

    public override string ToString() => Name;
}
