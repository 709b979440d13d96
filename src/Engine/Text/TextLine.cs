namespace Kelvar.Engine;

/// <summary>The fragments that stand on one line, from left to right.</summary>
internal sealed class TextLine
{
    public List<Fragment> Fragments { get; } = [];

    /// <summary>Width without the spaces at its end.</summary>
    public float Width { get; private set; }

    /// <summary>Size of its largest letters.</summary>
    public float Size => Fragments.Count == 0 ? 1 : Fragments.Max(fragment => fragment.Format.Size);

    public bool IsOneWord => Fragments.SkipWhile(fragment => !fragment.IsSpace).All(fragment => fragment.IsSpace || fragment.EndsLine);

    /// <summary>Fills lines up to the width, one after the other. Without a width only line ends break.</summary>
    /// <param name="cutWords">Whether a word that no line can hold is cut between its letters.</param>
    public static List<TextLine> Break(List<Fragment> fragments, float width, bool cutWords, TextStyle style)
    {
        var lines = new List<TextLine> { new() };
        for (var i = 0; i < fragments.Count;)
        {
            var end = EndOfWord(fragments, i);
            var word = fragments[i..end];
            if (width > 0 && lines[^1].Fragments.Count > 0 && !lines[^1].Holds(word, width))
            {
                lines[^1].Finish();
                lines.Add(new TextLine());
            }

            if (cutWords && width > 0 && !lines[^1].Holds(word, width))
            {
                AddLetters(lines, word, width, style);
            }
            else
            {
                lines[^1].Fragments.AddRange(word);
            }

            if (word[^1].EndsLine)
            {
                lines[^1].Finish();
                lines.Add(new TextLine());
            }

            i = end;
        }

        lines[^1].Finish();
        return lines;
    }

    private static int EndOfWord(List<Fragment> fragments, int from)
    {
        var at = from;
        while (at < fragments.Count - 1 && !fragments[at].MayBreakAfter && !fragments[at].EndsLine)
        {
            at++;
        }

        return at + 1;
    }

    private static void AddLetters(List<TextLine> lines, List<Fragment> word, float width, TextStyle style)
    {
        foreach (var letter in word.SelectMany(part => part.Letters is null ? [part] : FragmentCutter.Letters(part, style)))
        {
            if (lines[^1].Fragments.Count > 0 && !lines[^1].Holds([letter], width))
            {
                lines[^1].Finish();
                lines.Add(new TextLine());
            }

            lines[^1].Fragments.Add(letter);
        }
    }

    private bool Holds(List<Fragment> word, float width) =>
        word[0].IsSpace || Fragments.Sum(fragment => fragment.Width) + word.Sum(fragment => fragment.Width) + (word[^1].Hyphen?.Width ?? 0) <= width + 0.001f;

    private void Finish()
    {
        if (Fragments is [.., { Hyphen: { } hyphen }])
        {
            Fragments.Add(hyphen);
        }

        var last = Fragments.FindLastIndex(fragment => !fragment.IsSpace && !fragment.EndsLine);
        Width = Fragments.Take(last + 1).Sum(fragment => fragment.Width);
        TurnRightToLeft();
    }

    /// <summary>Words of scripts that run to the left stand in reverse order, as long as they follow each other, and the dots of a name that ends early at their left end.</summary>
    private void TurnRightToLeft()
    {
        for (var i = 0; i < Fragments.Count; i++)
        {
            var end = i;
            while (end < Fragments.Count && (Fragments[end].Letters is { RunsLeft: true } || (end > i && (Fragments[end].IsSpace || Fragments[end].Text == TextSetter.Dots))))
            {
                end++;
            }

            while (end > i && Fragments[end - 1].IsSpace)
            {
                end--;
            }

            if (end > i + 1)
            {
                Fragments.Reverse(i, end - i);
            }

            i = Math.Max(i, end);
        }
    }
}
