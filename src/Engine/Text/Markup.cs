/*
 * Splits a text into pieces that each carry the format in force where they stand. Read looks for
 * tags, AddLines gathers the letters between them, and Apply changes the state or adds a piece.
 * Gathered letters get their format only when EndPiece turns them into a piece, so it must run
 * before any stack or the superscript count changes. A style's markup goes through Read again, on
 * the same stacks.
 */
using System.Globalization;
using System.Text;

namespace Kelvar.Engine;

/// <summary>
/// Reads tags in a text: color, size, voffset, space, sup, br, sprite and style. Each kind of tag has a stack of its own,
/// so tags may stay open or close in any order. What is no tag stays text.
/// </summary>
internal sealed class Markup
{
    /// <summary>
    /// Stops a style that names itself, directly or through others, from being read without end.
    /// </summary>
    private const int DeepestStyle = 4;
    private const float SuperscriptSize = 0.6f;
    private const float SuperscriptRise = 0.35f;

    private readonly TextRequest _request;
    private readonly List<TextPiece> _pieces = [];
    private readonly StringBuilder _text = new();
    private readonly Stack<Color> _colors = new();
    private readonly Stack<float> _sizes = new();
    private readonly Stack<float> _rises = new();
    private readonly Stack<string[]> _styles = new();
    private int _superscripts;

    private Markup(TextRequest request) => _request = request;

    /// <summary>
    /// The innermost size replaces those around it, since ReadSize has already worked relative ones
    /// out. Each open sup then multiplies by 0.6: two give 0.36.
    /// </summary>
    private float Size => (_sizes.TryPeek(out var size) ? size : 1) * MathF.Pow(SuperscriptSize, _superscripts);

    public static List<TextPiece> Read(TextRequest request)
    {
        var reader = new Markup(request);
        if (request.Plain)
        {
            reader.AddLines(request.Text);
        }
        else
        {
            reader.Read(request.Text, 0);
        }

        reader.EndPiece();
        return reader._pieces;
    }

    private void Read(string text, int depth)
    {
        var at = 0;
        while (at < text.Length)
        {
            var open = text.IndexOf('<', at);
            var close = open < 0 ? -1 : text.IndexOf('>', open);
            if (close < 0)
            {
                break;
            }

            AddLines(text.AsSpan(at, open - at));
            if (Apply(text.AsSpan(open + 1, close - open - 1), depth))
            {
                at = close + 1;
            }
            else
            {
                // Only the bracket becomes text and the search goes on right behind it, so a real
                // tag further on still counts. In "a < b <br>" the first try reads " b <br" and
                // fails, the second finds the break.
                _text.Append('<');
                at = open + 1;
            }
        }

        AddLines(text.AsSpan(at));
    }

    private void AddLines(ReadOnlySpan<char> text)
    {
        foreach (var letter in text)
        {
            if (letter == '\n')
            {
                Add(PieceKind.LineBreak);
            }
            else if (letter != '\r')
            {
                // Carriage returns are dropped, so a Windows line end makes one break, not two.
                _text.Append(letter);
            }
        }
    }

