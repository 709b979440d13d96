namespace Kelvar.Engine;

/// <summary>The program's book of type: fonts, styles of text, and what the tags "style" and "sprite" stand for. Read from look/type.json.</summary>
public sealed record Typography
{
    private static readonly TextStyle Plain = new();
    private static readonly Lazy<Typography> FromContent = new(() => Look.Read("type", LookJson.Default.Typography));

    public static Typography Current => FromContent.Value;

    /// <summary>For each family the font files that make it up; a letter comes from the first that has it.</summary>
    public Dictionary<string, string[]> Families { get; set; } = [];

    /// <summary>For each family the letters that its first file draws like others. Another one writes them.</summary>
    public Dictionary<string, string> Misread { get; set; } = [];

    /// <summary>For font files that set the dot of an "i" so close to its stem that an outline fills the gap: how wide that is drawn, as a share of the letters' size.</summary>
    public Dictionary<string, float> GapsBelowDots { get; set; } = [];

    /// <summary>For font files whose spaces are so narrow that an outline fills them: how wide they are drawn, as a share of the letters' size.</summary>
    public Dictionary<string, float> WordSpaces { get; set; } = [];

    /// <summary>The font file that every family's emoji come from.</summary>
    public string? Emoji { get; set; }

    public Dictionary<string, TextStyle> Styles { get; set; } = [];

    /// <summary>What a "style" tag opens, by name.</summary>
    public Dictionary<string, string> Markup { get; set; } = [];

    /// <summary>The drawings that "sprite" tags put between letters, by number.</summary>
    public Dictionary<int, InlineSprite> Sprites { get; set; } = [];

    /// <summary>A style by name. An unknown one is told once and replaced by the plain style.</summary>
    public TextStyle StyleOf(string name)
    {
        if (Styles.TryGetValue(name, out var style))
        {
            return style;
        }

        Log.Warning($"There is no text style \"{name}\". Add it to content/look/type.json.");
        return Styles[name] = Plain;
    }

    /// <summary>Whether the family's own files have the letter.</summary>
    public bool HasLetter(string family, int codePoint) => FontFamily.Of(family).Has(codePoint);

    internal string MarkupOf(string name) => Markup.GetValueOrDefault(name, "");
}

/// <summary>A drawing among letters.</summary>
/// <param name="Art">Name of the drawing.</param>
/// <param name="Height">Its height as a multiple of the letters' size.</param>
public sealed record InlineSprite(string Art, float Height = 1.15f)
{
    /// <summary>The room on either side, as a share of the letters' size. Without it their outline would cover the drawing's edge.</summary>
    internal const float SideGap = 0.1f;
}
