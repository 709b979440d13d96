namespace Kelvar.LocalServices.Features;

/// <summary>Stands in for the moderators: it knows some words, wherever in a text they stand and however they are capitalized.</summary>
public static class Moderation
{
    private static readonly Lazy<Words> Known = new(() => WorldFile.Read<Words>());

    /// <summary>Whether the text is refused at once.</summary>
    public static bool Refuses(string text) => Holds(text, Known.Value.Refused);

    /// <summary>Whether a single report about it is enough.</summary>
    public static bool UpholdsReport(string text) => Refuses(text) || Holds(text, Known.Value.Doubtful);

    private static bool Holds(string text, List<string> words) => words.Exists(word => text.Contains(word, StringComparison.OrdinalIgnoreCase));

    public sealed class Words
    {
        public List<string> Refused { get; set; } = [];
        public List<string> Doubtful { get; set; } = [];
    }
}
