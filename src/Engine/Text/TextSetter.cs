/*
 * Turns a text request into a layout of positioned letters, sprites and caret places. Static
 * methods settle size and lines first: the text is cut into fragments and broken again at smaller
 * sizes until it fits, then a one-line name may be shortened or wrapped paragraphs evened. Only
 * then is an instance made, with that size fixed, and used for a single placing that fills its
 * runs, sprites and carets. Widths of fragments and lines are multiples of the letter height, so
 * one cut serves every size tried; they become stage units only when multiplied by the size.
 */
using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Sets a text: finds the size at which it fits its room, breaks it into lines and places every letter.</summary>
internal sealed class TextSetter
{
    /// <summary>What stands for the rest of a name.</summary>
    public const string Dots = "…";

    /// <summary>Letters stand a little below the middle of their line, so that capitals look centred.</summary>
    private const float BaselineBelowMiddle = 0.35f;
    /// <summary>
    /// Size 40 goes to 38, then 36.1, until the text fits or the smallest size is reached.
    /// </summary>
    private const float ShrinkStep = 0.95f;

    /// <summary>In heights of a letter.</summary>
    private const float BalanceTolerance = 0.5f;
    /// <summary>
    /// In heights of a letter. It must exceed the slack of 0.001 in TextLine.Holds, or the same
    /// words would fit again.
    /// </summary>
    private const float CompanyStep = 0.01f;

    /// <summary>
    /// Marks a gap that no letter has set. Infinity equals itself, which NaN would not, so a plain
    /// comparison finds it.
    /// </summary>
    private static readonly Vector2 Unset = new(float.NegativeInfinity);

    private readonly TextRequest _request;
    private readonly float _size;
    /// <summary>
    /// Glyphs and places pair up by index within a run.
    /// </summary>
    private readonly Dictionary<(Color? Color, Face Face, float Size), (List<ushort> Glyphs, List<SKPoint> Places)> _letters = [];
    private readonly List<(Sprite, SKRect)> _sprites = [];
    /// <summary>
    /// One place before each char and one after the last. Text with tags gets none, so setting a
    /// caret there does nothing.
    /// </summary>
    private readonly Vector2[] _carets;

    private TextSetter(TextRequest request, float size)
    {
        _request = request;
        _size = size;
        _carets = request.Plain ? new Vector2[request.Text.Length + 1] : [];
        // The last place stays at zero, so an empty text still has a caret and FillCarets has a
        // set end to share towards.
        _carets.AsSpan(0, Math.Max(0, _carets.Length - 1)).Fill(Unset);
    }

    public static TextLayout Set(TextRequest request)
    {
        var fragments = FragmentCutter.Cut(request);
        var size = request.FullSize;
        // Without a smallest size this equals the full size, so nothing shrinks. The minimum keeps
        // a larger value from enlarging the text.
        var smallest = request.SmallestSize > 0 ? Math.Min(request.SmallestSize, size) : size;
        // Words are cut only at the smallest size. Before that a long word sticks out, fails the
        // width check and so makes the text shrink.
        var lines = Break(request, fragments, size, size <= smallest);
        while (size > smallest && !Fits(request, lines, size))
        {
            // The clamp makes the last try exact: from 38 with a smallest size of 37 comes 37, not
            // 36.1.
            size = Math.Max(smallest, size * ShrinkStep);
            lines = Break(request, fragments, size, size <= smallest);
        }

        if (request is { Plain: true, Wrap: false, SmallestSize: > 0 } && !FitsWidth(request, lines, size))
        {
            return Shorten(request, size);
        }

        return new TextSetter(request, size).Place(request.Wrap && lines.Count > 1 ? [.. Paragraphs(fragments).SelectMany(words => Even(request, words, size))] : lines);
    }

    /// <summary>What players have written may be of any width. So a name that can't shrink any more ends early, and nothing beside it is covered.</summary>
    private static TextLayout Shorten(TextRequest request, float size)
    {
        // Starts of whole letters, so that a cut never splits a surrogate pair or parts an accent
        // from its base.
        var letters = StringInfo.ParseCombiningCharacters(request.Text);
        for (var count = letters.Length - 1; ; count--)
        {
            var shorter = request with { Text = request.Text[..letters[Math.Max(count, 0)]] + Dots };
            var lines = Break(shorter, FragmentCutter.Cut(shorter), size, cutWords: false);
            // "Anna" is tried as "Ann…", "An…" and "A…"; the last is taken even if it is too wide.
            if (count <= 1 || FitsWidth(shorter, lines, size))
            {
                // The shorter request goes along, since the carets are counted from its text.
                return new TextSetter(shorter, size).Place(lines);
            }
        }
    }

