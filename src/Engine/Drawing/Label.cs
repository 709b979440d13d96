using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Shows a text in its rectangle.</summary>
[Element("label")]
public sealed partial class Label : Graphic
{
    private Color? _color;

    /// <summary>The text, with tags unless <see cref="Plain"/> is set.</summary>
    [Authored]
    public string Text { get; set; } = "";

    /// <summary>Name of a style of the content.</summary>
    [Authored]
    public string Style
    {
        get;
        set
        {
            field = value;
            TextStyle = Typography.Current.StyleOf(value);
        }
    } = "text";

    public TextStyle TextStyle { get; set; } = Typography.Current.StyleOf("text");

    /// <summary>Colour of letters that no tag colours. Until it is set, it is the style's.</summary>
    public override Color Color { get => _color ?? TextStyle.Color; set => _color = value; }

    /// <summary>Whether the colour was set. Taking that back gives the letters the style's colour again.</summary>
    [Authored]
    public bool HasOwnColor
    {
        get => _color is not null;
        set => _color = value ? Color : null;
    }

    /// <summary>Height of the letters; zero takes the style's.</summary>
    [Authored]
    public float Size { get; set; }

    [Authored]
    public TextAlign Align { get; set; } = TextAlign.Center;

    [Authored]
    public VerticalAlign VerticalAlign { get; set; } = VerticalAlign.Middle;

    /// <summary>Whether lines break at the width of the rectangle.</summary>
    [Authored]
    public bool Wrap { get; set; }

    /// <summary>The text shrinks down to this size to fit its rectangle; zero keeps the size.</summary>
    [Authored]
    public float SmallestSize { get; set; }

    /// <summary>Shows tags as text. Set for everything that players have written.</summary>
    [Authored]
    public bool Plain { get; set; }

    public override float Overflow => (TextStyle.Outline + TextStyle.Drop) * 2;

    /// <summary>The text as it is set now.</summary>
    public TextLayout Layout => LayoutFor(Transform.Size);

    /// <summary>The text as it would be set into a room of that size; zero is no limit.</summary>
    public TextLayout LayoutFor(Vector2 room) => TextLayout.Of(new TextRequest(Text, TextStyle)
    {
        Size = Size,
        Align = Align,
        Wrap = Wrap,
        Plain = Plain,
        SmallestSize = SmallestSize,
        Width = Wrap || SmallestSize > 0 ? room.X : 0,
        Height = SmallestSize > 0 ? room.Y : 0,
    });

    public override void Draw(Painter painter)
    {
        if (Text.Length > 0)
        {
            painter.Draw(Layout, SKRect.Create(Transform.Size.X, Transform.Size.Y), VerticalAlign, Color);
        }
    }
}
