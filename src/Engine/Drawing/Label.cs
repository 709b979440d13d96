using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Shows a text in its rectangle.</summary>
[Element("label")]
public sealed partial class Label : Graphic, ILayoutElement
{
    private Color? _color;
    private Widget? _widget;
    private float? _lastScale;

    /// <summary>The text, with tags unless <see cref="Plain"/> is set.</summary>
    [Authored]
    public string Text { get; set => Change(ref field, value); } = "";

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

    public TextStyle TextStyle { get; set => Change(ref field, value); } = Typography.Current.StyleOf("text");

    /// <summary>Name of the style to take while the widget around the label cannot be used; none changes nothing.</summary>
    [Authored]
    public string? DisabledStyle { get; set; }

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
    public float FontSize { get; set => Change(ref field, value); }

    [Authored]
    public TextAlign Align { get; set; } = TextAlign.Center;

    [Authored]
    public VerticalAlign VerticalAlign { get; set; } = VerticalAlign.Middle;

    /// <summary>Whether lines break at the width of the rectangle.</summary>
    [Authored]
    public bool Wrap { get; set => Change(ref field, value); }

    /// <summary>The text shrinks down to this size to fit its rectangle, and ends early where it is <see cref="Plain"/> and still too wide; zero keeps the size.</summary>
    [Authored]
    public float SmallestSize { get; set; }

    /// <summary>Shows tags as text. Set for everything that players have written.</summary>
    [Authored]
    public bool Plain { get; set => Change(ref field, value); }

    /// <summary>What players write goes on beyond the rectangle, and a field moves that aside to show its end.</summary>
    public override float Overflow => ((TextStyle.Outline + TextStyle.Drop) * 2) + (Plain && !Wrap ? MathF.Max(0, Layout.Size.X - Transform.Size.X) : 0);

    /// <summary>The text as it is set now.</summary>
    public TextLayout Layout => TextLayout.Of(FittingRequest);

    /// <summary>Where the text stands in the rectangle, or over its edges.</summary>
    public Rect Letters
    {
        get
        {
            var (box, size) = (Transform.Rect, Layout.Size);
            var room = box.Size - size;
            return new Rect(
                box.Min + (room * new Vector2(
                    Align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f },
                    VerticalAlign switch { VerticalAlign.Top => 1, VerticalAlign.Bottom => 0, _ => 0.5f })),
                size);
        }
    }

    public float PreferredWidth => TextLayout.Of(Request(false)).Size.X;

    public float PreferredHeight => TextLayout.Of(Request(Wrap) with { Width = Wrap ? Transform.Size.X : 0 }).Size.Y;

    public override void Draw(Painter painter)
    {
        if (Text.Length == 0)
        {
            return;
        }

        var area = SKRect.Create(Transform.Size.X, Transform.Size.Y);
        var scale = painter.PixelsPerUnit;
        (painter.KeepsSize, _lastScale) = (MathF.Abs((_lastScale ?? scale) - scale) < 0.00001f, scale);
        if (DisabledStyle is not null && _widget is { Interactable: false })
        {
            var style = Typography.Current.StyleOf(DisabledStyle);
            painter.Draw(TextLayout.Of(FittingRequest with { Style = style }), area, VerticalAlign, style.Color * Tint);
        }
        else
        {
            painter.Draw(Layout, area, VerticalAlign, DrawnColor);
        }
    }

    protected override void OnEnabled() => _widget = DisabledStyle is null ? null : GetComponentInParent<Widget>();

    private TextRequest FittingRequest => Request(Wrap) with
    {
        SmallestSize = SmallestSize,
        Width = Wrap || SmallestSize > 0 ? Transform.Size.X : 0,
        Height = SmallestSize > 0 ? Transform.Size.Y : 0,
    };

    private TextRequest Request(bool wrap) =>
        new(Text, TextStyle) { Size = FontSize, Align = Align, Plain = Plain, Wrap = wrap };

    private void Change<T>(ref T current, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(current, value))
        {
            current = value;
            OnContentResized();
        }
    }
}
