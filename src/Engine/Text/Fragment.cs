namespace Kelvar.Engine;

/// <summary>
/// The smallest part of a text that a line holds as a whole: some letters, a sprite, a gap or the end of a line.
/// Lengths are for a text of size one.
/// </summary>
internal sealed record Fragment(TextFormat Format, float Width)
{
    /// <summary>Shaped letters; none for a sprite or a gap.</summary>
    public ShapedText? Letters { get; init; }

    public string Text { get; init; } = "";

    /// <summary>Place of the text in the whole, as it is shown.</summary>
    public int Start { get; init; }

    public InlineSprite? Sprite { get; init; }

    /// <summary>Shown only when the line breaks after this one.</summary>
    public Fragment? Hyphen { get; init; }

    /// <summary>Whether the next fragment may begin a new line.</summary>
    public bool MayBreakAfter { get; init; }

    public bool EndsLine { get; init; }

    /// <summary>Spaces at the end of a line take no room.</summary>
    public bool IsSpace => Text.StartsWith(' ');
}
