/*
 * Pairs a speaker with a text key, whose ending also decides the mood.
 */
namespace Kelvar.Data;

/// <summary>One line of a conversation.</summary>
[Record]
public partial class DialoguePart
{
    [Field(1)] public partial Character Character { get; set; }
    [Field(2), Refers(To.Text)] public partial string? TextKey { get; set; }

    /// <summary>
    /// Without a match, or with a null key, Find returns the default, Calm.
    /// </summary>
    public Mood GetMood() => Array.Find(Enum.GetValues<Mood>(), mood => TextKey?.EndsWith($"_{mood}", StringComparison.OrdinalIgnoreCase) == true);
}
