/*
 * Turns the pieces that Markup reads into measured fragments, in reading order. Cut sends each
 * piece through Add; text goes on to AddWords, which splits it with EndOfWord and has AddWord
 * shape every part. All of them append to one list and move one running position, so a cutter
 * serves a single text. Letters uses a fresh cutter to split a word that is already cut.
 */
using System.Globalization;

namespace Kelvar.Engine;

/// <summary>Cuts a text into fragments at the places where a line may break.</summary>
internal sealed class FragmentCutter
{
    private const char SoftHyphen = '\u00AD';
    private const char ZeroWidthSpace = '\u200B';

    private readonly FontFamily _family;
    private readonly float _tracking;
    private readonly List<Fragment> _fragments = [];
    private int _start;

    private FragmentCutter(TextStyle style)
    {
        _family = FontFamily.Of(style.Font);
        // Tracking becomes a share of the text's size, like all widths here.
        _tracking = style.Tracking / style.Size;
    }

    public static List<Fragment> Cut(TextRequest request)
    {
        var cutter = new FragmentCutter(request.Style);
        foreach (var piece in Markup.Read(request))
        {
            cutter.Add(piece);
        }

        return cutter._fragments;
    }

    /// <summary>The letters of a word one by one, for a line that cannot hold the word.</summary>
    public static IEnumerable<Fragment> Letters(Fragment word, TextStyle style)
    {
        // Starting at the word's own place keeps each letter's Start true to the whole text.
        var cutter = new FragmentCutter(style) { _start = word.Start };
        foreach (var at in StringInfo.ParseCombiningCharacters(word.Text))
        {
            cutter.AddWord(word.Format, StringInfo.GetNextTextElement(word.Text, at));
        }

        return cutter._fragments.Select(letter => letter with { MayBreakAfter = true });
    }

    private void Add(TextPiece piece)
    {
        switch (piece.Kind)
        {
            case PieceKind.Text:
                AddWords(piece);
                break;
            case PieceKind.Sprite:
                AddSprite(piece);
                break;
            case PieceKind.Space:
                // The width already includes the size around the tag (see ReadLength in Markup),
                // so it is not multiplied by it again.
                _fragments.Add(new Fragment(piece.Format, piece.Value));
                break;
            default:
                // A line end counts as one character of the text; sprites and gaps count as none.
                _fragments.Add(new Fragment(piece.Format, 0) { EndsLine = true, Start = _start++ });
                break;
        }
    }

    private void AddSprite(TextPiece piece)
    {
        if (Typography.Current.Sprites.TryGetValue((int)piece.Value, out var sprite))
        {
            var size = Sprites.Get(sprite.Art).Size;
            // The art keeps its proportions: 200 by 100 at a height of 1 gives 2, plus a gap on
            // either side.
            var width = (sprite.Height * size.X / size.Y) + (2 * InlineSprite.SideGap);
            _fragments.Add(new Fragment(piece.Format, width * piece.Format.Size) { Sprite = sprite });
        }
    }

    private void AddWords(TextPiece piece)
    {
        var text = piece.Text;
        // The negative width takes back the sprite's right gap, so the mark stands close to it.
        // Only a mark that begins the piece right behind the sprite counts.
        if (_fragments is [.., { Sprite: not null }] && text is [',' or '.' or ';' or ':' or '!' or '?', ..])
        {
            // It belongs to what stands before it.
            _fragments.Add(new Fragment(piece.Format, -InlineSprite.SideGap * piece.Format.Size));
        }

        for (var from = 0; from < text.Length;)
        {
            var to = EndOfWord(text, from);
            AddWord(piece.Format, text[from..to]);
            from = to;
        }
    }

    private void AddWord(TextFormat format, string word)
    {
        var shown = word.TrimEnd(SoftHyphen);
        foreach (var (start, shaped) in _family.Shape(shown))
        {
            _fragments.Add(OfLetters(format, shaped, shown[start..]) with { Start = _start + start });
        }

        // Only the last stretch of a word may be followed by a break, so a word in several faces
        // stays together. A lone soft hyphen shapes to nothing and marks the fragment before it,
        // if there is one.
        if (_fragments.Count > 0)
        {
            _fragments[^1] = _fragments[^1] with
            {
                MayBreakAfter = MayBreakAfter(word[^1]),
                Hyphen = word[^1] == SoftHyphen ? OfLetters(format, _family.Shape("-").First().Shaped, "-") : null,
            };
        }

        // Counts the trimmed soft hyphen too: in "co", soft hyphen, "op", the second part starts
        // at 3.
        _start += word.Length;
    }

    /// <summary>
    /// With a tracking of 0.05, four glyphs 2 wide at size 0.5 give (2 + 0.2) * 0.5 = 1.1.
    /// </summary>
    private Fragment OfLetters(TextFormat format, ShapedText shaped, string text) =>
        new(format, (shaped.Width + (_tracking * shaped.Glyphs.Length)) * format.Size) { Letters = shaped, Text = text };

    /// <summary>The end of a run of spaces, or of letters up to the first after which a line may break.</summary>
    private static int EndOfWord(string text, int from)
    {
        var at = from;
        if (text[at] == ' ')
        {
            var letters = text.AsSpan(at).IndexOfAnyExcept(' ');
            return letters < 0 ? text.Length : at + letters;
        }

        while (at < text.Length && text[at] != ' ')
        {
            // The letter that allows the break stays with the word before it: "well-known" gives
            // "well-" and "known".
            if (MayBreakAfter(text[at++]))
            {
                break;
            }
        }

        return at;
    }

    /// <summary>After spaces, hyphens and dashes, and between the letters of scripts that write without spaces; never after a no-break space.</summary>
    private static bool MayBreakAfter(char letter) =>
        letter is ' ' or '-' or '\u2013' or '\u2014' or SoftHyphen or ZeroWidthSpace
            or (>= '\u2E80' and <= '\u9FFF') or (>= '\uF900' and <= '\uFAFF');
}
