namespace Kelvar.Engine;

/// <summary>How a kind of text looks. Lengths are in stage units and grow with the text when it is set larger than <see cref="Size"/>.</summary>
public sealed record TextStyle
{
    // The reader of data files keeps the defaults only of properties that can be set later.

    /// <summary>Name of the family in the book of fonts.</summary>
    public string Font { get; set; } = "text";

    public float Size { get; set; } = 36;

    public Color Color { get; set; } = Color.White;

    /// <summary>Colour at the foot of the letters, which run into it from their own colour above. None keeps one colour.</summary>
    public Color? FootColor { get; set; }

    /// <summary>Colour around the letters.</summary>
    public Color OutlineColor { get; set; } = Color.Black;

    /// <summary>Width of the line around the letters, half of which lies outside them. Zero draws none.</summary>
    public float Outline { get; set; }

    /// <summary>How far the outline is drawn a second time below the letters, which makes them look thick.</summary>
    public float Drop { get; set; }

    /// <summary>Distance between lines, as a multiple of the size.</summary>
    public float LineHeight { get; set; } = 1.2f;

    /// <summary>Space added between letters.</summary>
    public float Tracking { get; set; }
}