    private bool Apply(ReadOnlySpan<char> tag, int depth)
    {
        var equals = tag.IndexOf('=');
        var name = (equals < 0 ? tag : tag[..equals]).Trim().ToString().ToLowerInvariant();
        var value = equals < 0 ? "" : tag[(equals + 1)..].Trim().Trim('"').ToString();
        // A known name with an unreadable value fails its condition, falls to the default and so
        // stays visible as text.
        switch (name)
        {
            case "br" or "br/" or "br /":
                Add(PieceKind.LineBreak);
                return true;
            case "color" when Color.TryParse(value, null, out var color):
                return Open(_colors, color);
            case "size" when ReadSize(value) is { } size:
                return Open(_sizes, size);
            case "voffset" when ReadLength(value) is { } rise:
                return Open(_rises, rise);
            case "space" when ReadLength(value) is { } space:
                Add(PieceKind.Space, space);
                return true;
            case "sprite" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var number):
                Add(PieceKind.Sprite, number);
                return true;
            case "sup":
                EndPiece();
                _superscripts++;
                return true;
            case "style":
                return OpenStyle(value, depth);
            default:
                return name.StartsWith('/') && Close(name[1..]);
        }
    }

    private bool Open<T>(Stack<T> stack, T value)
    {
        EndPiece();
        stack.Push(value);
        return true;
    }

    /// <summary>
    /// A closing tag with nothing open is swallowed without effect. An unknown name gives false and
    /// stays text, though the letters before it have become a piece of their own.
    /// </summary>
    private bool Close(string name)
    {
        EndPiece();
        switch (name)
        {
            case "color":
                _colors.TryPop(out _);
                return true;
            case "size":
                _sizes.TryPop(out _);
                return true;
            case "voffset":
                _rises.TryPop(out _);
                return true;
            case "sup":
                _superscripts = Math.Max(0, _superscripts - 1);
                return true;
            case "style":
                return CloseStyle();
            default:
                return false;
        }
    }

    /// <summary>A style is short for other tags. Its end closes those that it opened.</summary>
    private bool OpenStyle(string name, int depth)
    {
        // Beyond the limit, or without markup, an empty entry is still pushed, so that the
        // matching end tag finds its own.
        var markup = depth < DeepestStyle ? Typography.Current.MarkupOf(name) : "";
        _styles.Push(OpenTags(markup));
        Read(markup, depth + 1);
        EndPiece();
        return true;
    }

    private bool CloseStyle()
    {
        if (_styles.TryPop(out var opened))
        {
            // Each kind has its own stack, so the order of closing does not matter.
            Array.ForEach(opened, tag => Close(tag));
        }

        return true;
    }

    /// <summary>
    /// Takes the name between "&lt;" and "=" or "&gt;": a color and a size tag give "color" and
    /// "size". Breaks, spaces and sprites leave nothing open and are passed over.
    /// </summary>
    private static string[] OpenTags(string markup) =>
        [.. markup.Split('<').Skip(1).Select(tag => tag.Split('=', '>')[0]).Where(tag => tag is "color" or "size" or "voffset" or "sup")];

    /// <summary>Sizes are absolute, or relative to the size around them: "40", "+10", "-10", "1.2em", "120%".</summary>
    private float? ReadSize(string value)
    {
        if (Number(value, "em") is { } ems)
        {
            return ems * Size;
        }

        if (Number(value, "%") is { } percent)
        {
            return percent / 100 * Size;
        }

        var isRelative = value.StartsWith('+') || value.StartsWith('-');
        // With a full size of 40 and 1 around it, "20" gives 0.5, "+10" gives 1.25 and "-10" gives
        // 0.75. A minus sign always means relative, and the floor of 0.1 keeps a large one from
        // reaching zero or below.
        return Number(value, "") is { } units
            ? MathF.Max(0.1f, (units / _request.FullSize) + (isRelative ? Size : 0))
            : null;
    }

    /// <summary>
    /// The "em" form follows the size around it, the bare number does not: at size 0.5 and full
    /// size 40, "1em" gives 0.5 and "10" gives 0.25. Anything else gives null, and the tag stays
    /// text.
    /// </summary>
    private float? ReadLength(string value) =>
        Number(value, "em") * Size ?? Number(value, "") / _request.FullSize;

    /// <summary>
    /// An empty unit fits every value, so the rest must then be a number by itself; "1.2em" fails
    /// there. The decimal sign is a point in every language.
    /// </summary>
    private static float? Number(string value, string unit) =>
        value.EndsWith(unit, StringComparison.Ordinal)
        && float.TryParse(value.AsSpan(0, value.Length - unit.Length), NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
            ? number
            : null;

    private void Add(PieceKind kind, float value = 0)
    {
        // Letters gathered so far come first, or the piece would overtake them.
        EndPiece();
        _pieces.Add(new TextPiece(kind, Format(), Value: value));
    }

    private void EndPiece()
    {
        if (_text.Length > 0)
        {
            _pieces.Add(new TextPiece(PieceKind.Text, Format(), _text.ToString()));
            _text.Clear();
        }
    }

    /// <summary>
    /// Null leaves the colour to the label. An inner voffset replaces the outer one, while each
    /// open sup adds 0.35 on top.
    /// </summary>
    private TextFormat Format() => new(
        _colors.TryPeek(out var color) ? color : null,
        Size,
        (_rises.TryPeek(out var rise) ? rise : 0) + (_superscripts * SuperscriptRise));
}
