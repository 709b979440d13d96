using System.Globalization;

namespace Kelvar.Engine;

/// <summary>Where the next letter goes in a text, and what is selected. Letters of several parts, such as emoji, are never split.</summary>
public sealed class TextCursor
{
    /// <summary>Index of the letter after the caret, in UTF-16 units.</summary>
    public int Position { get; private set; }

    /// <summary>The other end of the selection; the same as the position when nothing is selected.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Position, Anchor);

    public int End => Math.Max(Position, Anchor);

    public bool HasSelection => Position != Anchor;

    public void MoveTo(int position, bool selects = false)
    {
        Position = position;
        Anchor = selects ? Anchor : position;
    }

    public void SelectAll(string text) => (Anchor, Position) = (0, text.Length);

    /// <summary>Keeps both ends inside a text that has changed.</summary>
    public void Clamp(string text) => (Anchor, Position) = (Math.Min(Anchor, text.Length), Math.Min(Position, text.Length));

    public static int Next(string text, int from) =>
        from >= text.Length ? text.Length : from + StringInfo.GetNextTextElementLength(text, from);

    public static int Previous(string text, int from)
    {
        var at = 0;
        while (at < from && Next(text, at) < from)
        {
            at = Next(text, at);
        }

        return at;
    }
}
