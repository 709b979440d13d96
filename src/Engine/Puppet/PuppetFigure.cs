/*
 * Holds a puppet's description and turns it into UTF-8 text and back. Write puts the colour pairs
 * on the first line, the figure's stance on the second and one part on each further line. Read
 * takes the lines in that same order, so any change to one must be matched in the other. Parts
 * refer to their parents by name, which IndexOf resolves.
 */
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Kelvar.Engine;

/// <summary>How a puppet is put together: its parts from back to front, and the colours that its drawings take on.</summary>
public sealed class PuppetFigure(IReadOnlyList<PuppetPart> parts, IReadOnlyDictionary<int, int> colors)
{
    public IReadOnlyList<PuppetPart> Parts { get; } = parts;

    /// <summary>Colours (0xRRGGBB) of the drawings, and what takes their place.</summary>
    public IReadOnlyDictionary<int, int> Colors { get; } = colors;

    /// <summary>How the whole figure lies in the air.</summary>
    public PuppetStance Stance { get; init; } = PuppetStance.None;

    /// <summary>
    /// The first match wins. An empty parent name finds no part, and callers take the resulting -1
    /// for the whole figure.
    /// </summary>
    public int IndexOf(string part)
    {
        for (var i = 0; i < Parts.Count; i++)
        {
            if (Parts[i].Name == part)
            {
                return i;
            }
        }

        return -1;
    }

    /// <summary>Whether it is that part, or hangs on it or on one of those that do.</summary>
    public bool HangsOn(int part, string other)
    {
        // Climbs from the part itself, so a part counts as hanging on itself. It ends at a parent
        // that isn't found, hence parents must not form a ring.
        while (part >= 0 && Parts[part].Name != other)
        {
            part = IndexOf(Parts[part].Parent);
        }

        return part >= 0;
    }

    public byte[] Write()
    {
        var text = new StringBuilder();
        text.AppendJoin(' ', Colors.Select(pair => $"{pair.Key:X6}>{pair.Value:X6}")).Append('\n');
        text.Append(Write(Stance)).Append('\n');
        foreach (var part in Parts)
        {
            // Spaces part the words and a slash the two names, so names must contain neither, and
            // the drawing's name no space.
            text.Append(CultureInfo.InvariantCulture, $"{part.Name}/{part.Parent} {part.Pivot.X} {part.Pivot.Y} {part.Drawing} ");
            text.Append(CultureInfo.InvariantCulture, $"{part.Scale} {part.Shift.X} {part.Shift.Y} {part.Turn} {part.Drop} {part.Softness} ");
            text.Append(CultureInfo.InvariantCulture, $"{part.Suppleness} {Write(part.Stance)}\n");
        }

        return Encoding.UTF8.GetBytes(text.ToString());
    }

    public static PuppetFigure Read(byte[] data)
    {
        // Without the trim, the final line break would yield an empty line that ReadPart can't
        // parse.
        var lines = Encoding.UTF8.GetString(data).TrimEnd('\n').Split('\n');
        var colors = lines[0].Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .ToDictionary(pair => ParseColor(pair[..6]), pair => ParseColor(pair[7..]));
        return new PuppetFigure([.. lines.Skip(2).Select(line => ReadPart(line.Split(' ')))], colors) { Stance = ReadStance(lines[1]) };
    }

    private static PuppetPart ReadPart(string[] words)
    {
        float Number(int at) => float.Parse(words[at], CultureInfo.InvariantCulture);
        var names = words[0].Split('/');
        return new PuppetPart(
            names[0], names[1], new Vector2(Number(1), Number(2)), words[3],
            Number(4), new Vector2(Number(5), Number(6)), Number(7), Number(8), Number(9))
        { Suppleness = Number(10), Stance = ReadStance(words[11]) };
    }

    /// <summary>
    /// Commas part the six numbers, so the invariant culture's decimal point is essential here.
    /// </summary>
    private static string Write(PuppetStance stance) =>
        string.Create(CultureInfo.InvariantCulture, $"{stance.Turn},{stance.Bend},{stance.Move.X},{stance.Move.Y},{stance.Span},{stance.Beat}");

    private static PuppetStance ReadStance(string text)
    {
        var numbers = Array.ConvertAll(text.Split(','), static number => float.Parse(number, CultureInfo.InvariantCulture));
        return new PuppetStance(numbers[0], numbers[1], new Vector2(numbers[2], numbers[3]), numbers[4], numbers[5]);
    }

    private static int ParseColor(string hex) => int.Parse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
}
