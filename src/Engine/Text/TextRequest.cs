namespace Kelvar.Engine;

/// <summary>Everything that decides how a text is set. Equal requests share one <see cref="TextLayout"/>.</summary>
public readonly record struct TextRequest(string Text, TextStyle Style)
{
    /// <summary>Height of the letters; zero takes the style's.</summary>
    public float Size { get; init; }

    /// <summary>Room for the text. Zero means no limit.</summary>
    public float Width { get; init; }

    /// <summary>Room for the text when it shrinks. Zero means no limit.</summary>
    public float Height { get; init; }

    /// <summary>Whether lines break at the width.</summary>
    public bool Wrap { get; init; }

    /// <summary>Smallest size to which the text may shrink to fit its room; zero keeps the size.</summary>
    public float SmallestSize { get; init; }

    /// <summary>Shows the text as it stands, tags included: for everything that players have written.</summary>
    public bool Plain { get; init; }

    public TextAlign Align { get; init; }

    internal float FullSize => Size > 0 ? Size : Style.Size;
}