    private static IEnumerable<List<Fragment>> Paragraphs(List<Fragment> fragments)
    {
        var start = 0;
        for (var end = 0; end >= 0;)
        {
            end = fragments.FindIndex(start, fragment => fragment.EndsLine);
            // A line end stays with the paragraph it closes. Text that ends with one yields an
            // empty last paragraph, which keeps its empty line.
            yield return end < 0 ? fragments[start..] : fragments[start..(end + 1)];
            start = end + 1;
        }
    }

    /// <summary>Keeps a word from standing alone in a paragraph's last line. The number of lines stays.</summary>
    private static IEnumerable<TextLine> Even(TextRequest request, List<Fragment> paragraph, float size)
    {
        var lines = Break(request, paragraph, size, cutWords: true);
        // TextLine.Break opens an empty line after a line end. It belongs to the next paragraph,
        // so it is neither counted here nor returned.
        var opensNext = paragraph is [.., { EndsLine: true }];
        if (lines.Count > (opensNext ? 2 : 1))
        {
            lines = request.Align == TextAlign.Center ? Balance(lines, paragraph, request.Style)
                : request.Plain ? lines
                : KeepCompany(lines, paragraph, request.Style);
        }

        return opensNext ? lines.SkipLast(1) : lines;
    }

    /// <summary>Centred lines become about equally long.</summary>
    private static List<TextLine> Balance(List<TextLine> lines, List<Fragment> fragments, TextStyle style)
    {
        // A binary search: the upper bound always holds the lines found so far, and only a break
        // into equally many lines lowers it. A widest line of 8 takes four tries to bring the
        // bounds within 0.5.
        var (tooNarrow, wideEnough) = (0f, lines.Max(line => line.Width));
        while (wideEnough - tooNarrow > BalanceTolerance)
        {
            var width = (tooNarrow + wideEnough) / 2;
            var narrower = TextLine.Break(fragments, width, cutWords: false, style);
            // An uncut word wider than the line sticks out without adding a line, so the count
            // alone would not show that the width is too small.
            if (narrower.Count == lines.Count && narrower.Max(line => line.Width) <= width)
            {
                (lines, wideEnough) = (narrower, width);
            }
            else
            {
                tooNarrow = width;
            }
        }

        return lines;
    }

    /// <summary>Other lines stay as long as they can. What is being typed is left alone, since its words would jump.</summary>
    private static List<TextLine> KeepCompany(List<TextLine> lines, List<Fragment> fragments, TextStyle style)
    {
        var better = lines;
        // Lines without width are passed over, such as the one opened by a line end.
        while (better.FindLast(line => line.Width > 0) is { IsOneWord: true })
        {
            // Just too narrow for the widest line, so that a word has to move down from it.
            var width = better.Max(line => line.Width) - CompanyStep;
            better = TextLine.Break(fragments, width, cutWords: false, style);
            if (better.Count != lines.Count || better.Max(line => line.Width) > width)
            {
                return lines;
            }
        }

        // Narrowing may have left a word alone further up, which would be no gain.
        return better.Exists(line => line is { Width: > 0, IsOneWord: true }) ? lines : better;
    }

    /// <summary>
    /// A room of 400 is 10 letter heights wide at size 40 and 20 at size 20. Without wrapping the
    /// width is zero, and only line ends break.
    /// </summary>
    private static List<TextLine> Break(TextRequest request, List<Fragment> fragments, float size, bool cutWords) =>
        TextLine.Break(fragments, request.Wrap ? request.Width / size : 0, cutWords, request.Style);

    /// <summary>
    /// Two lines of plain size at 36 with a line height of 1.2 need 86.4. The slack absorbs
    /// rounding.
    /// </summary>
    private static bool Fits(TextRequest request, List<TextLine> lines, float size) =>
        FitsWidth(request, lines, size)
        && (request.Height <= 0 || lines.Sum(line => line.Size) * size * request.Style.LineHeight <= request.Height + 0.01f);

    private static bool FitsWidth(TextRequest request, List<TextLine> lines, float size) =>
        request.Width <= 0 || lines.Max(line => line.Width) * size <= request.Width + 0.01f;

    private TextLayout Place(List<TextLine> lines)
    {
        var top = 0f;
        foreach (var line in lines)
        {
            var height = line.Size * _size * _request.Style.LineHeight;
            var left = line.Width * _size * (_request.Align switch { TextAlign.Left => 0, TextAlign.Center => -0.5f, _ => -1 });
            Place(line, left, top, top + BaselineOf(line));
            top += height;
        }

        // Has to wait for all lines, because it reads the set places on both sides of a hole.
        FillCarets();
        var inks = _letters.GroupBy(run => run.Key.Color).Select(runs => (runs.Key, Join(runs)));
        return new TextLayout(_request.Style, _request.Align, [.. inks], [.. _sprites])
        {
            Size = new Vector2(lines.Max(line => line.Width) * _size, top),
            FontSize = _size,
            Baseline = BaselineOf(lines[0]),
            LineCount = lines.Count,
            Carets = _carets,
        };
    }

    /// <summary>
    /// At size 40 with a line height of 1.2 this is 40 * (0.6 + 0.35) = 38 below the top of the
    /// line.
    /// </summary>
    private float BaselineOf(TextLine line) => line.Size * _size * ((_request.Style.LineHeight / 2) + BaselineBelowMiddle);

    private void Place(TextLine line, float x, float top, float baseline)
    {
        foreach (var fragment in line.Fragments)
        {
            // Y grows downward here, so a rise is subtracted.
            var foot = baseline - (fragment.Format.Rise * _size);
            if (fragment.Letters is not null)
            {
                Place(fragment, fragment.Letters, x, top, foot);
            }
            else if (fragment.Sprite is { } sprite)
            {
                var height = sprite.Height * fragment.Format.Size * _size;
                var middle = foot - (BaselineBelowMiddle * fragment.Format.Size * _size);
                var gap = InlineSprite.SideGap * fragment.Format.Size * _size;
                // The fragment's width includes the gaps on both sides, so the drawing gets what
                // is left between them.
                _sprites.Add((Engine.Sprites.Get(sprite.Art), SKRect.Create(x + gap, middle - (height / 2), (fragment.Width * _size) - (2 * gap), height)));
            }

            x += fragment.Width * _size;
            // An empty fragment still counts as one char. The next fragment overwrites this place
            // with its own start, which moves the caret to the new line after a break.
            SetCaret(fragment.Start + Math.Max(1, fragment.Text.Length), x, top);
        }
    }

    private void Place(Fragment fragment, ShapedText letters, float x, float top, float baseline)
    {
        var size = fragment.Format.Size * _size;
        // Tracking is given for the style's own size: 2 at size 36 becomes 1 for letters of 18.
        var tracking = _request.Style.Tracking / _request.Style.Size * size;
        var key = (fragment.Format.Color, letters.Face, size);
        if (!_letters.TryGetValue(key, out var run))
        {
            _letters[key] = run = ([], []);
        }

        for (var i = 0; i < letters.Glyphs.Length; i++)
        {
            var place = new SKPoint(x + (letters.Places[i].X * size) + (i * tracking), baseline + (letters.Places[i].Y * size));
            letters.Face.Write(letters.Glyphs[i], place, size, run.Glyphs, run.Places);
            SetCaret(fragment.Start + (int)letters.Letters[i], place.X, top);
        }
    }

    private void SetCaret(int letter, float x, float top)
    {
        if (letter < _carets.Length)
        {
            _carets[letter] = new Vector2(x, top);
        }
    }

    /// <summary>Letters that are drawn as one, such as "ff", share its room.</summary>
    private void FillCarets()
    {
        var from = 0;
        for (var to = 1; to < _carets.Length; to++)
        {
            if (_carets[to] != Unset)
            {
                Share(from, to);
                from = to;
            }
        }
    }

    /// <summary>There is no gap inside of an emoji: it counts as the one before.</summary>
    private void Share(int from, int to)
    {
        if (to - from > 1)
        {
            var letters = StringInfo.ParseCombiningCharacters(_request.Text[from..to]);
            // With three letters from x 0 to 30 each gets 10, so the inner gaps stand at 10 and
            // 20. An emoji of two chars is one letter, and its inner gap stays at 0. If the next
            // place is on another line, there is no width to share.
            var width = _carets[to].Y == _carets[from].Y ? (_carets[to].X - _carets[from].X) / letters.Length : 0;
            for (var i = 1; i < to - from; i++)
            {
                _carets[from + i] = _carets[from] + new Vector2(width * (letters.Count(letter => letter <= i) - 1), 0);
            }
        }
    }

    private static SKTextBlob Join(IEnumerable<KeyValuePair<(Color? Color, Face Face, float Size), (List<ushort> Glyphs, List<SKPoint> Places)>> runs)
    {
        using var builder = new SKTextBlobBuilder();
        foreach (var (key, (glyphs, places)) in runs)
        {
            // A run has a single font, so each face and size adds its own, and one blob holds them
            // all for a colour.
            builder.AddPositionedRun([.. glyphs], key.Face.At(key.Size), [.. places]);
        }

        return builder.Build()!;
    }
}
